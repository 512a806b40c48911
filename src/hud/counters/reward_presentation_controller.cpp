#include "contracts/audio/audio_events.h"
#include "contracts/session/level_views.h"
#include "engine/core/registry.h"
#include "hud/counters/reward_view.h"
#include "hud/streak/streak_name.h"
#include "hud/streak/streak_view.h"
#include "rules/simulator/duvedodoz_simulator.h"
#include "ui/animation/ui_animations_helper.h"
#include "ui/bursts/effect_manager.h"
#include "ui/bursts/reward_presentation_settings.h"

namespace hud {

using namespace engine;
using namespace rules;
using Motion = ui::UiAnimationsHelper;

// Flies what a streak has paid from the meter into the counters, when the meter's clip asks for it.
// Fields: streakView, rewardView, streakNameController.
class RewardPresentationController final : public ui::UiControl, public session::ILevelView {
 public:
  static void Describe(base::Describing<RewardPresentationController>& type);

  bool IsPresentingRewards() const override { return IsEffective() && streakNameController->IsPresentationActive(); }

 private:
  void OnCreated() override;
  void OnStateChanged(const SimulatorStateChangedEvent& event);
  void OnStreakCompleted(const StreakCompletedEvent& event);
  void OnStreakUndone(const Undo<StreakCompletedEvent>& undo);
  void FlyCoins();
  void FlyStars();
  void FinishStars();
  // A burst outlives the level, and the counters hide before the win popup.
  std::function<void()> WhileShown(std::function<void()> step);

  Ref<CoreUIStreakView> streakView;
  Ref<CoreUIRewardView> rewardView;
  Ref<CoreUIStreakNameController> streakNameController;
  int32_t multiplier = 1;
  // Won, and not yet on their way.
  int64_t latestCoinReward = 0;
  int32_t latestStarReward = 0;
};

DESCRIBE(RewardPresentationController) {
  type.FIELD(streakView).FIELD(rewardView).FIELD(streakNameController);
}
COMPONENT(RewardPresentationController);

void RewardPresentationController::OnCreated() {
  Listen<&RewardPresentationController::OnStateChanged>(this);
  Listen<&RewardPresentationController::OnStreakCompleted>(this);
  Listen<&RewardPresentationController::OnStreakUndone>(this);
  Own(streakView->CoinBurstStartRequested.Subscribe([this] { FlyCoins(); }));
  Own(streakView->StarBurstStartRequested.Subscribe([this] { FlyStars(); }));
}

void RewardPresentationController::OnStateChanged(const SimulatorStateChangedEvent& event) {
  if (const auto simulator = event.Simulator.lock()) multiplier = simulator->LevelData().Multiplier;
}

void RewardPresentationController::OnStreakCompleted(const StreakCompletedEvent& event) {
  audio::AudioEvents::StreakCompleted.Trigger();
  streakView->ShowStreakCompletedPresentation(event);
  streakNameController->ShowPresentation(event.Reward.BonusCheering);
  latestCoinReward += event.Reward.CoinsReward.Amount() / multiplier;
  latestStarReward += event.Reward.StarsReward / multiplier;
}

void RewardPresentationController::OnStreakUndone(const Undo<StreakCompletedEvent>& undo) {
  if (latestCoinReward != 0) latestCoinReward -= undo.Event.Reward.CoinsReward.Amount() / multiplier;
  if (latestStarReward != 0) latestStarReward -= undo.Event.Reward.StarsReward / multiplier;
}

std::function<void()> RewardPresentationController::WhileShown(std::function<void()> step) {
  return [self = Ref(this), step = std::move(step)] {
    if (self && self->rewardView && self->rewardView->IsEffective()) step();
  };
}

void RewardPresentationController::FlyCoins() {
  const int64_t coins = std::exchange(latestCoinReward, 0);
  const Ref<CoreUIValueDisplay> display = rewardView->GetCoinsDisplay();
  if (!display) return;
  if (coins < 1) return rewardView->UpdateCurrencyFromCache();
  ui::EffectManager::ShowCoinBurst(coins, streakView->CoinBurstStartWorldPosition(),
                                   display->DestinationWorldPosition(),
                                   Settings::RewardPresentation().coinBurstSettings, true)
      .OnFirstParticleFinished(WhileShown([this, display] {
        display->SetValueWithCounter(rewardView->EarnedCoins());
        Motion::TriggerVFX(display->Vfx());
      }))
      .OnParticleFinished(WhileShown([display] { Motion::AnimateBounce(display->Place()); }))
      .OnFinished(WhileShown([display] { Motion::StopVFX(display->Vfx()); }));
}

void RewardPresentationController::FlyStars() {
  const int32_t stars = std::exchange(latestStarReward, 0);
  const Ref<CoreUIValueDisplay> display = rewardView->GetStarsDisplay();
  if (!display || stars < 1) return streakView->StarBurstAnimationCompleted();
  ui::EffectManager::ShowStarBurst(stars, streakView->StarBurstStartWorldPosition(),
                                   display->DestinationWorldPosition(),
                                   Settings::RewardPresentation().starBurstSettings)
      .OnFirstParticleFinished(WhileShown([this, display] {
        display->SetValue({ItemType::Stars, 0}, rewardView->EarnedStars());
        Motion::TriggerVFX(display->Vfx());
      }))
      .OnParticleFinished(WhileShown([this, display] {
        Motion::AnimateBounce(display->Place())->OnFinished(WhileShown([this] { FinishStars(); }));
      }));
}

void RewardPresentationController::FinishStars() {
  streakView->StarBurstAnimationCompleted();
  Motion::StopVFX(rewardView->GetStarsDisplay()->Vfx());
}

}  // namespace hud
