#pragma once

#include <vector>

#include "engine/core/component.h"
#include "rewards/lose/lose_feature.h"

namespace engine {
class Image;
class Label;
class Sprite;
}  // namespace engine

namespace rewards {

class LinearProgressBar;

// An event's picture with a bar, or the picture of the stage that is reached.
class EventStreakView : public engine::Component {
 public:
  static void Describe(base::Describing<EventStreakView>& type);

  void SetEvent(const RunningStreak& streak);

 private:
  // In the order of `StreakEvent`.
  std::vector<engine::Ref<engine::Sprite>> eventSprites;
  std::vector<engine::Ref<engine::Sprite>> onFireStageSprites;
  engine::Ref<engine::Image> eventImage;
  engine::Ref<LinearProgressBar> linearProgressBar;
};

// The body of the lose popup for a player who has streaks running.
class LoseStreakPopupController : public engine::Component {
 public:
  static void Describe(base::Describing<LoseStreakPopupController>& type);

  // Answers whether there is any streak.
  bool InitLoseStreak();
  void Show() { Owner().SetActive(true); }

 private:
  engine::Ref<engine::Label> subtitleText;
  engine::Ref<engine::SceneObject> eventsContainer;
  engine::Ref<EventStreakView> eventStreakViewTemplet;
};

}  // namespace rewards
