#include "stand_ins/sdk/task_queue.h"

#include <algorithm>
#include <utility>

#include "base/errors.h"

namespace stand_ins {

void TaskQueue::Post(std::function<void()> task, int framesToWait) {
  const std::lock_guard lock(mutex);
  entries.push_back({std::move(task), frame + 1 + framesToWait});
}

void TaskQueue::Process(std::chrono::microseconds timeLimit) {
  std::unique_lock lock(mutex);
  const int64_t processedFrame = ++frame;
  lock.unlock();

  const auto deadline = std::chrono::steady_clock::now() + timeLimit;
  while (const std::function<void()> task = TakeDue(processedFrame)) {
    try {
      task();
    } catch (...) {
      base::ReportError(std::current_exception());
    }
    if (timeLimit.count() > 0 && std::chrono::steady_clock::now() >= deadline) return;
  }
}

void TaskQueue::Clear() {
  std::unique_lock lock(mutex);
  const auto dropped = std::exchange(entries, {});
  lock.unlock();
}

std::function<void()> TaskQueue::TakeDue(int64_t processedFrame) {
  const std::lock_guard lock(mutex);
  const auto due = std::find_if(entries.begin(), entries.end(),
                                [&](const Entry& entry) { return entry.dueFrame <= processedFrame; });
  if (due == entries.end()) return nullptr;
  std::function<void()> task = std::move(due->task);
  entries.erase(due);
  return task;
}

}  // namespace stand_ins
