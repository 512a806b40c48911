#include "framework/async/engine_proxy.h"

#include "framework/logging.h"

namespace framework {

MainThreadInvoker::MainThreadInvoker(IEngineProxy& engineProxy)
    : lateUpdate(engineProxy.LateUpdateTicked.Subscribe(base::Bind<&MainThreadInvoker::Drain>(this))) {}

void MainThreadInvoker::Enqueue(std::function<void()> action) {
  if (action) queue.Push(std::move(action));
}

void MainThreadInvoker::Drain() {
  while (const auto action = queue.TryTake()) {
    try {
      (*action)();
    } catch (...) {
      Log::Error(std::current_exception());
    }
  }
}

}  // namespace framework
