/*
 * Provides an ads module and a rewarded video handler for running without the real SDK. The mocked
 * placement accepts what it is asked but raises no events, so the handler's overrides call the
 * base method first and then raise the matching event themselves. Load leads to OnLoaded, Start to
 * OnPrompted, and DoContinue to a popup that ends in OnFinished. The base methods still go through
 * a placement, so SetRewardedVideo must have been called before them.
 */
#include "features/ads/mocked_ads.h"

#include "ui/localization/localization.h"
#include "ui/popups/generic_popups.h"
#include "ui/popups/popup_manager.h"

namespace ads {
namespace {

struct MockedRewardedVideoPlacement final : sdk::IRewardedVideoPlacement {
  // The answers are fixed: the status does not move after Load, and IsReady is true even before
  // it.
  sdk::AdsStatus GetStatus() override { return sdk::AdsStatus::YSTRA_ADS_STATUS_UNLOADED; }
  bool IsReady() override { return true; }
  sdk::AdsLoadResult Load() override { return sdk::AdsLoadResult::YSTRA_ADS_LOAD_RESULT_SUBMITTED; }
  void SetStudioFunnelId(const std::string&) override {}
  uint32_t GetAdCount() override { return 0; }
  bool Start() override { return true; }
  bool DoContinue(base::TimeSpan) override { return true; }
  bool DoAbort(base::TimeSpan) override { return true; }
  void CtaNotShown(sdk::AdsCtaError, const std::string&) override {}
  bool PrepareGameSignals() override { return true; }
  void Dispose() override {}
};

struct MockedAds final : sdk::IAds, sdk::IAdsDebugTools {
  void OverrideLazyInitialization(bool) override {}
  std::shared_ptr<sdk::IRewardedVideoPlacement> CreateRewardedVideoPlacement(const std::string&) override {
    return std::make_shared<MockedRewardedVideoPlacement>();
  }
  // The same object serves as the debug tools, so the reference is good only while this object
  // lives.
  sdk::IAdsDebugTools& GetDebug() override { return *this; }
  bool SetGameSignals(const base::OrderedMap<std::string, sdk::GameSignal>&) override { return true; }
  void MockPlacementConfigForDevPlatforms(const std::string&) override {}
  bool IsNativeInstanceAvailable() const override { return false; }
  sdk::Pointer NativeInstancePtr() const override { return nullptr; }
  void Dispose() override {}
};

class MockedAdsRewardedVideoHandler final : public AdsRewardedVideoHandler {
 public:
  using AdsRewardedVideoHandler::AdsRewardedVideoHandler;

  sdk::AdsLoadResult Load() override {
    const sdk::AdsLoadResult result = AdsRewardedVideoHandler::Load();
    // Runs before Load returns, so the load callbacks come earlier than the answer. The mocked
    // placement's SUBMITTED counts as success in IsSuccess.
    OnLoaded(result, "");
    return result;
  }

  bool Start() override {
    const bool isAccepted = AdsRewardedVideoHandler::Start();
    OnPrompted(isAccepted ? 1 : 0);
    return isAccepted;
  }

  bool DoContinue() override {
    const bool isAccepted = AdsRewardedVideoHandler::DoContinue();
    SimulateAdsOnEditor();
    return isAccepted;
  }

 private:
  void SimulateAdsOnEditor() {
    using ui::Localization;
    const auto popup = ui::PopupManager::Instance().Open<ui::GenericButtonPopup>();
    const auto watch = [this, popup] {
      // An empty reward list still runs the rewarded callback. It comes before the popup closes,
      // so the reward is reported ahead of the finish.
      OnRewarded({});
      if (popup) popup->Close();
    };
    popup->SetData(Localization::Get("General.Ads.WatchAdButton").Value,
                   Localization::Get("General.Ads.NotAvailable").Value, Localization::Get("General.Menu.Close").Value,
                   watch, true);
    // Closing without watching is also reported as COMPLETED; only the rewarded callback tells the
    // two apart.
    closing = popup->Closing.Subscribe([this] { OnFinished(sdk::AdsShowResult::YSTRA_ADS_SHOW_RESULT_COMPLETED, ""); });
  }

  base::Subscription closing;
};

}  // namespace

std::unique_ptr<sdk::IAds> MakeMockedAds() {
  return std::make_unique<MockedAds>();
}

std::unique_ptr<AdsRewardedVideoHandler> MakeMockedHandler(AdsPlacement placement) {
  return std::make_unique<MockedAdsRewardedVideoHandler>(placement);
}

}  // namespace ads
