/*
 * Keeps the outcome of a task and resumes whoever waits for it. Succeed and Fail pass through End,
 * which runs the continuations stored by Then; a TaskProducer that goes away calls Abandon, which
 * drops them and so destroys the coroutines they own. Status leaves Pending only once, and later
 * attempts answer false.
 */
#include "base/task_state.h"

#include <utility>

#include "base/errors.h"

namespace base {
namespace {

// Owns a suspended coroutine until it is resumed.
class Suspended {
 public:
  explicit Suspended(std::coroutine_handle<> frame) : frame(frame) {}
  Suspended(const Suspended&) = delete;
  ~Suspended() {
    if (frame) frame.destroy();
  }

  // Gives up the handle first: the coroutine may free its own frame while it runs, and the
  // destructor must not destroy it again.
  void Resume() { std::exchange(frame, nullptr).resume(); }

 private:
  std::coroutine_handle<> frame;
};

}  // namespace

TaskState::~TaskState() {
  ReportFailure();
}

std::exception_ptr TaskState::TakeError() {
  errorSeen = true;
  return error;
}

const void* TaskState::Result() {
  if (status == TaskStatus::Pending) throw InvalidOperationError("The task has not ended yet.");
  if (error) std::rethrow_exception(TakeError());
  return result.get();
}

bool TaskState::Succeed(std::shared_ptr<void> value) {
  if (status != TaskStatus::Pending) return false;
  result = std::move(value);
  End(TaskStatus::Succeeded);
  return true;
}

bool TaskState::Fail(std::exception_ptr failure) {
  if (status != TaskStatus::Pending) return false;
  error = std::move(failure);
  End(Is<CancelledError>(error) ? TaskStatus::Cancelled : TaskStatus::Failed);
  return true;
}

void TaskState::End(TaskStatus end) {
  // A continuation may drop the last other reference to this state. Status is set before the loop,
  // so a Then from inside it is called at once and not added to the list.
  const auto alive = shared_from_this();
  status = end;
  for (const auto& continuation : std::exchange(continuations, {})) {
    try {
      continuation();
    } catch (...) {
      ReportError(std::current_exception());
    }
  }
}

void TaskState::Abandon() {
  abandoned = true;
  // Emptied through a local, since destroying a waiting frame can run code that comes back to this
  // state.
  const auto dropped = std::exchange(continuations, {});
}

void TaskState::Then(std::function<void()> continuation) {
  if (status != TaskStatus::Pending) {
    continuation();
  } else if (!abandoned) {
    continuations.push_back(std::move(continuation));
  }
}

void TaskState::ResumeAtEnd(std::coroutine_handle<> waiting) {
  const auto alive = shared_from_this();
  Then([suspended = std::make_shared<Suspended>(waiting)] { suspended->Resume(); });
}

void TaskState::ReportFailure() {
  if (status == TaskStatus::Failed && !errorSeen) ReportError(TakeError());
}

std::shared_ptr<TaskState> TaskState::WithCancellation(const CancelToken& token) {
  if (!token.CanBeCancelled()) return shared_from_this();
  const auto wait = std::make_shared<TaskProducer>();
  // The token's callback and the work's continuation both hold the wait, since either may end it.
  const auto cancelling = std::make_shared<Subscription>(
      token.OnCancel([wait] { wait->state->Fail(std::make_exception_ptr(CancelledError())); }));
  // Plain this is enough, as the state itself stores or runs the continuation.
  Then([this, wait, cancelling] {
    cancelling->Dispose();
    if (wait->state->Status() != TaskStatus::Pending) return;
    if (error) {
      wait->state->Fail(TakeError());
    } else {
      wait->state->Succeed(result);
    }
  });
  return wait->state;
}

TaskProducer::TaskProducer() : state(std::make_shared<TaskState>()) {}

TaskProducer::~TaskProducer() {
  state->Abandon();
}

void TaskPromise::Finish::await_suspend(std::coroutine_handle<> frame) noexcept {
  // The promise lies in the frame, so what is needed later is moved out before the frame is
  // destroyed.
  const auto producer = std::move(promise.producer);
  auto result = std::move(promise.result);
  auto error = std::move(promise.error);
  frame.destroy();
  if (error) {
    producer->state->Fail(std::move(error));
  } else {
    producer->state->Succeed(std::move(result));
  }
}

}  // namespace base
