#pragma once

#include "base/task.h"
#include "kit/home_button.h"

namespace rewards {
class RadialProgressBar;
}

namespace bubblegum {

// From the chest before to the first one that isn't claimed. Above 1 while that one waits.
float GetMilestoneProgress();

// The event's driver. It asks the server at each visit, when the internet returns and when the player changes teams,
// and then lets the service end and start events.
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
  base::Task<> FetchRecordsAndUpdateState(int64_t teamId);
  base::Task<> TryUpdateState();
  base::Task<> GiveOutFinalRewards(bool withCelebration);
  void ShowProgress();
  void Refuse(std::string_view textKey);

  engine::Ref<engine::SceneObject> lockBadge;
  engine::Ref<rewards::RadialProgressBar> ring;
  std::optional<float> shownProgress;
  bool isStateDecided = false;
  bool prevHasInternet = false;
};

}  // namespace bubblegum
