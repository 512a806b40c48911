/*
 * Runs coroutines a step at a time and lets them wait for one another. Copies of a Routine share
 * one CoroutineFrame, which resumes the coroutine and keeps what it yielded. RoutineStack steps
 * the innermost routine, pushes a routine that it yields and pops one that has ended. An error
 * leaves a frame through MoveNext and enters the next one outward through MoveNextWith, which has
 * it thrown at the co_yield that was waiting.
 */
#include "base/routine.h"

#include <utility>

#include "base/errors.h"

namespace base {
namespace {

const Yield& Nothing() {
  static const Yield nothing;
  return nothing;
}

class CoroutineFrame final : public IRoutine {
 public:
  using Handle = std::coroutine_handle<Routine::promise_type>;

  explicit CoroutineFrame(Handle handle) : handle(handle) {}
  ~CoroutineFrame() override { Destroy(); }

  bool MoveNext() override {
    if (!handle) return false;
    if (running) throw InvalidOperationError("A routine cannot be advanced from inside its own step.");
    running = true;
    handle.promise().current = {};
    // An exception doesn't leave this call: the promise stores it, so `running` is reset in either
    // case.
    handle.resume();
    running = false;
    if (!handle.done() && !disposed) return true;

    // Copied out first, since destroying the frame frees the promise that holds it.
    const std::exception_ptr error = handle.promise().error;
    Destroy();
    if (error) std::rethrow_exception(error);
    return false;
  }

  bool MoveNextWith(std::exception_ptr error) override {
    if (!handle) std::rethrow_exception(error);
    // Waits in the promise until Pause::await_resume throws it inside the coroutine.
    handle.promise().error = std::move(error);
    return MoveNext();
  }

  const Yield& Current() const override { return handle ? handle.promise().current : Nothing(); }

  void Dispose() override {
    // A frame can't be destroyed while it runs, so a call from inside the step leaves that to
    // MoveNext.
    disposed = true;
    if (!running) Destroy();
  }

 private:
  void Destroy() {
    // The handle is emptied before the frame goes, so a destructor in it that comes back here
    // finds nothing left to destroy.
    if (handle) std::exchange(handle, nullptr).destroy();
  }

  Handle handle;
  bool running = false;
  bool disposed = false;
};

}  // namespace

const Yield& IRoutine::Current() const {
  return Nothing();
}

bool IRoutine::MoveNextWith(std::exception_ptr error) {
  std::rethrow_exception(error);
}

bool Routine::MoveNext() const {
  // The step may drop this very handle.
  const auto alive = steps;
  return alive && alive->MoveNext();
}

const Yield& Routine::Current() const {
  return steps ? steps->Current() : Nothing();
}

void Routine::Dispose() const {
  if (const auto alive = steps) alive->Dispose();
}

Routine Routine::promise_type::get_return_object() {
  return std::make_shared<CoroutineFrame>(CoroutineFrame::Handle::from_promise(*this));
}

Routine::promise_type::Pause Routine::promise_type::yield_value(Yield yielded) {
  current = std::move(yielded);
  return {{}, *this};
}

void Routine::promise_type::Pause::await_resume() const {
  // Cleared as it is thrown; otherwise an error that the coroutine caught would be thrown again by
  // MoveNext at its end.
  if (promise.error) std::rethrow_exception(std::exchange(promise.error, nullptr));
}

RoutineStack::RoutineStack(Routine routine) {
  if (routine) routines.push_back(std::move(routine));
}

RoutineStack::Outcome RoutineStack::Advance() {
  std::exception_ptr nestedError;
  while (!IsDone()) {
    try {
      return Step(nestedError);
    } catch (...) {
      nestedError = std::current_exception();
    }
    // A routine that threw is finished. The next turn hands its error to the one below, unless the
    // step had emptied the stack.
    if (!IsDone()) Pop();
  }
  if (nestedError) std::rethrow_exception(nestedError);
  return Outcome::Left;
}

RoutineStack::Outcome RoutineStack::Step(const std::exception_ptr& nestedError) {
  // A copy of its own, because the step may clear the stack and drop the routine.
  const std::shared_ptr<IRoutine> top = Top().Steps();
  const bool yielded = nestedError ? top->MoveNextWith(nestedError) : top->MoveNext();
  if (IsDone()) return Outcome::Left;
  if (!yielded) {
    Pop();
    return Outcome::Left;
  }
  if (const Routine& nested = top->Current().Nested()) {
    routines.push_back(nested);
    return Outcome::Entered;
  }
  current = top->Current();
  return Outcome::Yielded;
}

void RoutineStack::Clear() {
  while (!IsDone()) Pop();
}

void RoutineStack::Pop() {
  // Taken off before it is disposed, so destructors that look at the stack don't meet it again.
  const Routine top = std::move(routines.back());
  routines.pop_back();
  try {
    top.Dispose();
  } catch (...) {
    ReportError(std::current_exception());
  }
}

Routine Until(std::function<bool()> condition) {
  while (!condition()) co_yield nextFrame;
}

}  // namespace base
