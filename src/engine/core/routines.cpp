/*
 * Runs coroutines in steps spread over frames. Scheduler::Start lists a routine and runs it to its
 * first wait; StepRoutines, called twice a frame, then resumes those whose wait is over. What a
 * routine yields sets its next wait: a Wait, another routine's handle, a task, or else a default
 * wait. Handles and the list share each RunningRoutine, so a handle can still be asked after the
 * list has dropped it.
 */
#include "engine/core/routines.h"

#include <algorithm>
#include <vector>

#include "base/task.h"
#include "engine/core/component.h"
#include "engine/core/loop.h"
#include "engine/core/scheduler.h"
#include "engine/core/time.h"

namespace engine {

struct RunningRoutine {
  RunningRoutine(base::Routine routine, const Component* startedOn) : stack(std::move(routine)), host(startedOn) {}

  void Stop() {
    running = false;
    // A routine may stop itself while it runs. Clearing the stack then would destroy the coroutine
    // being executed, so Resume calls Stop again once the step is over.
    if (!stepping) {
      wait = {};
      awaited = {};
      stack.Clear();
    }
  }

  // With `force` it does not ask whether the wait is over.
  void Resume(bool atEndOfFrame, bool force = false) {
    stepping = true;
    try {
      // A failure passes on to the routine that waits for the failed one, without being logged a
      // second time.
      if (awaited.routine && awaited.routine->failed) {
        running = false;
        failed = true;
      } else if (force || (wait.IsOver(atEndOfFrame) && !awaited.IsRunning())) {
        RunToNextWait();
      }
    } catch (...) {
      Console::WriteException(std::current_exception());
      failed = true;
    }
    stepping = false;
    if (!running || failed || stack.IsDone()) Stop();
  }

  void RunToNextWait() {
    using Outcome = base::RoutineStack::Outcome;
    awaited = {};
    bool entered = false;
    while (running && !stack.IsDone()) {
      const Outcome outcome = stack.Advance();
      if (outcome == Outcome::Yielded) return BeginWait(stack.Current());
      // A nested routine that ends at once still costs a frame, or a loop around it would spin.
      if (outcome == Outcome::Left && entered) return BeginWait({});
      entered = outcome == Outcome::Entered;
    }
  }

  void BeginWait(const base::Yield& yielded) {
    Wait next;
    if (const auto* given = yielded.As<Wait>()) {
      // A condition that already holds leaves the default wait in place.
      if (given->kind != Wait::Condition || !given->condition()) next = *given;
    } else if (const auto* other = yielded.As<RoutineHandle>()) {
      awaited = *other;
    } else if (const auto* task = yielded.As<base::Task<>>()) {
      // The closure keeps its own copy of the task, to be asked in later frames when the yielded
      // value may be gone.
      next = Wait::Until([task = *task] { return task.IsDone(); });
    }
    wait = PendingWait(std::move(next));
  }

  base::RoutineStack stack;
  const Component* host;
  PendingWait wait;
  RoutineHandle awaited;
  bool running = true;
  bool stepping = false;
  bool failed = false;
};

namespace {

// A sum of frame times may fall short of a round number by this much.
constexpr double rounding = 1e-5;

// In the order of starting. Never freed: what still waits when the process ends is left alone.
auto& started = *new std::vector<std::shared_ptr<RunningRoutine>>;

}  // namespace

PendingWait::PendingWait(Wait begun) : wait(std::move(begun)), frame(Time::Frame()) {
  // With the rounding taken off, a wait of 1 s is over from 0.99999 s, so frame times that add up
  // to just under 1 don't cost another frame.
  due = (wait.kind == Wait::RealTime ? Time::ExactRealNow() : Time::ExactNow()) + wait.seconds - rounding;
}

bool PendingWait::IsOver(bool atEndOfFrame) const {
  // The end-of-frame pass ends FrameEnd waits and nothing else, and the ordinary pass never ends
  // them.
  if (wait.kind == Wait::FrameEnd || atEndOfFrame) return wait.kind == Wait::FrameEnd && atEndOfFrame;
  // Other waits can't end in the frame they began in, even with zero seconds or a true condition.
  if (frame == Time::Frame()) return false;
  if (wait.kind == Wait::Condition) return wait.condition();
  return (wait.kind == Wait::RealTime ? Time::ExactRealNow() : Time::ExactNow()) >= due;
}

bool RoutineHandle::IsRunning() const {
  return routine && routine->running;
}

void RoutineHandle::Stop() const {
  // The copy keeps the routine alive through the call, since clearing its stack may destroy the
  // very handle that Stop was called on.
  if (const auto alive = routine) alive->Stop();
}

RoutineHandle StartRoutine(base::Routine routine) {
  return Scheduler::Start(std::move(routine), nullptr);
}

base::Routine UntilEnded(RoutineHandle routine) {
  return UntilEnded(std::vector{std::move(routine)});
}

base::Routine UntilEnded(std::vector<RoutineHandle> routines) {
  while (std::ranges::any_of(routines, &RoutineHandle::IsRunning)) {
    co_yield base::nextFrame;
  }
}

RoutineHandle Scheduler::Start(base::Routine routine, const Component* host) {
  RoutineHandle handle;
  handle.routine = started.emplace_back(std::make_shared<RunningRoutine>(std::move(routine), host));
  // Forced, so the first part runs inside this call; a routine that yields nothing has ended
  // before the caller gets its handle.
  handle.routine->Resume(false, true);
  return handle;
}

void Scheduler::StopAllOf(const Component& host) {
  for (size_t i = 0, count = started.size(); i < count; ++i) {
    // The entry stays in the list until the next StepRoutines, so stopping during a step doesn't
    // shift the indices in use there.
    if (started[i]->host == &host) started[i]->Stop();
  }
}

void Scheduler::StepRoutines(bool atEndOfFrame) {
  // Goes by index up to the old count: a resumed routine may start others, which can move the
  // vector's storage and have already had their first run.
  for (size_t i = 0, count = started.size(); i < count; ++i) {
    if (RunningRoutine& routine = *started[i]; routine.running) routine.Resume(atEndOfFrame);
  }
  std::erase_if(started, [](const auto& routine) { return !routine->running; });
}

void Scheduler::DropRoutines() {
  // The size is read anew each time, so routines started while others are being stopped are
  // stopped too.
  for (size_t i = 0; i < started.size(); ++i) started[i]->Stop();
  started.clear();
}

}  // namespace engine
