#pragma once

#include <memory>

#include "base/routine.h"

namespace engine_support {

// Steps a routine whenever its owner ticks it. Nested routines start, and hand back, within the same tick.
// The engine's timed waits are not understood here: yield the steps of waits.h.
class CoroutineRunner : public virtual base::IDisposable {
 public:
  explicit CoroutineRunner(base::Routine routine);
  CoroutineRunner(const CoroutineRunner&) = delete;
  ~CoroutineRunner() override;

  // An error in a step is logged and ends the runner. A busy wait or an engine's wait is thrown to the caller.
  void Tick();
  bool IsDone() const;
  // The last value that was not a routine.
  const base::Yield& LastYield() const;
  // Stops every coroutine, innermost first. A step may dispose or even destroy its own runner: it runs on to its next
  // yield, and only then are the routines freed.
  void Dispose() override;

 protected:
  virtual void LogException(const std::exception_ptr& error);

 private:
  struct Stack;
  std::shared_ptr<Stack> stack;
};

}  // namespace engine_support
