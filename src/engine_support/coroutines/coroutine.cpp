/*
 * Drives steps through New, Started and Done: MoveNext starts a step and updates it, and Stop
 * brings it to its end. Composites advance their children through the same MoveNext and stop them
 * through Dispose when they end themselves. A plain routine joins in behind a wrapper that ticks a
 * runner of its own.
 */
#include "engine_support/coroutines/coroutine.h"

#include <algorithm>

#include "base/errors.h"
#include "engine_support/coroutines/coroutine_runner.h"

namespace engine_support {
namespace {

class WrappedEnumeratorCoroutine final : public Coroutine {
 public:
  explicit WrappedEnumeratorCoroutine(base::Routine routine) : runner(std::move(routine)) {}

 private:
  void Update() override {
    runner.Tick();
    current = runner.LastYield();
    if (runner.IsDone()) Stop();
  }

  CoroutineRunner runner;
};

base::Routine ActionStep(std::function<void()> action) {
  if (action) action();
  co_yield base::nextFrame;
}

}  // namespace

bool Coroutine::MoveNext() {
  if (state == CoroutineState::New) {
    state = CoroutineState::Started;
    OnStart();
  }
  // OnStart may already have stopped the step.
  if (!IsDone()) Update();
  return !IsDone();
}

void Coroutine::Stop() {
  if (IsDone()) return;
  // Whoever hears of the end may drop the coroutine.
  const auto alive = weak_from_this().lock();
  // The state changes before the hooks run, so a Stop called from one of them returns at once. A
  // step that never started skips OnStop but still emits Done and gets OnDestroy.
  if (std::exchange(state, CoroutineState::Done) == CoroutineState::Started) OnStop();
  Done.Emit();
  OnDestroy();
}

void Coroutine::Reset() {
  if (state == CoroutineState::New) return;
  OnReset();
  state = CoroutineState::New;
}

void Coroutine::OnReset() {
  throw base::NotImplementedError(base::NameOf(typeid(*this)) + " cannot be reset.");
}

CompositeCoroutine::CompositeCoroutine(const std::vector<base::Routine>& children) {
  for (const base::Routine& child : children) Add(child);
}

void CompositeCoroutine::Add(base::Routine child) {
  auto coroutine = std::dynamic_pointer_cast<Coroutine>(child.Steps());
  coroutines.push_back(coroutine ? coroutine : std::make_shared<WrappedEnumeratorCoroutine>(std::move(child)));
}

void CompositeCoroutine::AdvanceAll() {
  for (int32_t index = 0; index < Count(); ++index) coroutines[index]->MoveNext();
}

void CompositeCoroutine::OnDestroy() {
  for (int32_t index = 0; index < Count(); ++index) coroutines[index]->Dispose();
}

void Parallel::Update() {
  AdvanceAll();
  // With no children all_of holds, so an empty Parallel ends in its first step.
  if (std::ranges::all_of(coroutines, &Coroutine::IsDone)) Stop();
}

void WaitForAny::Update() {
  // Every child gets its step before the winner is picked, so several may end together.
  AdvanceAll();
  const auto finished = std::ranges::find_if(coroutines, &Coroutine::IsDone);
  if (finished == coroutines.end()) return;
  finishedCoroutine = *finished;
  Stop();
}

void Sequence::Update() {
  if (currentIndex < Count()) {
    Coroutine& child = *coroutines[currentIndex];
    if (child.MoveNext()) current = child.Current();
    if (child.IsDone()) ++currentIndex;
  }
  if (currentIndex >= Count()) Stop();
}

Sequence OnDone(base::Routine coroutine, std::function<void()> action) {
  return Sequence(coroutine, ActionStep(std::move(action)));
}

}  // namespace engine_support
