#pragma once

#include <vector>

#include "features/daily_tasks/daily_tasks_service.h"
#include "kit/popup.h"

namespace kit {
class MilestoneBar;
class TimeTag;
}  // namespace kit
namespace rewards {
class DailyTasksCollectionTarget;
}

namespace daily_tasks {

class TaskDeckView;

inline constexpr char infoPopup[] = "daily_tasks/daily_tasks_info_popup";

// The day's cards, under the bar of its milestones.
class DailyTasksPopup final : public kit::Popup, public ui::IFullScreenPopup {
 public:
  static void Describe(base::Describing<DailyTasksPopup>& type);
  // The feature must be available. Starts a cycle if one is due.
  static engine::Ref<DailyTasksPopup> Open(telemetry::GuiPlace openedFrom);

 private:
  void OnOpened() override;
  void OnClosing(bool isCloseButtonClicked) override;
  void PullDataFromService();
  void ShowCards();
  void ShowMilestones();
  void Claim(size_t deckIndex);
  base::Routine ClaimAndShow(size_t deckIndex);
  base::Routine LetTokensFly(size_t deckIndex, const DailyTasksService::Claimed& claimed);
  void FinishTheTier();

  engine::Ref<kit::MilestoneBar> track;
  engine::Ref<rewards::DailyTasksCollectionTarget> tokenCollectionTarget;
  engine::Ref<engine::SceneObject> goldTierIndicator;
  engine::Ref<kit::TimeTag> timeTag;
  engine::Ref<engine::Button> infoButton;
  engine::Ref<engine::SceneObject> cards;
  engine::Ref<TaskDeckView> cardPattern;

  std::vector<engine::Ref<TaskDeckView>> taskDeckViews;
  // The bar waits for their tokens.
  int claimsBeingShown = 0;
};

// The step up to the gold tier.
class DailyTasksTransitionPopup final : public kit::Popup, public ui::IFullScreenPopup {};

}  // namespace daily_tasks
