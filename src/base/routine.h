#pragma once

#include <any>
#include <concepts>
#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <vector>

#include "base/subscription.h"

namespace base {

class Yield;

// Work that is done a step at a time. Most is written as a coroutine that returns Routine; a class derives from this.
struct IRoutine : virtual IDisposable {
  // Runs up to the next yield; false when the work has ended.
  virtual bool MoveNext() = 0;
  // What the last step yielded.
  virtual const Yield& Current() const;
  // Like MoveNext, but with the error of a nested routine. By default the error travels on.
  virtual bool MoveNextWith(std::exception_ptr error);
  void Dispose() override {}
};

// A lazy coroutine: nothing runs before the first step, and dropping the last copy destroys it where it stands.
//
//   Routine Greet() {
//     co_yield nextFrame;
//     co_yield Wave();                     // runs to its end first; its error is thrown here
//     co_yield engine::Wait::Seconds(1);   // any other value is for whoever steps the routine
//   }
class [[nodiscard]] Routine {
 public:
  struct promise_type;

  // No routine; it ends at its first step.
  Routine() = default;
  template <std::derived_from<IRoutine> T>
  Routine(std::shared_ptr<T> steps) : steps(std::move(steps)) {}
  // Takes over a temporary: co_yield WaitForTicks(3).
  template <class T>
    requires std::is_base_of_v<IRoutine, T>
  Routine(T&& temporary) : steps(std::make_shared<T>(std::move(temporary))) {}

  bool MoveNext() const;
  const Yield& Current() const;
  // A step that is running goes on to its next yield first.
  void Dispose() const;

  const std::shared_ptr<IRoutine>& Steps() const { return steps; }
  explicit operator bool() const { return steps != nullptr; }

 private:
  std::shared_ptr<IRoutine> steps;
};

struct NextFrame {};
inline constexpr NextFrame nextFrame;

// What a routine hands to its stepper: nothing, a nested routine, or a value.
class Yield {
 public:
  Yield() = default;
  Yield(NextFrame) {}
  Yield(std::nullptr_t) {}
  template <class T>
    requires(!std::same_as<T, Yield>)
  Yield(T yielded) {
    if constexpr (std::convertible_to<T, Routine>) {
      nested = std::move(yielded);
    } else {
      value = std::move(yielded);
    }
  }

  const Routine& Nested() const { return nested; }
  const std::any& Value() const { return value; }
  // None if something else was yielded.
  template <class T>
  const T* As() const {
    return std::any_cast<T>(&value);
  }

 private:
  Routine nested;
  std::any value;
};

struct Routine::promise_type {
  struct Pause : std::suspend_always {
    promise_type& promise;
    void await_resume() const;
  };

  // Without a constructor the promise would be initialised from the coroutine's arguments.
  promise_type() = default;

  Routine get_return_object();
  std::suspend_always initial_suspend() noexcept { return {}; }
  std::suspend_always final_suspend() noexcept { return {}; }
  Pause yield_value(Yield yielded);
  void return_void() {}
  void unhandled_exception() { error = std::current_exception(); }
  // A routine waits by yielding.
  template <class T>
  void await_transform(T&&) = delete;

  Yield current;
  std::exception_ptr error;
};

// A routine with those that it waits for, innermost on top: the part that all steppers share.
class RoutineStack {
 public:
  enum class Outcome {
    Yielded,  // The top routine yielded something plain: see Current.
    Entered,  // It yielded a routine, which is now on top and has not run yet.
    Left      // It ended and is gone.
  };

  explicit RoutineStack(Routine routine);

  // Advances the top routine once. An error travels outward, and leaves this call if no routine catches it.
  // The stack may be cleared from inside the step, but must outlive it.
  Outcome Advance();
  // Disposes every routine, innermost first; an error in doing so is reported.
  void Clear();

  bool IsDone() const { return routines.empty(); }
  size_t Depth() const { return routines.size(); }
  const Routine& Top() const { return routines.back(); }
  const Yield& Current() const { return current; }

 private:
  Outcome Step(const std::exception_ptr& nestedError);
  void Pop();

  std::vector<Routine> routines;
  Yield current;
};

// Asks at its first step and then once a step.
Routine Until(std::function<bool()> condition);

}  // namespace base
