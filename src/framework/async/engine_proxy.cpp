#include "framework/async/engine_proxy.h"

#include "framework/logging.h"

namespace framework {

MainThreadInvoker::MainThreadInvoker(IEngineProxy& engineProxy)
    : lateUpdate(engineProxy.LateUpdateTicked.Subscribe(base::Bind<&MainThreadInvoker::Drain>(this))) {}

void MainThreadInvoker::Enqueue(std::function<void()> action) {
  const std::lock_guard guard(lock);
  if (action) queue.push_back(std::move(action));
}

void MainThreadInvoker::Drain() {
  while (const std::function<void()> action = TakeNext()) {
    try {
      action();
    } catch (...) {
      Log::Error(std::current_exception());
    }
  }
}

std::function<void()> MainThreadInvoker::TakeNext() {
  const std::lock_guard guard(lock);
  if (queue.empty()) return nullptr;
  std::function<void()> next = std::move(queue.front());
  queue.pop_front();
  return next;
}

}  // namespace framework
