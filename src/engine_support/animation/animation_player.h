#pragma once
// These players are routines. The engine's `Tweens::KillAll` doesn't reach them, so a popup still closes.

#include <memory>
#include <optional>

#include "base/routine.h"
#include "base/signal.h"
#include "engine/core/component.h"
#include "engine_support/animation/tween_animation.h"

namespace engine_support {

enum class AnimationState { Stopped, Playing, Finished };

class IAnimationPlayer : public virtual base::IDisposable {
 public:
  base::Signal<> Finished;

  virtual AnimationState State() const = 0;
  virtual float Progress() const = 0;
  virtual void SetProgress(float progress) = 0;
  virtual base::TimeSpan Time() const = 0;
  virtual void SetTime(base::TimeSpan time) = 0;
  virtual base::TimeSpan Duration() const = 0;
  // A stopped player goes on, a finished one begins again.
  virtual void Play() = 0;
  virtual void Stop() = 0;
  // Jumps to the end, from a stop too.
  virtual void Finish() = 0;

  // At once if it has finished.
  IAnimationPlayer& OnFinished(std::function<void()> callback);
};

class AnimationPlayer : public IAnimationPlayer {
 public:
  explicit AnimationPlayer(std::shared_ptr<IAnimation> animation) : animation(std::move(animation)) {}

  IAnimation& Animation() const { return *animation; }
  AnimationState State() const override { return state; }
  float Progress() const override { return progress; }
  void SetProgress(float value) override;
  base::TimeSpan Time() const override;
  void SetTime(base::TimeSpan time) override;
  base::TimeSpan Duration() const override { return animation->Duration(); }
  void Play() override;
  void Stop() override;
  void Finish() override;
  void Dispose() override { Stop(); }
  void Tick(base::TimeSpan delta);

 protected:
  virtual void OnStarted() {}
  virtual void OnStopped() {}

 private:
  std::shared_ptr<IAnimation> animation;
  float progress = 0;
  AnimationState state = AnimationState::Stopped;
};

// Moves on whenever the routine that has yielded it is stepped, by the time since the step before.
class InlineCoroutineAnimationPlayer final : public AnimationPlayer, public base::IRoutine {
 public:
  using AnimationPlayer::AnimationPlayer;

  bool MoveNext() override;
  void Dispose() override { Stop(); }

 private:
  std::optional<double> previousRealTime;
};

// Moves on in every frame, as a routine of its target; the first step is inside `Play`.
// It needs no owner while it plays, and never finishes when its target goes.
class StandAloneCoroutineAnimationPlayer final
    : public AnimationPlayer,
      public std::enable_shared_from_this<StandAloneCoroutineAnimationPlayer> {
 public:
  StandAloneCoroutineAnimationPlayer(std::shared_ptr<IAnimation> animation, engine::Ref<engine::Component> target)
      : AnimationPlayer(std::move(animation)), target(std::move(target)) {}

  // Until it no longer plays.
  base::Routine Wait();

 private:
  static base::Routine Drive(std::shared_ptr<StandAloneCoroutineAnimationPlayer> player, int run);
  void OnStarted() override;
  void OnStopped() override;

  engine::Ref<engine::Component> target;
  engine::RoutineHandle coroutine;
  int currentRun = 0;
};

using StandAlonePlayer = std::shared_ptr<StandAloneCoroutineAnimationPlayer>;

// Each answers a player that is already playing. Without a target it runs on what outlives the scenes.
// Inside a component, whose own `Start` hides these, write `engine_support::Start`.
std::shared_ptr<InlineCoroutineAnimationPlayer> StartAndWait(std::shared_ptr<IAnimation> animation);
StandAlonePlayer Start(std::shared_ptr<IAnimation> animation, engine::Component& target);
StandAlonePlayer Start(std::shared_ptr<IAnimation> animation);

// The same with a copy of the animation.
template <std::derived_from<IAnimation> Animation>
auto StartAndWait(Animation animation) {
  return StartAndWait(std::make_shared<Animation>(std::move(animation)));
}

template <std::derived_from<IAnimation> Animation, class... Target>
StandAlonePlayer Start(Animation animation, Target&... target) {
  return Start(std::make_shared<Animation>(std::move(animation)), target...);
}

}  // namespace engine_support
