#pragma once

#include <vector>

#include "features/treat_trail/treat_trail_views.h"
#include "kit/popup.h"

namespace kit {
class MilestoneBar;
class TimeTag;
}  // namespace kit

namespace treat_trail {

// One day's steps, under the days' tabs and the bar of the milestones.
class TreatTrailPopup final : public kit::Popup, public ui::IFullScreenPopup {
 public:
  static void Describe(base::Describing<TreatTrailPopup>& type);
  // At the newest day.
  static engine::Ref<TreatTrailPopup> Open();

  // These are for the lesson. Absent if the shown day has nothing to claim.
  engine::Ref<TreatTrailStepView> FindFirstClaimableView() const;
  void ToggleNutcracker(bool isShown) { nutCracker->SetActive(isShown); }

 private:
  using Milestones = std::vector<TreatTrailService::GrantedMilestone>;

  void OnOpened() override;
  void OnClosing(bool isCloseButtonClicked) override;
  base::Routine FollowTheCalendar();
  void SelectTheNewestDay();
  void PullDataFromService();
  void ShowTabs();
  void ShowSteps();
  void ShowMilestones();

  void OnDayTabClicked(int32_t day);
  void OnShortcutClicked(size_t row);
  void OnClaimStepClicked(size_t row);
  base::Routine ClaimAndShow(StepId id);
  base::Routine LetTokensFly(size_t row, int32_t tokens, bool reachesAMilestone);
  base::Routine ShowRewards(Milestones milestones);

  engine::Ref<engine::Button> infoButton;
  engine::Ref<engine::SceneObject> nutCracker;
  engine::Ref<kit::MilestoneBar> track;
  engine::Ref<kit::TimeTag> timeTag;
  engine::Ref<engine::SceneObject> tabsContainer;
  engine::Ref<TreatTrailDayTabView> dayTabTemplet;
  engine::Ref<engine::SceneObject> stepsContainer;
  engine::Ref<TreatTrailStepView> stepViewTemplet;
  engine::Ref<engine::SceneObject> completedDayBanner;

  std::vector<engine::Ref<TreatTrailDayTabView>> dayTabViews;
  // Those that the shown day doesn't need are switched off.
  std::vector<engine::Ref<TreatTrailStepView>> stepViews;
  int32_t selectedDayIndex = 0;
  int32_t lastKnownDayIndex = -1;
  // The bar waits for their tokens.
  int claimsBeingShown = 0;
};

}  // namespace treat_trail
