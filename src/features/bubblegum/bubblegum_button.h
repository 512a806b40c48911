#pragma once

#include "base/task.h"
#include "kit/home_button.h"

namespace bubblegum {

// From the chest before to the first one that isn't claimed. Above 1 while that one waits.
float GetMilestoneProgress();
// An arrival looks for a lesson before the server has answered.
void StartTheLessonIfDue();

// It has the event refreshed at each visit, when the internet returns, and as the event begins or ends. It stays hidden
// until the first of these is through.
class BubblegumEventButtonController final : public kit::HomeButton {
 public:
  static void Describe(base::Describing<BubblegumEventButtonController>& type);

  // The visit's first refresh is through.
  bool IsStateDecided() const { return isStateDecided; }
  bool IsLockBadgeActive() const { return lockBadge->IsActive(); }

 private:
  void OnPlaced() override;
  std::optional<Look> CurrentLook() const override;
  void OnRefreshed() override;
  void OnPressed() override;

  base::Task<> FetchAndUpdateStates();
  base::Task<> TryUpdateState();
  // Shows at once what the update has changed.
  base::Task<> ShowAfter(base::Task<> update);
  base::Task<> GiveOutFinalRewards(bool withCelebration);
  void Refuse(std::string_view textKey);

  engine::Ref<engine::SceneObject> lockBadge;
  bool isStateDecided = false;
  bool prevHasInternet = false;
  bool wasActive = false;
};

}  // namespace bubblegum
