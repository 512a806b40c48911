#pragma once

#include "engine/core/routines.h"

namespace engine {

class Component;

// Steps the routines and the waits of `Frames`. Only the loop and `Component` call it.
class Scheduler {
 public:
  static RoutineHandle Start(base::Routine routine, const Component* host);
  static void StopAllOf(const Component& host);

  static void StepTasks();
  static void StepRoutines();
  static void EndFrame();
  static void Clear();

 private:
  static void EndFrameOfTasks();
  static void ClearTasks();
};

}  // namespace engine
