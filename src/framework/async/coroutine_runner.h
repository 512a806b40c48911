#pragma once

#include <functional>

#include "base/routine.h"
#include "framework/async/async.h"

namespace framework {

// Stops a running routine when it is told to, but not when it is dropped. Stopping one that has ended is harmless.
class CoroutineHandle {
 public:
  CoroutineHandle() = default;
  explicit CoroutineHandle(std::function<void()> stop) : stop(std::move(stop)) {}

  void Stop() const {
    if (const auto stopping = stop) stopping();
  }
  void Dispose() const { Stop(); }
  // For a holder whose end shall be the routine's.
  operator base::Subscription() const { return base::Subscription(stop); }

 private:
  std::function<void()> stop;
};

// Succeeds when its routine has run to the end, and fails when it is stopped first.
class AsyncCoroutineHandle : public IAsync<> {
 public:
  AsyncCoroutineHandle(CoroutineHandle handle, Async<> async) : IAsync(async), handle(std::move(handle)) {}

  void Stop() const;
  void Dispose() const { Stop(); }

 private:
  CoroutineHandle handle;
};

// Runs routines that belong to no scene object: the first step inside the call, then one step a frame.
class ICoroutineRunner : public virtual base::Object {
 public:
  virtual CoroutineHandle StartCoroutine(base::Routine routine) = 0;
  AsyncCoroutineHandle StartCoroutineAsync(base::Routine routine);
};

}  // namespace framework
