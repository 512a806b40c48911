#include "framework/async/coroutine_runner.h"

namespace framework {
namespace {

base::Routine ExtendedFlow(Async<> async, base::Routine routine) {
  co_yield routine;
  if (!async.IsDone()) async.Finish();
}

}  // namespace

void AsyncCoroutineHandle::Stop() const {
  const AsyncCoroutineHandle self = *this;
  self.handle.Stop();
  if (!self.IsDone()) self.SetState(AsyncState::Failed, {}, nullptr);
}

AsyncCoroutineHandle ICoroutineRunner::StartCoroutineAsync(base::Routine routine) {
  const Async<> async;
  return {StartCoroutine(ExtendedFlow(async, std::move(routine))), async};
}

}  // namespace framework
