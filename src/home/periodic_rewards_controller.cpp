/*
 * Runs the coin chest on the home screen, from its countdown to the burst of coins. Each update
 * reads the remaining time from the reward service, hands it to the view and decides whether the
 * chest's button or the ad button is offered. A click or a watched ad goes through Collect, while
 * a CoinsFundRewardedEvent brings a reward of its own. Both paths end in the CollectCoins routine,
 * and the first coin that lands reports the collection and lets the chest be clicked again.
 */
#include "contracts/audio/audio_events.h"
#include "contracts/economy/time_limited_boosters_service.h"
#include "contracts/levels/level_progression_service.h"
#include "contracts/rewards/coin_refill_service.h"
#include "contracts/rewards/periodic_reward_service.h"
#include "engine/core/registry.h"
#include "engine/core/transform.h"
#include "engine/widgets/button.h"
#include "home/periodic_rewards_view.h"
#include "kit/home/home_widget.h"
#include "telemetry/gui_tracking.h"
#include "ui/bursts/effect_manager.h"
#include "ui/controls/ads_button.h"
#include "ui/controls/ui_control.h"
#include "ui/popups/popup_manager.h"
#include "ui/tooltips/tooltip.h"

namespace home {

// The coin chest of the home screen. It appears with level 5, and gives way to the coin refill once that is unlocked.
class PeriodicRewardsController final : public ui::UiControl {
 public:
  static void Describe(base::Describing<PeriodicRewardsController>& type);

 protected:
  void OnCreated() override;
  void OnUpdate(float) override;

 private:
  void ShowBooster();
  void OnCollectButtonClicked();
  void Collect();
  void ExplainTheWait() const;
  void OnFundsUpdated(const rewards::CoinsFundUpdateEvent& event) { view->SetReward(event.Reward); }
  void OnFundsRewarded(const rewards::CoinsFundRewardedEvent& event);
  base::Routine CollectCoins(rules::Currency reward, bool waitsForPopups);
  void OnFirstCoinLanded();

