#pragma once
// Steps with a life of their own, which routines yield and combine:
//
//   co_yield WaitForAny(WaitForUserTapCoroutine(), Timeout::AfterSeconds(3));
//
// To look at a step afterwards, make it with std::make_shared and yield that.

#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

#include "base/routine.h"
#include "base/signal.h"

namespace engine_support {

enum class CoroutineState { New, Started, Done };

// Starts at its first step and ends, once, through Stop.
class Coroutine : public base::IRoutine, public std::enable_shared_from_this<Coroutine> {
 public:
  base::Signal<> Done;

  bool IsDone() const { return state == CoroutineState::Done; }
  void Stop();
  void Reset();

  bool MoveNext() final;
  const base::Yield& Current() const final { return current; }
  void Dispose() final { Stop(); }

 protected:
  virtual void OnStart() {}
  virtual void Update() {}
  // Only for one that has started.
  virtual void OnStop() {}
  // Last of all, started or not.
  virtual void OnDestroy() {}
  virtual void OnReset();

  base::Yield current;

 private:
  CoroutineState state = CoroutineState::New;
};

// Its end stops the children that are still running.
class CompositeCoroutine : public Coroutine {
 public:
  template <std::convertible_to<base::Routine>... Children>
  explicit CompositeCoroutine(Children&&... children) {
    (Add(std::forward<Children>(children)), ...);
  }
  explicit CompositeCoroutine(const std::vector<base::Routine>& children);

  // A plain routine gets a runner of its own.
  void Add(base::Routine child);
  int32_t Count() const { return static_cast<int32_t>(coroutines.size()); }
  Coroutine& operator[](int32_t index) const { return *coroutines.at(index); }

 protected:
  void AdvanceAll();
  void OnDestroy() override;

  std::vector<std::shared_ptr<Coroutine>> coroutines;
};

// Ends when all children have.
class Parallel : public CompositeCoroutine {
 public:
  using CompositeCoroutine::CompositeCoroutine;

 private:
  void Update() override;
};
using WaitForAll = Parallel;

// Ends when one child has.
class WaitForAny : public CompositeCoroutine {
 public:
  using CompositeCoroutine::CompositeCoroutine;

  // Of those that ended in the same step, the one added first.
  const std::shared_ptr<Coroutine>& FinishedCoroutine() const { return finishedCoroutine; }

 private:
  void Update() override;

  std::shared_ptr<Coroutine> finishedCoroutine;
};

// Advances one child in each step.
class Sequence : public CompositeCoroutine {
 public:
  using CompositeCoroutine::CompositeCoroutine;

 private:
  void Update() override;

  int32_t currentIndex = 0;
};

inline WaitForAny Or(base::Routine first, base::Routine second) {
  return WaitForAny(first, second);
}

// Calls the action in the step after the coroutine's end, and ends one step later.
Sequence OnDone(base::Routine coroutine, std::function<void()> action);

}  // namespace engine_support
