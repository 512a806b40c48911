/*
 * Runs a stack of routines: a tick advances the top one, pushes a routine it yields, pops one that
 * has ended, and goes on until some other value is yielded or the stack is empty. The stack is
 * held apart from the runner, and its stepping flag decides whether a disposal frees the routines
 * at once or waits for the running step to return.
 */
#include "engine_support/coroutines/coroutine_runner.h"

#include <fmt/core.h>

#include <vector>

#include "base/errors.h"
#include "engine/core/routines.h"
#include "engine_support/coroutines/coroutine.h"
#include "framework/logging.h"

namespace engine_support {
namespace {

constexpr int mostPushesInATick = 100;

const std::string& NameOf(const base::Routine& routine) {
  const base::IRoutine& steps = *routine.Steps();
  return base::NameOf(typeid(steps));
}

}  // namespace

// Apart from the runner, so that a tick can outlive it.
struct CoroutineRunner::Stack {
  void Tick() {
    int pushes = 0;
    while (!enumerators.empty()) {
      const base::Routine top = enumerators.back();
      if (!Advance(top)) continue;
      const base::Yield& yielded = top.Current();
      if (!yielded.Nested()) return Keep(yielded, top);
      enumerators.push_back(yielded.Nested());
      // Counts all pushes of this tick, even of routines that have since ended, so a loop over
      // routines that end at once is caught too. The 100th push passes and the 101st throws.
      if (++pushes > mostPushesInATick)
        throw base::Error("Busy-wait detected in coroutine: " + NameOf(yielded.Nested()));
    }
  }

  // Answers whether the routine yielded and is still on top; otherwise it is gone.
  bool Advance(const base::Routine& top) {
    bool yielded = false;
    stepping = true;
    const bool succeeded = Guarded([&] { yielded = top.MoveNext(); });
    stepping = false;
    // With stepping off again, this frees what a Dispose from inside the step could only stop.
    if (!succeeded || disposed) {
      Dispose();
    } else if (!yielded) {
      DiscardTop();
    }
    return yielded && !disposed;
  }

  void Keep(const base::Yield& yielded, const base::Routine& top) {
    // Thrown outside Guarded, so it reaches the caller of Tick and leaves the routines on the
    // stack.
    if (yielded.As<engine::Wait>()) {
      throw base::NotImplementedError(fmt::format("Yield instructions are now not supported. Type={}; Enumerator={}",
                                                  base::FullNameOf<engine::Wait>(), NameOf(top)));
    }
    lastYield = yielded;
  }

  void Dispose() {
    disposed = true;
    // The running step may be using the locals of every routine below it.
    if (stepping) return StopCoroutines();
    while (!enumerators.empty()) DiscardTop();
  }

  void StopCoroutines() {
    for (const base::Routine& routine : std::vector(enumerators.rbegin(), enumerators.rend())) {
      if (auto* coroutine = dynamic_cast<Coroutine*>(routine.Steps().get())) Guarded([&] { coroutine->Stop(); });
    }
  }

  void DiscardTop() {
    const base::Routine top = std::move(enumerators.back());
    // Popped before its disposal, so a Dispose called from there meets only the routines below.
    enumerators.pop_back();
    Guarded([&] { top.Dispose(); });
  }

  template <class Action>
  bool Guarded(Action action) {
    try {
      action();
      return true;
    } catch (...) {
      // The owner is null once the runner is destroyed, which can happen while a step still runs.
      owner ? owner->LogException(std::current_exception()) : base::ReportError(std::current_exception());
      return false;
    }
  }

  CoroutineRunner* owner = nullptr;
  std::vector<base::Routine> enumerators;
  base::Yield lastYield;
  bool stepping = false;
  bool disposed = false;
};

CoroutineRunner::CoroutineRunner(base::Routine routine) : stack(std::make_shared<Stack>()) {
  stack->owner = this;
  if (routine) stack->enumerators.push_back(std::move(routine));
}

CoroutineRunner::~CoroutineRunner() {
  CoroutineRunner::Dispose();
  stack->owner = nullptr;
}

void CoroutineRunner::Tick() {
  // The copy keeps the stack alive if a step destroys the runner; a tick from inside a step does
  // nothing.
  if (const auto alive = stack; !alive->stepping) alive->Tick();
}

bool CoroutineRunner::IsDone() const {
  return stack->disposed || stack->enumerators.empty();
}

const base::Yield& CoroutineRunner::LastYield() const {
  return stack->lastYield;
}

void CoroutineRunner::Dispose() {
  std::shared_ptr(stack)->Dispose();
}

void CoroutineRunner::LogException(const std::exception_ptr& error) {
  framework::ConsoleLog::Exception(error);
}

}  // namespace engine_support
