/*
 * Holds the state of one tween: its timing, its callbacks and the function that applies eased
 * progress. A tween is started, then adjusted through its public fields before the next pass, and
 * stepped by StepAll until it completes or is killed. Sequences keep their parts in a list and
 * move them instead of letting them step themselves.
 */
#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/animation/tween.h"

namespace engine {

// What a `Tween` is a handle to. A sequence is a tween with parts.
class RunningTween {
 public:
  using Apply = std::function<void(float easedProgress)>;

  // `begin` runs once, when the delay is over, and answers what moves the value.
  static std::shared_ptr<RunningTween> Start(float seconds, std::function<Apply()> begin);
  static const std::vector<std::shared_ptr<RunningTween>>& All();
  static void StepAll();
  static void DropAll();

  void Insert(double start, const std::shared_ptr<RunningTween>& part);
  void Complete();
  void Kill();

  bool IsPlaying() const { return state == State::Playing && HasAllTargets(); }
  bool IsComplete() const { return state == State::Complete; }
  bool IsPart() const { return isPart; }
  bool HasTarget(const Object& target) const;
  double Duration() const;

  // Length of one round without the delay; Insert lengthens it to fit the parts.
  double roundSeconds = 0;
  double delay = 0;
  double lastAppendStart = 0;
  int rounds = 1;
  bool swingsBack = false;
  bool isUnscaled = false;
  Easing easing = Easing::OutQuad;
  Curve curve;
  // The tween is killed at its next move once one of these is gone.
  std::vector<Ref<Object>> targets;
  std::vector<std::function<void()>> onStart;
  std::vector<std::function<void()>> onUpdate;
  std::vector<std::function<void()>> onEnd;

 private:
  enum class State { Playing, Complete, Killed };

  struct Part {
    double start;
    std::shared_ptr<RunningTween> tween;
  };

  bool HasAllTargets() const;
  // Something, and not just time.
  bool IsMoving() const;
  void Step();
  void GoTo(double time);
  void GoBackTo(double time);
  void Begin();
  void ShowRounds(double time);
  void Show(int roundNumber, double progress);
  void MovePartsTo(double time);
  void Finish();
  void LetGo();

  std::function<Apply()> begin;
  Apply apply;
  std::vector<Part> parts;
  // Copied from the parts at insertion, those of nested parts included.
  std::vector<Ref<Object>> partTargets;
  State state = State::Playing;
  double elapsed = 0;
  // The place the parts were last moved to; comparing with it tells the direction.
  double partsTime = 0;
  int round = 0;
  bool isPart = false;
  bool hasStepped = false;
  bool hasBegun = false;
};

}  // namespace engine
