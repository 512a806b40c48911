/*
 * Moves animations along and tells listeners when they end. The position is kept as a progress
 * from 0 to 1, and times are converted through the duration. A routine feeds Tick: the inline
 * player is itself that routine, while the stand-alone one starts a coroutine on its target in
 * OnStarted and ends it in OnStopped. Both share the same Play, Stop and Finish.
 */
#include "engine_support/animation/animation_player.h"

#include "engine/core/rest.h"
#include "engine/core/time.h"
#include "engine/platform/console.h"
#include "engine_support/coroutines/waits.h"
#include "engine_support/scriptor/engine_proxy.h"

namespace engine_support {

using base::TimeSpan;

IAnimationPlayer& IAnimationPlayer::OnFinished(std::function<void()> callback) {
  if (!callback) return *this;
  // A callback that comes after the end is called here and not kept, so the end of a later run
  // doesn't reach it.
  if (State() == AnimationState::Finished) {
    callback();
  } else {
    Finished.AddListener(std::move(callback));
  }
  return *this;
}

void AnimationPlayer::SetProgress(float value) {
  progress = std::clamp(value, 0.0f, 1.0f);
  animation->Seek(progress);
}

TimeSpan AnimationPlayer::Time() const {
  return TimeSpan::FromSeconds(Duration().TotalSeconds() * progress);
}

void AnimationPlayer::SetTime(TimeSpan time) {
  // An animation without length counts as complete, which also avoids a division by zero.
  SetProgress(Duration() > TimeSpan() ? static_cast<float>(time.TotalSeconds() / Duration().TotalSeconds()) : 1);
}

void AnimationPlayer::Play() {
  if (state == AnimationState::Playing) return;
  if (state == AnimationState::Finished) SetProgress(0);
  state = AnimationState::Playing;
  OnStarted();
}

void AnimationPlayer::Stop() {
  if (state != AnimationState::Playing) return;
  state = AnimationState::Stopped;
  OnStopped();
}

void AnimationPlayer::Finish() {
  if (state == AnimationState::Finished) return;
  SetProgress(1);
  OnStopped();
  // The state is set before the signal, so a listener may call Play and begin again from 0. The
  // exchange keeps an end that was already reached inside the calls above from being told twice.
  if (std::exchange(state, AnimationState::Finished) != AnimationState::Finished) Finished.Emit();
}

void AnimationPlayer::Tick(TimeSpan delta) {
  if (state != AnimationState::Playing) return;
  engine::Rest::Disturb();
  const TimeSpan time = Time() + delta;
  if (time >= Duration()) {
    Finish();
  } else {
    SetTime(time);
  }
}

bool InlineCoroutineAnimationPlayer::MoveNext() {
  const double now = engine::Time::ExactRealNow();
  const double delta = previousRealTime ? now - *previousRealTime : engine::Time::Delta();
  previousRealTime = now;
  Tick(TimeSpan::FromSeconds(delta * engine::Time::Scale()));
  return State() == AnimationState::Playing;
}

base::Routine StandAloneCoroutineAnimationPlayer::Wait() {
  return std::make_shared<WaitUntil>([self = shared_from_this()] { return self->State() != AnimationState::Playing; });
}

// Holds the player by shared pointer, so it lives as long as it is driven. The run is compared and
// not the state: if a Tick ends run 0 and a listener plays again, the state is Playing but
// currentRun is 1, and this coroutine must leave the rest to the new one.
base::Routine StandAloneCoroutineAnimationPlayer::Drive(StandAlonePlayer player, int run) {
  while (true) {
    player->Tick(TimeSpan::FromSeconds(engine::Time::Delta()));
    if (run != player->currentRun) co_return;
    co_yield base::nextFrame;
  }
}

// The first step may finish the player, and a listener may start it again, before there is a handle.
void StandAloneCoroutineAnimationPlayer::OnStarted() {
  if (!target || !target->IsEffective()) {
    engine::Console::Write(engine::Console::Warning, "Can not start coroutine on inactive target: " + target->Name());
    // Play has already set the state to Playing, so this takes it back.
    return Stop();
  }
  const int run = currentRun;
  const engine::RoutineHandle started = target->Start(Drive(shared_from_this(), run));
  if (run == currentRun) coroutine = started;
}

void StandAloneCoroutineAnimationPlayer::OnStopped() {
  ++currentRun;
  std::exchange(coroutine, {}).Stop();
}

std::shared_ptr<InlineCoroutineAnimationPlayer> StartAndWait(std::shared_ptr<IAnimation> animation) {
  auto player = std::make_shared<InlineCoroutineAnimationPlayer>(std::move(animation));
  player->Play();
  return player;
}

StandAlonePlayer Start(std::shared_ptr<IAnimation> animation, engine::Component& target) {
  auto player = std::make_shared<StandAloneCoroutineAnimationPlayer>(std::move(animation), &target);
  player->Play();
  return player;
}

StandAlonePlayer Start(std::shared_ptr<IAnimation> animation) {
  return Start(std::move(animation), *ScriptorProxy::I());
}

}  // namespace engine_support
