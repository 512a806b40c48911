#include "ui/coin_refill/coin_refill_widget.h"

#include "contracts/rewards/coin_refill_service.h"
#include "engine/canvas/ui_transform.h"
#include "engine/core/registry.h"
#include "engine/drawing/camera.h"
#include "ui/bursts/effect_manager.h"
#include "ui/coin_refill/coin_refill_view.h"
#include "ui/controls/ads_button.h"
#include "ui/helpers/entiva_utils.h"
#include "ui/popups/popup_manager.h"

namespace ui {
namespace {

using AdEffect = rewards::CoinRefillAdsButtonActivationBehaviour;

rewards::ICoinRefillService& Refill() {
  return Services::CoinRefillService();
}

bool IsAdWorthOffering() {
  const rewards::CoinRefillServiceSettings& settings = Settings::CoinRefillServiceSettings();
  const double minutesLeft = Refill().RemainingTime().TotalMinutes();
  if (Refill().CoinsAreMaxed() || minutesLeft <= 0) return false;
  const AdEffect effect = settings.adsButtonActivationBehaviour;
  if (effect == AdEffect::SetsFull) return minutesLeft <= settings.maxMinutesLeftToActivateAdsButton;
  return effect == AdEffect::DiscountTime && minutesLeft >= settings.minMinutesLeftToActivateAdsButton;
}

}  // namespace

DESCRIBE(CoinRefillWidget) {
  type.From<InternetDependentController>().FIELD(view).FIELD(adsButtonController).FIELD(uiCamera);
}
COMPONENT(CoinRefillWidget)
    .Method<&CoinRefillWidget::RefreshCoins>("RefreshCoins")
    .Method<&CoinRefillWidget::CheckFullStatus>("CheckFullStatus");

engine::Ref<OstrelButton> CoinRefillWidget::Button() const {
  return view->Button();
}

void CoinRefillWidget::EnableButtonInteraction() {
  view->EnableButton();
}

void CoinRefillWidget::DisableButtonInteraction() {
  view->DisableButton();
}

void CoinRefillWidget::SetAdsEnabled(bool isEnabled) {
  adsEnabled = isEnabled;
  if (isEnabled) return;
  if (adsButtonController) adsButtonController->ResetVariables();
  ShowWidgetIcon();
}

void CoinRefillWidget::RefreshCoins() {
  Refill().RefreshCoins();
  view->UpdateLocalizations();
}

void CoinRefillWidget::CheckFullStatus() {
  view->ShowTimer(!Refill().CoinsAreMaxed());
  if (Refill().CoinsAreMaxed()) view->StopAnimation();
}

void CoinRefillWidget::OnEnabled() {
  if (adsButtonController) ListenToAds();
  ShowWidgetIcon();
  UpdateStatus();
  framework::IEventBus& bus = Services::EventBus();
  whileEnabled.push_back(bus.Listen<rewards::CoinRefillServiceCoinsRefilledEvent>([this] { OnCoinsRefilled(); }));
  whileEnabled.push_back(bus.Listen<rewards::CoinRefillServiceFullEvent>([this] { OnFull(); }));
}

void CoinRefillWidget::OnDisabled() {
  InternetDependentController::OnDisabled();
  StopAll();
  whileEnabled.clear();
}

void CoinRefillWidget::OnUpdate(float /*seconds*/) {
  if (!Refill().Unlocked()) return;
  const bool isInView = !uiCamera || IsUIVisibleToCamera(engine::UiTransform::Of(*this), *uiCamera);
  view->AudioEnabled = isInView && !PopupManager::Instance().HasActivePopups();
  if (adsEnabled) UpdateAdsButton();
}

void CoinRefillWidget::ListenToAds() {
  IAdsButton& ads = *adsButtonController;
  whileEnabled.push_back(ads.OnAdLoadSuccessfully.Subscribe(base::Bind<&IAdsButton::ResetVariables>(&ads)));
  whileEnabled.push_back(ads.OnAdRewarded.Subscribe(base::Bind<&CoinRefillWidget::OnAdRewarded>(this)));
  whileEnabled.push_back(ads.OnAdLoadFailed.Subscribe(base::Bind<&CoinRefillWidget::ShowWidgetIcon>(this)));
  whileEnabled.push_back(ads.OnAdFinishedFailed.Subscribe(base::Bind<&CoinRefillWidget::ShowWidgetIcon>(this)));
}

void CoinRefillWidget::UpdateStatus() {
  view->SetVisible(Refill().Unlocked());
  if (!Refill().Unlocked()) return;
  if (!Refill().TimerStarted()) Refill().StartTimer();
  view->OnButtonPressedAction = [this] { OnButtonPressed(); };
  RefreshCoins();
}

void CoinRefillWidget::UpdateAdsButton() {
  if (!adsButtonController) return ShowWidgetIcon();
  if (IsAdWorthOffering()) {
    adsButtonController->Initialize();
  } else {
    adsButtonController->ResetVariables();
  }
  if (!adsButtonController->Active()) return ShowWidgetIcon();
  view->ShowAdsIcon(Refill().RemainingTime());
}

void CoinRefillWidget::ShowWidgetIcon() {
  view->ShowWidgetIcon(Refill().RemainingTime());
}

void CoinRefillWidget::OnButtonPressed() {
  if (Refill().Coins() > 0) Start(Collect());
}

base::Routine CoinRefillWidget::Collect() {
  BlockInput();
  DisableButtonInteraction();
  // Also when the burst fails, or the widget is switched off in the middle.
  const base::Subscription release([self = engine::Ref(this)] {
    self->EnableButtonInteraction();
    self->UnblockInput();
  });
  const rules::Coins coins{Refill().Coins()};
  view->StopAnimation();
  Refill().CollectCoins();
  const IBurst burst = EffectManager::ShowBurst(coins, Place().Position(), true);
  do {
    co_yield base::nextFrame;
  } while (!burst.DidFirstParticleReachedEndPoint());
  co_yield engine::Wait::Seconds(1);
}

void CoinRefillWidget::OnCoinsRefilled() {
  view->StopAnimation();
  RefreshCoins();
  CheckFullStatus();
  Refill().StartTimer();
  view->StartAnimation();
  ShowWidgetIcon();
}

void CoinRefillWidget::OnFull() {
  view->StopAnimation();
  view->UpdateLocalizations();
}

void CoinRefillWidget::OnAdRewarded() {
  if (Settings::CoinRefillServiceSettings().adsButtonActivationBehaviour == AdEffect::DiscountTime) {
    Refill().DiscountTime();
  } else {
    Refill().SetFull();
  }
  RefreshCoins();
  CheckFullStatus();
  ShowWidgetIcon();
}

}  // namespace ui
