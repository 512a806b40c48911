#pragma once

#include <optional>
#include <vector>

#include "board/mat/hud_views.h"
#include "framework/events/event_buffer.h"
#include "hud/streak/streak_step_view.h"
#include "rules/events/reward_events.h"
#include "rules/events/simulator_events.h"
#include "ui/controls/ui_control.h"

namespace engine {
class Animator;
}

namespace hud {

// An event's own look for the meter.
struct NewStreakAssets {
  engine::Ref<engine::Sprite> NewBackground = {};
  engine::Ref<engine::Sprite> NewArrow = {};
  engine::Ref<engine::Template> StreakMeterVfx = {};
  NewStreakStepAssets Steps = {};
};

// The streak meter: a cup for each card of the streak, and the prize that waits at its end. A completed streak plays
// the clip Reward, whose events empty the cups and ask for the bursts. Amounts are shown without the level's
// multiplier.
class CoreUIStreakView final : public ui::UiControl, public board::IStreakMeterView {
 public:
  static void Describe(base::Describing<CoreUIStreakView>& type);

  base::Signal<> CoinBurstStartRequested;
  base::Signal<> StarBurstStartRequested;

  void ShowStreakCompletedPresentation(const rules::StreakCompletedEvent& event);
  // Ends the presentation: the meter takes the shape of the next streak.
  void StarBurstAnimationCompleted();
  bool IsPresentingAPrize() const { return isPresentingAPrize; }

  void ChangeBackground(const NewStreakAssets& assets);
  void ResetBackground();

  engine::SceneObject& Container() const { return *container; }
  const std::vector<engine::Ref<CoreUIStreakStepView>>& Steps() const { return steps; }
  engine::Vec3 CoinBurstStartWorldPosition() const { return coinBurstStartMarker->Position(); }
  engine::Vec3 StarBurstStartWorldPosition() const { return starBurstStartMarker->Position(); }
  engine::Vec3 CardRewardStartWorldPosition() const override { return cardRewardStartMarker->Position(); }

  // For the events of the clip.
  void ClearCardAnimationCallback(std::string_view stepIndex);
  void StartCoinBurstAnimationCallback() { CoinBurstStartRequested.Emit(); }
  void StartStarBurstAnimationCallback() { StarBurstStartRequested.Emit(); }

 private:
  enum class Change { Move, Undo, Completion };

  void OnCreated() override;
  void OnLateUpdate(float seconds) override;
  void OnDestroyed() override { eventBuffer.reset(); }
  void FollowMultiplier();
  void OnStateChanged(const rules::SimulatorStateChangedEvent& event);
  void OnStreakChanged(const rules::StreakChangedEvent& event);
  void OnOpportunity(const rules::StreakOpportunityChangedEvent& event);
  void ShowNextStreak();
  void SetUiStreakLength();
  void UpdateStepViews(const rules::Cards& cards, Change change);

  engine::Ref<engine::Animator> animator;
  engine::Ref<engine::SceneObject> container;
  std::vector<engine::Ref<CoreUIStreakStepView>> steps;
  engine::Ref<CoreUIStreakMultiplierView> multiplierView;
  engine::Ref<engine::Label> coinLabel;
  engine::Ref<engine::Label> starLabel;
  engine::Ref<engine::SceneObject> coinIcon;
  engine::Ref<engine::Transform> coinBurstStartMarker;
  engine::Ref<engine::Transform> starBurstStartMarker;
  engine::Ref<engine::Transform> cardRewardStartMarker;
  engine::Ref<engine::Image> rewardImage;
  // In the order of the reward types.
  std::vector<engine::Ref<engine::Sprite>> rewardSprites;
  engine::Ref<engine::Button> tooltipButton;
  engine::Ref<engine::Image> backgroundImage;
  engine::Ref<engine::Image> arrowImage;

  NewStreakAssets ownLook;
  std::optional<framework::EventBuffer> eventBuffer;
  // Of the streak that is being built, which a quick player begins while the last one is still presented.
  int latestMultiplier = 1;
  int completedStreaks = 0;
  int prevStreakLength = 0;
  int prevCardsCleared = 0;
  int simulatorMultiplierValue = 1;
  bool allowRewardSequenceToClearStreakCard = false;
  bool isPresentingAPrize = false;
};

}  // namespace hud