  engine::Ref<PeriodicRewardsView> view;
  engine::Ref<engine::Button> collectButton;
  engine::Ref<ui::IAdsButton> adsButtonController;
  // Set by Collect and cleared by OnFirstCoinLanded. A click in between is ignored.
  bool isCollectOngoing = false;
};

namespace {

constexpr int32_t firstLevelWithChest = 5;
const auto timeLeftToActiveAdsButton = base::TimeSpan::FromMinutes(30);

const kit::HomeWidget coinChest(kit::HomePlace::CoinChest, "home/coin_chest");
const kit::HomeWidget coinJar(kit::HomePlace::CoinRefill, "ui/coin_refill_widget");

}  // namespace

DESCRIBE(PeriodicRewardsController) {
  type.FIELD(view).FIELD(collectButton).FIELD(adsButtonController);
}
COMPONENT(PeriodicRewardsController);

void PeriodicRewardsController::OnCreated() {
  // Decided once, at creation. With LevelOrdinal at 4 the chest goes away, at 5 it stays unless
  // the coin refill is unlocked. The early return also means that a hidden chest subscribes to
  // nothing.
  if (Services::CoinRefillService().Unlocked() || Services::LevelProgression().LevelOrdinal() < firstLevelWithChest) {
    Owner().SetActive(false);
    return;
  }
  OnClick(collectButton, base::Bind<&PeriodicRewardsController::OnCollectButtonClicked>(this));
  Listen<&PeriodicRewardsController::OnFundsUpdated>(this);
  Listen<&PeriodicRewardsController::OnFundsRewarded>(this);
  // The event serves only as a signal, since ShowBooster asks the service for the current state.
  Own(Services::EventBus().Listen<economy::TimeLimitedBoosterUpdatedEvent>([this] { ShowBooster(); }));
  Own(adsButtonController->OnAdLoadSuccessfully.Subscribe([this] { adsButtonController->ResetVariables(); }));
  Own(adsButtonController->OnAdRewarded.Subscribe([this] { Collect(); }));
  // The events tell only of later changes, so the first reward and booster state are fetched here.
  view->SetReward(Services::PeriodicReward().Reward());
  ShowBooster();
}

// Toward the end of the wait an ad takes the chest's place, if there is one.
void PeriodicRewardsController::OnUpdate(float) {
  const base::TimeSpan remaining = Services::PeriodicReward().RemainingTime();
  // Must come before the test below, because IsReadyForCollection answers from the seconds stored
  // by this call.
  view->SetTimeRemained(remaining);
  // With 45 minutes left the ad button is reset, with 30 or 10 it is initialized, and once the
  // chest is ready it is reset again.
  if (!view->IsReadyForCollection() && remaining <= timeLeftToActiveAdsButton) {
    adsButtonController->Initialize();
  } else {
    adsButtonController->ResetVariables();
  }
  // The chest's button gives way only while the ad button reports itself active, so without an ad
  // it stays and a click can still explain the wait.
  collectButton->Owner().SetActive(!adsButtonController->Active());
}

void PeriodicRewardsController::ShowBooster() {
  view->ToggleTlbEffect(Services::TimeLimitedBoostersService().IsActive(economy::TimeLimitedBooster::CoinReward));
}

void PeriodicRewardsController::OnCollectButtonClicked() {
  if (isCollectOngoing) return;
  if (!Services::PeriodicReward().IsReady()) return ExplainTheWait();
  Collect();
}

void PeriodicRewardsController::Collect() {
  isCollectOngoing = true;
  // CollectReward runs here, as the argument is worked out, so the reward is already collected
  // when the routine begins. The routine only shows it.
  Start(CollectCoins(Services::PeriodicReward().CollectReward(), false));
}

void PeriodicRewardsController::ExplainTheWait() const {
  ui::TooltipBuilder(collectButton->Place().Position())
      .AsWaitForCoins()
      .WithClickSource("WaitForCoins")
      .WithTitle("General.Tooltip.CoinRewards.Title")
      .WithDescription("General.Tooltip.CoinRewards.Desc")
      .WithOrientation(ui::ToolTipOrientation::Horizontal)
      .Show();
}

void PeriodicRewardsController::OnFundsRewarded(const rewards::CoinsFundRewardedEvent& event) {
  // Whoever takes the event first marks it, so that another listener that checks the mark does not
  // show the same coins again. The mark is written through a const reference, so the field has to
  // stay mutable.
  if (event.Consumed) return;
  event.Consumed = true;
  Start(CollectCoins(event.Reward, true));
}

// With waitsForPopups it gives up one frame at a time until no popup is active, and only then
// plays the sound and the burst. A click or an ad passes false and does not wait.
base::Routine PeriodicRewardsController::CollectCoins(rules::Currency reward, bool waitsForPopups) {
  while (waitsForPopups && ui::PopupManager::Instance().HasActivePopups()) co_yield base::nextFrame;
  audio::AudioEvents::PeriodicalRewardIconTapEvent.Trigger();
  // The burst can outlast this component, so the callback holds a Ref that it can test instead of
  // a bare this.
  const engine::Ref<PeriodicRewardsController> chest = this;
  ui::EffectManager::ShowBurst(reward, collectButton->Place().Position(), true).OnFirstParticleFinished([chest] {
    if (chest) chest->OnFirstCoinLanded();
  });
}

void PeriodicRewardsController::OnFirstCoinLanded() {
  isCollectOngoing = false;
  base::JsonObjectBuilder details = telemetry::GetMetaDetailsBuilder();
  // Read when the first coin lands, not at the moment of the click.
  details.Add("remainingTime", telemetry::WholeSeconds(Services::PeriodicReward().RemainingTime()));
  telemetry::TrackGuiInteraction(Services::Tracking(), telemetry::GuiPlace::MetaScreen,
                                 telemetry::GuiElement::FreeCoinsRewardButton, details.ToString());
}

}  // namespace home
