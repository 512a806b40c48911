#pragma once

#include <functional>

#include "base/locked_queue.h"
#include "base/signal.h"
#include "base/task.h"

namespace framework {

// The frame loop and the application's life, for code that must not know the engine.
class IEngineProxy : public virtual base::Object {
 public:
  // With the frame's scaled seconds.
  base::Signal<float> LateUpdateTicked;
  base::Signal<> EnteredForeground;
  base::Signal<> EnteredBackground;

  // These two may be called on any thread. The action runs in the next frame's update.
  virtual bool IsMainThread() const = 0;
  virtual void Post(std::function<void()> action) = 0;
  // In scaled frame time.
  virtual base::Task<> Delay(float seconds, base::CancelToken token) = 0;
};

class IMainThreadInvoker : public virtual base::IDisposable {
 public:
  // From any thread.
  virtual void Enqueue(std::function<void()> action) = 0;
};

// Runs what was queued in the next late update. An action that fails is logged, and the others follow.
class MainThreadInvoker final : public IMainThreadInvoker {
 public:
  explicit MainThreadInvoker(IEngineProxy& engineProxy);

  void Enqueue(std::function<void()> action) override;
  void Dispose() override { lateUpdate.Dispose(); }

 private:
  void Drain();

  base::LockedQueue<std::function<void()>> queue;
  base::Subscription lateUpdate;
};

}  // namespace framework
