#include "base/task.h"

namespace base {

// A task's continuation looks at its task through a copy, which goes with the continuation when the task ends or is
// abandoned.

Task<> WhenAll(std::vector<Task<>> tasks) {
  if (tasks.empty()) return {};
  const TaskSource<> all;
  const auto pending = std::make_shared<size_t>(tasks.size());
  for (const Task<>& task : tasks) {
    task.Then([all, pending, task] {
      if (all.IsDone()) return;
      if (const auto error = task.Error()) {
        all.TrySetError(error);
      } else if (--*pending == 0) {
        all.TrySetResult();
      }
    });
  }
  return all.GetTask();
}

Task<size_t> WhenAny(std::vector<Task<>> tasks) {
  const TaskSource<size_t> any;
  for (size_t index = 0; index < tasks.size(); ++index) {
    tasks[index].Then([any, index, task = tasks[index]] {
      if (any.IsDone()) return;
      if (const auto error = task.Error()) {
        any.TrySetError(error);
      } else {
        any.TrySetResult(index);
      }
    });
  }
  return any.GetTask();
}

Task<bool> WasCancelled(Task<> task) {
  try {
    co_await task;
  } catch (const CancelledError&) {
    co_return true;
  }
  co_return false;
}

Routine ToRoutine(Task<> task) {
  while (!task.IsDone()) co_yield nextFrame;
  task.Result();
}

}  // namespace base
