#include "contracts/audio/audio_service.h"
#include "contracts/device/ads_service.h"
#include "engine/core/registry.h"
#include "engine/core/time.h"
#include "engine/core/transform.h"
#include "engine/widgets/button.h"
#include "ui/controls/ads_button.h"
#include "ui/controls/ui_control.h"
#include "ui/tooltips/tooltip.h"

namespace ui {

using device::AdsPlacement;
using device::IAdsService;

// Every button that offers an ad. It is hidden until the ads module prompts, and for ever in a game without ads. Its
// owner pays the reward. Fields: adsPlacement, watchAdButton.
class AdsButtonController final : public UiControl, public IAdsButton {
 public:
  static void Describe(base::Describing<AdsButtonController>& type);

  void Initialize() override;
  void ResetVariables() override;
  bool Active() const override { return Owner().IsActive(); }
  void SetActive(bool isShown) override { Owner().SetActive(isShown); }

 protected:
  void OnCheck(engine::Problems& problems) const override;
  void OnCreated() override;
  void OnStarted() override;
  void OnDestroyed() override;

 private:
  static IAdsService* Ads() { return Services::TryGetService<IAdsService>(); }

  bool TryTakeTheCallbacks();
  void OnWatchAdButtonClicked();
  void ExplainThatItIsOffline() const;

  AdsPlacement adsPlacement = AdsPlacement::None;
  engine::Ref<engine::Button> watchAdButton;
  // Its request was accepted.
  bool isInitialized = false;
  bool hasClickedCta = false;
  bool hasSetCtaNotShown = false;
  bool hasGrantedRewards = false;
  // Owners ask in every frame; after a refusal the service hears of that once a second.
  float nextRequestAt = 0;
};

DESCRIBE(AdsButtonController) {
  type.FIELD(adsPlacement).FIELD(watchAdButton);
}
COMPONENT(AdsButtonController);

void AdsButtonController::OnCheck(engine::Problems& problems) const {
  if (adsPlacement != AdsPlacement::None) return;
  problems.emplace_back(
      "An AdsPlacement which is not None should be selected based on where this button will be displayed in the game!");
}

void AdsButtonController::OnCreated() {
  OnClick(watchAdButton, [this] { OnWatchAdButtonClicked(); });
}

// One that starts switched off is armed by its owner, and starts only when it has prompted.
void AdsButtonController::OnStarted() {
  if (isInitialized || adsPlacement == AdsPlacement::TimerBonusTimeReduction) return;
  SetActive(false);
  Initialize();
}

void AdsButtonController::OnDestroyed() {
  if (isInitialized && !hasClickedCta && Ads()) Ads()->TryAbortRewardedAd(adsPlacement);
}

void AdsButtonController::Initialize() {
  if (isInitialized || Active() || engine::Time::RealNow() < nextRequestAt) return;
  if (!Ads() || !Ads()->Unlocked() || !Ads()->HasInternetAccess()) return;
  isInitialized = TryTakeTheCallbacks() && Ads()->TryRequestRewardedAd(adsPlacement);
  if (isInitialized) return;
  nextRequestAt = engine::Time::RealNow() + 1;
  if (!std::exchange(hasSetCtaNotShown, true)) Ads()->TrySetCtaNotShown(adsPlacement);
}

void AdsButtonController::ResetVariables() {
  isInitialized = hasClickedCta = hasSetCtaNotShown = false;
  nextRequestAt = 0;
  SetActive(false);
}

bool AdsButtonController::TryTakeTheCallbacks() {
  const auto whileAlive = [self = engine::Ref(this)](auto action) {
    return [self, action] {
      if (self) action();
    };
  };
  const auto onLoaded = [this] {
    OnAdLoadSuccessfully.Emit();
    if (!hasGrantedRewards) ResetVariables();
  };
  const auto onRewarded = [this] {
    hasGrantedRewards = true;
    OnAdRewarded.Emit();
  };
  const auto onFailed = [this] {
    SetActive(false);
    OnAdFinishedFailed.Emit();
  };
  return Ads()->TrySetRewardedAdCallbacks(adsPlacement,
                                          {.loadSuccessfully = whileAlive(onLoaded),
                                           .loadFailed = whileAlive([this] { OnAdLoadFailed.Emit(); }),
                                           .prompted = whileAlive([this] { SetActive(isInitialized); }),
                                           .rewarded = whileAlive(onRewarded),
                                           .finishedSuccessfully = whileAlive([this] { SetActive(false); }),
                                           .finishedFailed = whileAlive(onFailed)});
}

void AdsButtonController::OnWatchAdButtonClicked() {
  if (!Ads()->HasInternetAccess()) return ExplainThatItIsOffline();
  if (!TryTakeTheCallbacks() || hasClickedCta || !Ads()->TryShowRewardedAd(adsPlacement)) return;
  hasClickedCta = true;
  Services::Audio().TryDisableMusicVolume();
}

void AdsButtonController::ExplainThatItIsOffline() const {
  TooltipBuilder(watchAdButton->Place().Position())
      .AsInfo()
      .WithClickSource("NoInternet")
      .WithTitle("General.NoInternet.Text")
      .WithDescription("General.Ads.NotAvailable")
      .WithOrientation(ToolTipOrientation::Horizontal)
      .Show();
}

}  // namespace ui
