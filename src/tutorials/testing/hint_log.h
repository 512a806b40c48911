#pragma once

#include <functional>
#include <string>
#include <vector>

#include "base/subscription.h"
#include "engine/core/scene_object.h"
#include "engine/math/shapes.h"

namespace tutorials {

// Notes every text that a lesson shows while it lives, and fails on one that hides what it speaks of. It doesn't
// outlast a restart.
//
//   const HintLog log;
//   FollowTheLesson();
//   EXPECT_EQ(log.texts, TextsOf({"Tutorials.Meta.Teams.Access", "Tutorials.Meta.Teams.Suggested"}));
class HintLog {
 public:
  HintLog();

  // What is lit, and what the text box covers, in the engine's screen points. Empty if there is none.
  static engine::Rect Highlight();
  static engine::Rect TextBox();

  std::vector<std::string> texts;
  // Called with each text, once it has finished popping in.
  std::function<void(const std::string&)> onShown;

 private:
  void Look();

  engine::Ref<engine::SceneObject> shown;
  int framesShown = 0;
  base::Subscription frames;
};

std::vector<std::string> TextsOf(const std::vector<std::string>& keys);
// Empty while none runs.
std::string RunningLesson();

}  // namespace tutorials
