#include "features/ads/ads_service.h"

#include <fmt/core.h>

#include "base/errors.h"
#include "base/run_reporting.h"
#include "base/type.h"
#include "contracts/audio/audio_service.h"
#include "contracts/levels/level_progression_service.h"
#include "engine/core/frames.h"
#include "engine_support/coroutines/waits.h"
#include "features/ads/mocked_ads.h"
#include "framework/calendar/wait.h"
#include "framework/context/registration.h"
#include "framework/logging.h"
#include "sdk/current_run_configuration.h"
#include "sdk/host/device_info_service.h"
#include "sdk/host/ystra_service.h"
#include "sdk/modules/crash_reporter.h"

namespace ads {

DESCRIBE(AdsSettings) {
  type.FIELD(unlockLevelRequirement)
      .FIELD(moreRewardsPercentage)
      .FIELD(preLevelFreeEntryAmount)
      .FIELD(egpMoreCardsAmount);
}
SETTINGS_SECTION(AdsSettings);

namespace {

using base::TextOf;
using framework::Log;
using enum sdk::AdsStatus;

constexpr base::TimeSpan pauseBetweenFillings{10 * base::ticksPerMinute};

bool IsEmpty(sdk::AdsStatus status) {
  return status == YSTRA_ADS_STATUS_UNLOADED || status == YSTRA_ADS_STATUS_CAPPED ||
         status == YSTRA_ADS_STATUS_UNAVAILABLE;
}

std::string MockPlacementConfig() {
  std::vector<std::string> entries;
  for (const AdsPlacement placement : base::ValuesOf<AdsPlacement>()) {
    if (placement == AdsPlacement::None) continue;
    entries.push_back(
        R"({"name":")" + TextOf(placement) +
        R"(","ads":[{"rewards":[{"type":2,"id":"9999","quantity":1}],"engagementType":0}],"rewardMode":0})");
  }
  return "[" + base::Join(entries, ",") + "]";
}

const framework::ServiceGroup services("ads", [](framework::Registration& game) {
  auto& service = game.Add<device::IAdsService, AdsService>();
  game.context.RegisterService<rewards::IFreeEntryAdOffer>(service);
  game.context.RegisterService<hud::IMoreCardsAdOffer>(service);
});

}  // namespace

base::Routine AdsService::Start() {
  co_yield engine_support::WaitForServices<sdk::IYstraService>();
  sdk::Ystra& sdk = Services::GetService<sdk::IYstraService>().Sdk();
  hasAdsModule = sdk::RunConfiguration().InitializeAdsModule;
  if (!hasAdsModule) mockedAds = MakeMockedAds();
  ads = hasAdsModule ? sdk.Ads() : mockedAds.get();
  ads->OverrideLazyInitialization(sdk.CrashReporter()->DidLastSessionCrash());
  ads->GetDebug().MockPlacementConfigForDevPlatforms(MockPlacementConfig());
  Log::Info(fmt::format("[AdsService.Initialize] IsAdsModuleEnabled: {}, MockPlacementConfig: {}", TextOf(hasAdsModule),
                        MockPlacementConfig()));
  Log::Info("[AdsService.PreloadingRewardedAds]");
  for (const AdsPlacement placement : base::ValuesOf<AdsPlacement>()) {
    base::RunReporting([&] { TryPreloadRewardedAd(placement); });
  }
}

void AdsService::Tick() {
  const base::DateTime now = Services::TimeProvider().UtcNow();
  const framework::Wait pause(lastFilling, pauseBetweenFillings, now,
                              [this](base::DateTime time) { lastFilling = time; });
  if (!pause.IsOver()) return;
  lastFilling = now;
  for (const auto& [placement, handler] : rewardedVideoHandlersByPlacement) {
    if (handler->IsValid() && !IsEmpty(handler->GetStatus())) continue;
    base::RunReporting([&] { TryPreloadRewardedAd(placement); });
  }
}

void AdsService::Dispose() {
  life.Cancel();
  rewardedVideoHandlersByPlacement.clear();
}

bool AdsService::Unlocked() const {
  return Services::LevelProgression().LevelOrdinal() >= Settings::AdsSettings().unlockLevelRequirement;
}

bool AdsService::HasInternetAccess() const {
  return Services::DeviceInfoService().GetHasInternetAccess();
}

int32_t AdsService::PreLevelFreeEntryAmount() const {
  return Settings::AdsSettings().preLevelFreeEntryAmount;
}

int32_t AdsService::EgpMoreCardsAmount() const {
  return Settings::AdsSettings().egpMoreCardsAmount;
}

