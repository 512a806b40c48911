/*
 * Sets up, starts and ends tweens through shared handles. The setters write straight into the
 * RunningTween and return the handle for chaining; on an empty handle they do nothing. A sequence
 * is itself a RunningTween with parts inserted at their start times, and its calls and pauses are
 * parts too, made with Tweens::After.
 */
#include "engine/animation/tween.h"

#include <algorithm>

#include "engine/animation/running_tween.h"
#include "engine/core/frames.h"

namespace engine {

Tween& Tween::Ease(Easing easing) {
  if (tween) tween->easing = easing;
  return *this;
}

Tween& Tween::Ease(Curve curve) {
  if (tween) tween->curve = std::move(curve);
  return *this;
}

Tween& Tween::Delay(float seconds) {
  if (tween) tween->delay = std::max(0.0f, seconds);
  return *this;
}

Tween& Tween::Loop(int times, bool back) {
  if (!tween) return *this;
  // A negative count means endless, and 0 becomes 1, so there is at least one round.
  tween->rounds = times < 0 ? forever : std::max(1, times);
  tween->swingsBack = back;
  return *this;
}

Tween& Tween::Unscaled() {
  if (tween) tween->isUnscaled = true;
  return *this;
}

Tween& Tween::Bind(Ref<Object> target) {
  if (tween) tween->targets.push_back(std::move(target));
  return *this;
}

Tween& Tween::OnStart(std::function<void()> action) {
  if (tween && action) tween->onStart.push_back(std::move(action));
  return *this;
}

Tween& Tween::OnUpdate(std::function<void()> action) {
  if (tween && action) tween->onUpdate.push_back(std::move(action));
  return *this;
}

Tween& Tween::Then(std::function<void()> action) {
  if (IsPlaying() && action) tween->onEnd.push_back(std::move(action));
  return *this;
}

bool Tween::IsPlaying() const {
  return tween && tween->IsPlaying();
}

bool Tween::IsComplete() const {
  return tween && tween->IsComplete();
}

float Tween::Duration() const {
  return tween ? static_cast<float>(tween->Duration()) : 0;
}

void Tween::Kill(bool complete) const {
  // A callback may assign to this very handle.
  const std::shared_ptr<RunningTween> running = tween;
  if (running) complete ? running->Complete() : running->Kill();
}

base::Task<> Tween::Done(base::CancelToken token) const {
  // The lambda holds a copy of the handle, so the wait doesn't depend on the caller keeping one.
  // An empty handle isn't playing and meets the condition from the start.
  return Frames::Until([self = *this] { return !self.IsPlaying(); }, std::move(token));
}

TweenSequence& TweenSequence::Append(const Tween& part) {
  // The new part starts where the round ends so far, and Join reuses that start: after 0.1 seconds
  // of parts, an Append and the Join behind it both start at 0.1.
  if (tween) tween->lastAppendStart = tween->roundSeconds;
  return Join(part);
}

TweenSequence& TweenSequence::Join(const Tween& part) {
  if (tween) tween->Insert(tween->lastAppendStart, part.tween);
  return *this;
}

TweenSequence& TweenSequence::At(float seconds, const Tween& part) {
  if (tween) tween->Insert(std::max(0.0f, seconds), part.tween);
  return *this;
}

TweenSequence& TweenSequence::At(float seconds, std::function<void()> action) {
  // After starts a tween at once, so without this check an empty sequence would leave it running
  // by itself.
  return tween ? At(seconds, Tweens::After(0, std::move(action))) : *this;
}

TweenSequence& TweenSequence::Call(std::function<void()> action) {
  return tween ? Append(Tweens::After(0, std::move(action))) : *this;
}

TweenSequence& TweenSequence::Pause(float seconds) {
  return tween ? Append(Tweens::After(seconds, {})) : *this;
}

TweenSequence Tweens::Sequence() {
  TweenSequence sequence(RunningTween::Start(0, {}));
  // An eased clock would shift the times of the parts.
  sequence.Ease(Easing::Linear);
  return sequence;
}

Tween Tweens::After(float seconds, std::function<void()> action) {
  return Tween(RunningTween::Start(seconds, {})).Then(std::move(action));
}

void Tweens::KillAll() {
  for (const std::shared_ptr<RunningTween>& tween : RunningTween::All()) tween->Kill();
}

void Tweens::KillOf(const Object& target, bool complete) {
  // Completing runs callbacks that may start new tweens. An index survives a growing list, and the
  // count taken beforehand leaves tweens added at its end alone.
  for (size_t i = 0, count = RunningTween::All().size(); i < count; ++i) {
    const std::shared_ptr<RunningTween> tween = RunningTween::All()[i];
    if (!tween->IsPart() && tween->HasTarget(target)) Tween(tween).Kill(complete);
  }
}

bool Tweens::Any() {
  return std::ranges::any_of(RunningTween::All(), &RunningTween::IsPlaying);
}

bool Tweens::AnyOf(const Object& target) {
  return std::ranges::any_of(RunningTween::All(), [&](const std::shared_ptr<RunningTween>& tween) {
    return tween->IsPlaying() && !tween->IsPart() && tween->HasTarget(target);
  });
}

}  // namespace engine
