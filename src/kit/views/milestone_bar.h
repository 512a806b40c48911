#pragma once

#include <vector>

#include "base/signal.h"
#include "engine/animation/tween.h"
#include "kit/views/reward_views.h"

namespace engine {
class Slider;
}

namespace kit {

class MilestoneView;

// Points on their way past prizes. It only shows: what is claimed is the feature's to say. Template: kit/milestone_bar.
//   bar->SetStops({{30, small, true}, {60, medium}, {90, big}});
//   bar->SetPoints(seen);
//   co_await bar->AnimateTo(points).Done();
class MilestoneBar : public ui::UiControl {
 public:
  struct Stop {
    // Counted from the bar's start, and larger than the goal before.
    int64_t goal = 0;
    economy::RewardBundle prize;
    bool isClaimed = false;
    // A chest of the feature's own.
    std::string picture = {};
  };

  static void Describe(base::Describing<MilestoneBar>& type);

  // Both with the stop's index. The first comes only while the bar is animated.
  base::Signal<int> Reached;
  base::Signal<int> ClaimClicked;

  void SetStops(std::vector<Stop> newStops);
  void SetClaimed(int index);
  // A state of the pattern's own in place of "Claimable", while the player may not claim. Call it before `SetStops`.
  void SetClaimableLook(std::string newState) { claimableLook = std::move(newState); }
  void SetPoints(int64_t value);
  // The prizes then say what they are when they are touched, which is tracked under the source.
  void ExplainPrizes(const std::string& clickSource);
  engine::Tween AnimateTo(int64_t value);
  // For a prize to fly from, or a lesson to point at.
  engine::Ref<engine::SceneObject> StopNode(int index) const;
  engine::Ref<engine::Button> PrizeButton(int index) const;
  // For points to fly to.
  engine::Ref<engine::SceneObject> IconNode() const { return icon; }

 private:
  float ShareOf(double value) const;
  void ShowPoints(double value);
  void ShowStop(size_t index);

  engine::Ref<engine::Slider> bar;
  engine::Ref<engine::SceneObject> icon;
  engine::Ref<engine::Label> pointsLabel;
  engine::Ref<engine::SceneObject> stopsRoot;
  engine::Ref<MilestoneView> pattern;
  bool isClaimedByHand = false;
  std::string claimableLook = "Claimable";

  std::vector<Stop> stops;
  std::vector<engine::Ref<MilestoneView>> views;
  double points = 0;
  engine::Tween filling;
};

}  // namespace kit
