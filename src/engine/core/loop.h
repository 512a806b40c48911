#pragma once

#include <functional>

#include "engine/platform/console.h"

namespace engine {

// One frame, in order.
enum class Phase {
  Input,
  UiEvents,
  FixedStep,
  Update,
  Tasks,
  Routines,
  Animation,
  LateUpdate,
  Destruction,
  Layout,
  Draw,
  EndOfFrame,
};

// There is one world in a process, and it belongs to the main thread.
struct Loop {
  // Runs one frame. The program and the tests call the same function.
  static void Step(float realSeconds);
  // From any thread; runs in the next `Phase::Tasks`.
  static void Post(std::function<void()> action);
  static bool IsMainThread();
  // Destroys every object, drops every wait and asset, and sets the clocks back.
  static void Reset();
};

// Gives a module its turn in every frame, after the core's own work in that phase; a lower order
// runs first. At namespace level: `const PhaseHook stepTweens(Phase::Animation, &StepTweens);`
struct PhaseHook {
  PhaseHook(Phase phase, void (*run)(), int order = 0);
};

// Puts static state back in `Loop::Reset`, after the objects are gone.
struct ResetHook {
  explicit ResetHook(void (*reset)());
};

// Calls game code: an error that leaves it is logged and the frame goes on.
template <class Action>
void Guarded(Action&& action, const Object* about = nullptr) {
  try {
    action();
  } catch (...) {
    Console::WriteException(std::current_exception(), about);
  }
}

}  // namespace engine
