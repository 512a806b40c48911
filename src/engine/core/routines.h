#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "base/routine.h"

namespace engine {

struct RunningRoutine;

// Empty, or a routine that was started; it stays valid after the end.
class RoutineHandle {
 public:
  RoutineHandle() = default;

  bool IsRunning() const;
  // From inside the routine's own step, that step still runs to its next wait.
  void Stop() const;
  explicit operator bool() const { return routine != nullptr; }

 private:
  friend class Scheduler;
  friend struct RunningRoutine;

  std::shared_ptr<RunningRoutine> routine;
};

// What a routine yields to the engine: `co_yield Wait::Seconds(1);`. It may also yield another routine, a
// `RoutineHandle` or a `base::Task<>`. Anything else means the next frame.
struct Wait {
  enum Kind { NextFrame, FrameEnd, ScaledTime, RealTime, Condition };

  static Wait Frame() { return {}; }
  static Wait EndOfFrame() { return {.kind = FrameEnd}; }
  // Never ends in the frame in which it began.
  static Wait Seconds(float seconds) { return {.kind = ScaledTime, .seconds = seconds}; }
  static Wait RealSeconds(float seconds) { return {.kind = RealTime, .seconds = seconds}; }
  // Asked at once and then in each frame; the routine goes on in the next frame at the earliest.
  static Wait Until(std::function<bool()> condition) { return {.kind = Condition, .condition = std::move(condition)}; }
  // Who waits for a routine that fails does not go on.
  static RoutineHandle For(RoutineHandle routine) { return routine; }

  Kind kind = NextFrame;
  float seconds = 0;
  std::function<bool()> condition = {};
};

// Starts a routine that belongs to no object, and so outlives popups and scenes.
RoutineHandle StartRoutine(base::Routine routine);

// Until it no longer runs, and until none of them does. Unlike who yields a handle, who waits here goes on after a
// failure.
base::Routine UntilEnded(RoutineHandle routine);
base::Routine UntilEnded(std::vector<RoutineHandle> routines);

}  // namespace engine
