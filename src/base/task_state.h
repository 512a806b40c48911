#pragma once

#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <vector>

#include "base/cancellation.h"

namespace base {

enum class TaskStatus { Pending, Succeeded, Failed, Cancelled };

// What the copies of one Task share, whatever its result type. Only task.h needs this.
class TaskState : public std::enable_shared_from_this<TaskState> {
 public:
  // Reports a failure that nobody has looked at.
  ~TaskState();

  TaskStatus Status() const { return status; }
  std::exception_ptr TakeError();
  // Throws if the task is pending, failed or cancelled.
  const void* Result();

  bool Succeed(std::shared_ptr<void> value);
  // A CancelledError cancels.
  bool Fail(std::exception_ptr failure);
  // Nobody is left to end the task: whoever awaits it is destroyed where it stands.
  void Abandon();

  void Then(std::function<void()> continuation);
  void ResumeAtEnd(std::coroutine_handle<> waiting);
  void ReportFailure();
  std::shared_ptr<TaskState> WithCancellation(const CancelToken& token);

 private:
  void End(TaskStatus end);

  TaskStatus status = TaskStatus::Pending;
  bool errorSeen = false;
  bool abandoned = false;
  std::shared_ptr<void> result;
  std::exception_ptr error;
  std::vector<std::function<void()>> continuations;
};

// Held by those who can end a task; the task is abandoned when this goes.
struct TaskProducer {
  TaskProducer();
  TaskProducer(const TaskProducer&) = delete;
  ~TaskProducer();

  const std::shared_ptr<TaskState> state;
};

// The part of a task coroutine's promise that is the same for every result type.
struct TaskPromise {
  // Ends the task once the coroutine's frame is gone, so that who awaits it finds its locals released.
  struct Finish : std::suspend_always {
    TaskPromise& promise;
    void await_suspend(std::coroutine_handle<> frame) noexcept;
  };

  std::suspend_never initial_suspend() noexcept { return {}; }
  Finish final_suspend() noexcept { return {{}, *this}; }
  void unhandled_exception() { error = std::current_exception(); }

  std::unique_ptr<TaskProducer> producer = std::make_unique<TaskProducer>();
  std::shared_ptr<void> result;
  std::exception_ptr error;
};

template <class T>
struct TaskReturn : TaskPromise {
  void return_value(T value) { result = std::make_shared<T>(std::move(value)); }
};

template <>
struct TaskReturn<void> : TaskPromise {
  void return_void() {}
};

}  // namespace base
