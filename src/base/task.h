#pragma once

#include <type_traits>
#include <vector>

#include "base/errors.h"
#include "base/routine.h"
#include "base/task_state.h"

namespace base {

// Work that ends later, on the main thread. A coroutine that returns one runs at once, up to its first real wait.
// Many may await one task; they go on inside the call that ends it, in the order of awaiting. The work goes on when
// the Task is dropped, and an error that nobody looks at is reported. A coroutine that awaits what can no longer end
// is destroyed where it stands.
template <class T = void>
class Task {
 public:
  struct promise_type : TaskReturn<T> {
    Task get_return_object() { return Task(this->producer->state); }
  };

  // A default Task<> has succeeded.
  Task() = default;
  explicit Task(std::shared_ptr<TaskState> state) : state(std::move(state)) {}
  // Any task is also a task without a result.
  template <class Other>
    requires std::is_void_v<T>
  Task(const Task<Other>& other) : state(other.state) {}

  TaskStatus Status() const { return state ? state->Status() : TaskStatus::Succeeded; }
  bool IsDone() const { return Status() != TaskStatus::Pending; }
  // None unless it failed or was cancelled.
  std::exception_ptr Error() const { return state ? state->TakeError() : nullptr; }
  // Of a task that is done; throws its error.
  T Result() const {
    [[maybe_unused]] const void* result = state ? state->Result() : nullptr;
    if constexpr (!std::is_void_v<T>) {
      if (!result) throw InvalidOperationError("The task was never started.");
      return *static_cast<const T*>(result);
    }
  }

  // Calls back at the end, whichever it is; at once if that is past.
  void Then(std::function<void()> continuation) const {
    if (state) {
      state->Then(std::move(continuation));
    } else {
      continuation();
    }
  }
  // Says that nobody will await this: a failure is reported when it happens.
  void Forget() const {
    if (state) state->Then([forgotten = state.get()] { forgotten->ReportFailure(); });
  }
  // The token ends the wait, not the work.
  Task WithCancellation(const CancelToken& token) const { return state ? Task(state->WithCancellation(token)) : *this; }

  bool await_ready() const { return IsDone(); }
  void await_suspend(std::coroutine_handle<> waiting) const { state->ResumeAtEnd(waiting); }
  T await_resume() const { return Result(); }

 private:
  template <class>
  friend class Task;

  std::shared_ptr<TaskState> state;
};

// Ends a task by hand, once: later attempts answer false. Copies share the task.
template <class T = void>
class TaskSource {
 public:
  Task<T> GetTask() const { return Task<T>(producer->state); }
  bool IsDone() const { return producer->state->Status() != TaskStatus::Pending; }

  bool TrySetResult() const
    requires std::is_void_v<T>
  {
    return producer->state->Succeed(nullptr);
  }
  template <class Value = T>
  bool TrySetResult(Value&& value) const {
    return producer->state->Succeed(std::make_shared<T>(std::forward<Value>(value)));
  }
  bool TrySetError(std::exception_ptr error) const { return producer->state->Fail(std::move(error)); }
  bool TrySetCancelled() const { return TrySetError(std::make_exception_ptr(CancelledError())); }

 private:
  std::shared_ptr<TaskProducer> producer = std::make_shared<TaskProducer>();
};

template <class T>
Task<T> FromResult(T value) {
  co_return std::move(value);
}

// Succeeds when all have; ends with the first error or cancellation.
Task<> WhenAll(std::vector<Task<>> tasks);
// Ends as the first one to end does, with its index.
Task<size_t> WhenAny(std::vector<Task<>> tasks);
// Awaits the task and answers whether it was cancelled, where awaiting it directly would throw.
Task<bool> WasCancelled(Task<> task);
// Lets a routine wait for a task: co_yield ToRoutine(task). The task's error is thrown there.
Routine ToRoutine(Task<> task);

}  // namespace base
