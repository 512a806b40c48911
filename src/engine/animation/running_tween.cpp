/*
 * Steps the running tweens once per pass and carries sequences out by moving their parts to times
 * of their own. The shared list owns tweens while they play; an inserted part leaves it and is
 * owned and moved by its sequence. GoTo leads through Begin, ShowRounds and Show to the function
 * that sets the value, and for a sequence on through MovePartsTo to the parts' GoTo or GoBackTo.
 * Callbacks may start, kill or insert tweens at nearly any step, so loops go by index and the
 * state is tested again after calls.
 */
#include "engine/animation/running_tween.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/animation/animated.h"
#include "engine/core/loop.h"
#include "engine/core/rest.h"
#include "engine/core/time.h"

namespace engine {
namespace {

std::vector<std::shared_ptr<RunningTween>>& Running() {
  // Not destroyed at exit, so the list stays usable while other statics are torn down.
  static auto* tweens = new std::vector<std::shared_ptr<RunningTween>>;
  return *tweens;
}

// A callback may add to the list that it stands in.
void CallEach(const std::vector<std::function<void()>>& actions) {
  // The count is taken first, so added callbacks wait. The copy matters because an addition may
  // move the list's elements while one of them runs.
  for (size_t i = 0, count = actions.size(); i < count; ++i) Guarded(std::function(actions[i]));
}

}  // namespace

std::shared_ptr<RunningTween> RunningTween::Start(float seconds, std::function<Apply()> begin) {
  auto tween = std::make_shared<RunningTween>();
  // Negative lengths and NaN become 0, since neither is greater than 0.
  tween->roundSeconds = seconds > 0 ? seconds : 0;
  tween->begin = std::move(begin);
  Running().push_back(tween);
  return tween;
}

const std::vector<std::shared_ptr<RunningTween>>& RunningTween::All() {
  return Running();
}

// What begins during the pass waits for the next one.
void RunningTween::StepAll() {
  for (size_t i = 0, count = Running().size(); i < count; ++i) Running()[i]->Step();
  // The list is emptied first, so that whatever LetGo sets off by destroying callbacks meets a
  // valid list. Tweens begun during the pass are still playing and are kept.
  std::vector<std::shared_ptr<RunningTween>> stepped = std::exchange(Running(), {});
  for (std::shared_ptr<RunningTween>& tween : stepped) {
    if (tween->isPart) continue;
    if (tween->state == State::Playing) {
      Running().push_back(std::move(tween));
    } else {
      tween->LetGo();
    }
  }
}

void RunningTween::DropAll() {
  for (const std::shared_ptr<RunningTween>& tween : std::exchange(Running(), {})) {
    tween->Kill();
    tween->LetGo();
  }
}

void RunningTween::Insert(double start, const std::shared_ptr<RunningTween>& part) {
  if (!part || part->isPart || part.get() == this || state != State::Playing) return;
  part->isPart = true;
  // An endless part would make the sequence's length infinite.
  if (part->rounds == Tween::forever) part->rounds = 1;
  // Sorted by start, equal starts in order of insertion; MovePartsTo relies on this order.
  parts.insert(std::ranges::upper_bound(parts, start, {}, &Part::start), {start, part});
  partTargets.insert(partTargets.end(), part->targets.begin(), part->targets.end());
  partTargets.insert(partTargets.end(), part->partTargets.begin(), part->partTargets.end());
  // A part of 2 s at 0.5 makes the round at least 2.5 s. Its duration is read now, so later
  // changes to the part are not counted.
  roundSeconds = std::max(roundSeconds, start + part->Duration());
}

void RunningTween::Step() {
  if (isPart || state != State::Playing) return;
  // The first step adds no time, so the start is shown for a frame.
  if (std::exchange(hasStepped, true)) elapsed += isUnscaled ? Time::UnscaledDelta() : Time::Delta();
  GoTo(elapsed);
  if (rounds != Tween::forever && IsMoving()) Rest::Disturb();
}

void RunningTween::Complete() {
  // There is no end to show, so an endless tween is killed and its onEnd is not called.
  if (rounds == Tween::forever) return Kill();
  GoTo(Duration());
}

void RunningTween::Kill() {
  if (state == State::Playing) state = State::Killed;
  for (const Part& part : parts) part.tween->Kill();
}

bool RunningTween::HasTarget(const Object& target) const {
  return std::ranges::any_of(targets, [&](const Ref<Object>& own) { return own.Identity() == &target; });
}

// A sequence goes on while any of the objects that it moves is left.
bool RunningTween::HasAllTargets() const {
  const auto exists = [](const Ref<Object>& target) { return static_cast<bool>(target); };
  return std::ranges::all_of(targets, exists) && (partTargets.empty() || std::ranges::any_of(partTargets, exists));
}

bool RunningTween::IsMoving() const {
  const auto partMoves = [](const Part& part) { return part.tween->IsMoving(); };
  return state == State::Playing && hasBegun && (apply || std::ranges::any_of(parts, partMoves));
}

double RunningTween::Duration() const {
  // The delay counts once: 0.5 s and three rounds of 1 s give 3.5 s.
  return rounds == Tween::forever ? std::numeric_limits<double>::infinity() : delay + roundSeconds * rounds;
}

void RunningTween::GoTo(double time) {
  // Also reached by parts that are already complete; Kill leaves that state alone.
  if (!IsPlaying()) return Kill();
  if (!HasReached(time, delay)) return;
  const bool isAtEnd = HasReached(time, Duration());
  try {
    Begin();
    // A step past the end shows the exact end.
    ShowRounds(isAtEnd ? Duration() : time);
  } catch (...) {
    Console::WriteException(std::current_exception());
    Kill();
  }
  if (state == State::Playing) CallEach(onUpdate);
  if (state == State::Playing && isAtEnd) Finish();
}

void RunningTween::GoBackTo(double time) {
  if (!hasBegun || state == State::Killed || !HasAllTargets()) return;
  if (HasReached(time, Duration())) return;
  // A complete part plays again, so its onEnd runs once more when it next finishes.
  state = State::Playing;
  ShowRounds(time);
}

void RunningTween::Begin() {
  if (std::exchange(hasBegun, true)) return;
  // onStart comes before begin, so changes made there are in place when begin reads its starting
  // values.
  CallEach(onStart);
  if (begin) apply = begin();
}

void RunningTween::ShowRounds(double time) {
  const double lastRound = rounds == Tween::forever ? std::numeric_limits<int>::max() : rounds - 1;
  double roundsPassed = time < delay ? 0 : lastRound + 1;
  if (roundSeconds > 0 && time < Duration()) roundsPassed = std::max(0.0, (time - delay) / roundSeconds);
  // With three rounds of 1 s and no delay, 2.25 s is round 2 at 0.25. At the end 3 is held to
  // round 2, which gives progress 1 and not the start of a fourth round.
  const int newRound = static_cast<int>(std::min(std::floor(roundsPassed), lastRound));
  if (newRound > round && !parts.empty()) {
    Show(round, 1);
    // Sends the parts back before their start to play anew. With 0, a part without length at 0
    // would count as ended and stay complete.
    if (!swingsBack) MovePartsTo(-1);
  }
  round = newRound;
  Show(round, roundsPassed - round);
}

void RunningTween::Show(int roundNumber, double progress) {
  if (state != State::Playing) return;
  // When swinging back, round 1 at progress 0.25 shows 0.75.
  const auto forward = static_cast<float>(swingsBack && roundNumber % 2 == 1 ? 1 - progress : progress);
  const float eased = curve.IsEmpty() ? Eased(easing, forward) : curve.At(forward * curve.End());
  if (apply) apply(eased);
  // Easing may overshoot for a value, but parts are kept within the round.
  if (!parts.empty()) MovePartsTo(roundSeconds * Clamp01(eased));
}

void RunningTween::MovePartsTo(double time) {
  const bool isBackwards = time < std::exchange(partsTime, time);
  for (size_t i = 0; i < parts.size() && state == State::Playing; ++i) {
    // A copy, because a callback may insert a part and move the list's elements.
    const Part part = parts[isBackwards ? parts.size() - 1 - i : i];
    if (isBackwards) {
      part.tween->GoBackTo(time - part.start);
    } else {
      part.tween->GoTo(time - part.start);
    }
  }
}

void RunningTween::Finish() {
  // Set before the callbacks, so that they find the tween complete and a Kill from them does not
  // change that.
  state = State::Complete;
  CallEach(onEnd);
}

// Callbacks often hold the handle of their own tween, which would keep both for ever.
void RunningTween::LetGo() {
  for (const Part& part : std::exchange(parts, {})) part.tween->LetGo();
  begin = {};
  apply = {};
  onStart.clear();
  onUpdate.clear();
  onEnd.clear();
  targets.clear();
  partTargets.clear();
}

const PhaseHook stepTweens(Phase::Animation, &RunningTween::StepAll);
const ResetHook dropTweens(&RunningTween::DropAll);

}  // namespace engine
