#pragma once
// Values over a progress, for the players of animation_player.h:
//
//   TweenAnimation fade([this](double alpha) { group->SetAlpha(alpha); }, 0.2);
//   fade.Easing = EasingFunctions::Quadratic.EaseOut;
//   co_yield StartAndWait(fade);      // or, on its own: player = Start(fade, *this);

#include <algorithm>
#include <functional>
#include <vector>

#include "base/object.h"
#include "base/time.h"
#include "engine_support/animation/easing_functions.h"

namespace engine_support {

class IAnimation : public virtual base::Object {
 public:
  // From 0 to 1.
  virtual void Seek(float progress) = 0;
  virtual base::TimeSpan Duration() const = 0;
};

// Shows the first value before anything plays.
template <std::derived_from<IAnimation> Animation>
Animation& WarmUp(Animation& animation) {
  animation.Seek(0);
  return animation;
}

class TweenAnimationBase : public IAnimation {
 public:
  void Seek(float progress) override;
  double SampleValue(float progress) const { return StartValue + (EndValue - StartValue) * Easing(progress); }

  double StartValue = 0;
  double EndValue = 1;
  EasingCurve Easing = &EasingFunctions::Linear;

 protected:
  virtual void OnSeek(float progress, double value) = 0;
};

class TweenAnimation : public TweenAnimationBase {
 public:
  TweenAnimation() = default;
  explicit TweenAnimation(std::function<void(double)> update, double seconds = 1)
      : Update(std::move(update)), duration(base::TimeSpan::FromSeconds(seconds)) {}

  base::TimeSpan Duration() const override { return duration; }
  void SetDuration(base::TimeSpan value) { duration = value; }
  // Shows the end value for good: later seeks change nothing.
  void End();

  std::function<void(double)> Update;

 protected:
  void OnSeek(float progress, double value) override;

 private:
  base::TimeSpan duration{base::ticksPerSecond};
};

template <class T>
using SeqenceUpdateFunction = std::function<void(const T& target, int index, double value)>;

template <class T>
class CompositeTweenAnimation : public TweenAnimationBase {
 public:
  CompositeTweenAnimation(std::vector<T> targets, SeqenceUpdateFunction<T> updateFunction)
      : UpdateFunction(std::move(updateFunction)), targets(std::move(targets)) {}

  const std::vector<T>& Targets() const { return targets; }

  SeqenceUpdateFunction<T> UpdateFunction;

 private:
  std::vector<T> targets;
};

// The same tween for each target, one starting a little after the other.
template <class T>
class SequencedTweenAnimation : public CompositeTweenAnimation<T> {
 public:
  using CompositeTweenAnimation<T>::CompositeTweenAnimation;

  base::TimeSpan Duration() const override { return Count() == 0 ? base::TimeSpan() : LastStart() + DurationPerItem; }
  base::TimeSpan TotalDuration() const { return Duration(); }
  void SetTotalDuration(base::TimeSpan total) { DurationPerItem = std::max(total - LastStart(), base::TimeSpan()); }

  base::TimeSpan DurationPerItem{base::ticksPerSecond};
  base::TimeSpan StartDelayPerItem;

 protected:
  // An item without a duration jumps to its end when its turn comes.
  void OnSeek(float progress, double /*value*/) override {
    const double now = Duration().TotalSeconds() * progress;
    const double window = DurationPerItem.TotalSeconds();
    for (int i = 0; i < Count(); ++i) {
      const double sinceStart = now - (StartDelayPerItem * i).TotalSeconds();
      const double own = window > 0 ? std::clamp(sinceStart / window, 0.0, 1.0) : sinceStart >= 0;
      this->UpdateFunction(this->Targets()[i], i, this->SampleValue(static_cast<float>(own)));
    }
  }

 private:
  int Count() const { return static_cast<int>(this->Targets().size()); }
  base::TimeSpan LastStart() const { return StartDelayPerItem * (Count() - 1); }
};

}  // namespace engine_support
