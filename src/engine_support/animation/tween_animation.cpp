/*
 * Clamps a progress to the range 0 to 1, samples the eased value there and passes it to a
 * callback, until End drops that callback.
 */
#include "engine_support/animation/tween_animation.h"

namespace engine_support {

void TweenAnimationBase::Seek(float progress) {
  const float clamped = std::clamp(progress, 0.0f, 1.0f);
  OnSeek(clamped, SampleValue(clamped));
}

void TweenAnimation::End() {
  OnSeek(1, SampleValue(1));
  Update = {};
}

void TweenAnimation::OnSeek(float /*progress*/, double value) {
  if (Update) Update(value);
}

}  // namespace engine_support
