#pragma once

#include <memory>

#include "base/routine.h"

namespace engine {

struct RunningRoutine;

// Empty, or a routine that was started; it stays valid after the end.
class RoutineHandle {
 public:
  RoutineHandle() = default;
  explicit RoutineHandle(std::weak_ptr<RunningRoutine> started) : routine(std::move(started)) {}

  bool IsRunning() const;
  // From inside the routine's own step, that step still runs to its next wait.
  void Stop() const;

 private:
  std::weak_ptr<RunningRoutine> routine;
};

// Starts a routine that belongs to no object, and so outlives popups and scenes.
RoutineHandle StartRoutine(base::Routine routine);

}  // namespace engine
