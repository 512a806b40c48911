/*
 * Lets tasks wait for frames, time or a condition. Each wait joins one shared list with a task
 * source; StepTasks polls the list, completes the sources whose wait is over and then drops them.
 * A cancelled token completes its source at once, and the entry goes in the next pass.
 */
#include "engine/core/frames.h"

#include <vector>

#include "engine/core/scheduler.h"

namespace engine {
namespace {

struct WaitingTask {
  PendingWait wait;
  base::TaskSource<> source;
  base::Subscription cancellation;
};

// Never freed: what still waits when the process ends is left alone.
auto& waiting = *new std::vector<std::unique_ptr<WaitingTask>>;

base::Task<> Begin(Wait wait, const base::CancelToken& token) {
  const base::TaskSource<> source;
  auto task = std::make_unique<WaitingTask>();
  task->wait = PendingWait(std::move(wait));
  task->source = source;
  // Kept in the entry, so the subscription goes when the wait is dropped.
  task->cancellation = token.OnCancel([source] { source.TrySetCancelled(); });
  waiting.push_back(std::move(task));
  return source.GetTask();
}

void Poll(WaitingTask& task, bool atEndOfFrame) {
  try {
    if (task.source.IsDone() || !task.wait.IsOver(atEndOfFrame)) return;
  } catch (...) {
    task.source.TrySetError(std::current_exception());
  }
  task.source.TrySetResult();
}

}  // namespace

base::Task<> Frames::Next(base::CancelToken token) {
  return Begin(Wait::Frame(), token);
}

base::Task<> Frames::End(base::CancelToken token) {
  return Begin(Wait::EndOfFrame(), token);
}

base::Task<> Frames::Delay(float seconds, base::CancelToken token) {
  return Begin(Wait::Seconds(seconds), token);
}

base::Task<> Frames::RealDelay(float seconds, base::CancelToken token) {
  return Begin(Wait::RealSeconds(seconds), token);
}

// Takes both by value, since the coroutine may outlive the caller's arguments.
base::Task<> Frames::Until(std::function<bool()> condition, base::CancelToken token) {
  token.ThrowIfCancelled();
  if (!condition()) co_await Begin(Wait::Until(std::move(condition)), token);
}

void Scheduler::StepTasks(bool atEndOfFrame) {
  // Completing a source may resume a task that begins another wait. The index survives the list's
  // growth, and the fixed count leaves new waits for the next pass.
  for (size_t i = 0, count = waiting.size(); i < count; ++i) Poll(*waiting[i], atEndOfFrame);
  // Dropping a wait runs destructors of the game's, which may begin another.
  std::vector<std::unique_ptr<WaitingTask>> ended;
  for (auto& task : waiting) {
    if (task->source.IsDone()) ended.push_back(std::move(task));
  }
  // `ended` is destroyed after this, when the list is whole again.
  std::erase(waiting, nullptr);
}

// Repeats because destructors may begin new waits; the list is emptied before the old entries are
// destroyed.
void Scheduler::DropTasks() {
  while (!waiting.empty()) std::exchange(waiting, {});
}

}  // namespace engine
