#pragma once

#include <functional>
#include <optional>

#include "base/signal.h"
#include "base/task.h"
#include "engine/animation/animator.h"
#include "engine/animation/clip_player.h"
#include "engine/animation/tween.h"

namespace ui {

// Stretches a clip, by default the current one, to a duration, and calls back when that has passed.
// For a duration of 0 nothing happens and nothing is called.
void Play(engine::ClipPlayer& animation, float targetDuration, engine::Ref<engine::Clip> clip = {},
          std::function<void()> onFinished = {});
// The current clip at its own length.
void Play(engine::ClipPlayer& animation, std::function<void()> onFinished);

// Each waits the whole length of the layer's clip, whatever its speed; one frame for a clip without length.
base::Task<> PlayState(engine::Animator& animator, engine::Key state, int layer = 0, base::CancelToken token = {});
base::Task<> PlayTrigger(engine::Animator& animator, engine::Key trigger, int layer = 0, base::CancelToken token = {});
base::Task<> Await(const engine::Animator& animator, int layer = 0, base::CancelToken token = {});

struct TweenPunchSettings {
  static void Describe(base::Describing<TweenPunchSettings>& type);

  engine::Vec3 ScaleChange{0.5f};
  float Duration = 1;
  int Vibrato = 1;
  float Elasticity = 1;
};

engine::Tween DOPunchScale(engine::Transform& transform, const TweenPunchSettings& settings,
                           std::optional<engine::Vec3> startScale = {});

// Tells of a number that a clip moves: `:AnimationControlledProgress.progress 0 1`.
class AnimationControlledProgress : public engine::Component {
 public:
  static void Describe(base::Describing<AnimationControlledProgress>& type);

  base::Signal<float> ProgressChanged;

 private:
  void OnFieldsChanged() override { ProgressChanged.Emit(progress); }

  float progress = 0;
};

}  // namespace ui