bool AdsService::TryPreloadRewardedAd(AdsPlacement placement) {
  Log::Info("[AdsService.TryPreloadRewardedAd] placement: " + TextOf(placement));
  if (placement == AdsPlacement::None || !ads || (!hasAdsModule && !simulatesAds)) return false;
  if (!rewardedVideoHandlersByPlacement.contains(placement)) MakeHandler(placement);
  rewardedVideoHandlersByPlacement.at(placement)->SetRewardedVideo(
      ads->CreateRewardedVideoPlacement(TextOf(placement)));
  return TryLoadRewardedAd(placement);
}

void AdsService::MakeHandler(AdsPlacement placement) {
  auto handler = hasAdsModule ? std::make_unique<AdsRewardedVideoHandler>(placement) : MakeMockedHandler(placement);
  handler->Finished.Subscribe([this, placement] { AfterTheAd(placement, life.Token()).Forget(); }).Detach();
  rewardedVideoHandlersByPlacement.emplace(placement, std::move(handler));
}

// An ad can't be disposed from inside its own event.
base::Task<> AdsService::AfterTheAd(AdsPlacement placement, base::CancelToken token) {
  Services::Audio().TryRestoreMusicVolume();
  co_await engine::Frames::Next(token);
  TryPreloadRewardedAd(placement);
}

bool AdsService::TryLoadRewardedAd(AdsPlacement placement) {
  AdsRewardedVideoHandler* handler = TryGetHandler(placement);
  if (!handler) return false;
  const sdk::AdsStatus status = handler->GetStatus();
  if (status != YSTRA_ADS_STATUS_UNLOADED && status != YSTRA_ADS_STATUS_COMPLETED &&
      status != YSTRA_ADS_STATUS_UNAVAILABLE) {
    Log::Info(fmt::format("[AdsService.CanLoadRewardedAd] Placement {} can't load yet or already loaded, status: {}",
                          TextOf(placement), TextOf(status)));
    return false;
  }
  const sdk::AdsLoadResult result = handler->Load();
  if (result == sdk::AdsLoadResult::YSTRA_ADS_LOAD_RESULT_DEVICE_UNSUPPORTED) {
    throw base::NotSupportedError("Device doesn't support Ads, result: " + TextOf(result));
  }
  if (IsSuccess(result)) {
    Log::Info(
        fmt::format("Placement {} load called or loaded successfully, result: {}", TextOf(placement), TextOf(result)));
  } else {
    Log::Warning(fmt::format("Placement {} load called with error, result: {}", TextOf(placement), TextOf(result)));
  }
  return IsSuccess(result);
}

AdsRewardedVideoHandler* AdsService::TryGetHandler(AdsPlacement placement) const {
  const auto found = rewardedVideoHandlersByPlacement.find(placement);
  if (found != rewardedVideoHandlersByPlacement.end()) return found->second->IsValid() ? found->second.get() : nullptr;
  Log::Warning(fmt::format("Placement {} was not created: call TryPreloadRewardedAd first", TextOf(placement)));
  return nullptr;
}

bool AdsService::TrySetRewardedAdCallbacks(AdsPlacement placement, AdCallbacks callbacks) {
  AdsRewardedVideoHandler* handler = TryGetHandler(placement);
  if (handler) handler->SetCallbacks(std::move(callbacks));
  return handler != nullptr;
}

bool AdsService::TrySetBetMultiplier(int32_t multiplier) {
  if (!ads) return false;
  const bool isSet = ads->SetGameSignals({{"BetMultiplier", sdk::GameSignal(multiplier)}});
  Log::Info(fmt::format("[AdsService.TrySetBetMultiplier] multiplier: {}, result: {}", multiplier, TextOf(isSet)));
  return isSet;
}

bool AdsService::IsRewardedAdReady(AdsPlacement placement) {
  const AdsRewardedVideoHandler* handler = TryGetHandler(placement);
  return handler && handler->IsReady();
}

bool AdsService::TryRequestRewardedAd(AdsPlacement placement) {
  AdsRewardedVideoHandler* handler = TryGetHandler(placement);
  if (!handler) return false;
  handler->PrepareGameSignals();
  return handler->IsReady() && handler->Start();
}

bool AdsService::TryShowRewardedAd(AdsPlacement placement) {
  AdsRewardedVideoHandler* handler = TryGetHandler(placement);
  return handler && handler->DoContinue();
}

bool AdsService::TryAbortRewardedAd(AdsPlacement placement) {
  // A button may outlast the service when the game ends.
  AdsRewardedVideoHandler* handler = life.Token().IsCancelled() ? nullptr : TryGetHandler(placement);
  return handler && handler->DoAbort();
}

bool AdsService::TrySetCtaNotShown(AdsPlacement placement) {
  AdsRewardedVideoHandler* handler = TryGetHandler(placement);
  if (handler) handler->CtaNotShown();
  return handler != nullptr;
}

}  // namespace ads
