#pragma once

#include <cstdint>

#include "engine/core/routines.h"

namespace engine {

class Component;

// A wait that has begun.
class PendingWait {
 public:
  PendingWait() = default;
  explicit PendingWait(Wait begun);

  bool IsOver(bool atEndOfFrame) const;

 private:
  Wait wait;
  int64_t frame = 0;
  double due = 0;
};

// Steps the routines and the waits of `Frames`. Only the loop and `Component` call it.
class Scheduler {
 public:
  static RoutineHandle Start(base::Routine routine, const Component* host);
  static void StopAllOf(const Component& host);

  static void StepTasks(bool atEndOfFrame);
  static void StepRoutines(bool atEndOfFrame);
  static void DropTasks();
  static void DropRoutines();
};

}  // namespace engine
