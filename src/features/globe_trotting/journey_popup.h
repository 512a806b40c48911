#pragma once

#include "framework/flows/action_flow.h"
#include "kit/popup.h"

namespace engine {
class Label;
}
namespace kit {
class TimeTag;
}

namespace globe_trotting {

class GlobeTrottingGoal;
class GlobeTrottingMilestone;
class JourneyPath;

// The map of a journey. It moves the pin, claims the chests that the pin has passed, and offers the goal.
// Field: `isHard`, for the second journey.
class GlobeTrottingPopupBase final : public kit::Popup, public ui::IFullScreenPopup {
 public:
  static void Describe(base::Describing<GlobeTrottingPopupBase>& type);
  // Both answer the one that is open, if there is one.
  static engine::Ref<GlobeTrottingPopupBase> Open(bool isHard);
  static engine::Ref<GlobeTrottingPopupBase> OpenCurrent();
  // One that is not closing.
  static engine::Ref<GlobeTrottingPopupBase> Find();

  // Neither the pin nor a claim is under way.
  bool IsAtRest() const { return show.IsDone(); }
  void CheatRefreshDisplay();

 private:
  void OnOpened() override;
  void OnUpdate(float seconds) override;
  bool IsCloseButtonAllowed() const override;
  void OnClosing(bool isCloseButtonClicked) override;

  std::vector<int32_t> AllButLastIndexes() const;
  int32_t LastIndex() const;
  void Play(base::Task<> (GlobeTrottingPopupBase::*routine)());
  base::Task<> TryMovePinAndReward();
  base::Task<> ClaimFinalMilestoneAndClose();
  void RefreshMilestones();
  void OpenInfo(bool playerClicked) const;

  bool isHard = false;
  engine::Ref<engine::SceneObject> map;
  engine::Ref<JourneyPath> path;
  std::vector<engine::Ref<GlobeTrottingMilestone>> milestones;
  engine::Ref<GlobeTrottingGoal> goal;
  engine::Ref<engine::Button> claimButton;
  engine::Ref<engine::Button> infoButton;
  engine::Ref<engine::Label> passports;
  engine::Ref<engine::SceneObject> hint;
  engine::Ref<kit::TimeTag> timeTag;
  base::Task<> show;
};

// What follows the prize of a goal, for a player whom a kill has kept from it.
class JourneyEndFlow final : public framework::ActionFlow {
 private:
  base::Task<> Execute(base::CancelToken token) override;
};

// Announces the second journey. Its buttons lead to that map.
class GlobeTrottingStartPopupHard final : public kit::Popup {
 private:
  void OnOpened() override;
  void OnClosing(bool isCloseButtonClicked) override;
};

}  // namespace globe_trotting
