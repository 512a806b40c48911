#include "framework/async/async.h"

#include "base/errors.h"
#include "framework/logging.h"

namespace framework {
namespace {

template <class Core>
Core& Present(const std::shared_ptr<Core>& core) {
  if (!core) throw base::NullReferenceError("There is no operation.");
  return *core;
}

}  // namespace

struct IAsync<>::Core {
  AsyncState state = AsyncState::InProgress;
  std::any context;
  std::shared_ptr<const void> result;
  base::Handlers<const IAsync&> stateChanged;
};

IAsync<> IAsync<>::Begin() {
  IAsync operation;
  operation.core = std::make_shared<Core>();
  return operation;
}

AsyncState IAsync<>::State() const {
  return Present(core).state;
}

const std::any& IAsync<>::Context() const {
  return Present(core).context;
}

std::exception_ptr IAsync<>::Error() const {
  const auto* error = std::any_cast<std::exception_ptr>(&Context());
  return error ? *error : nullptr;
}

const void* IAsync<>::UntypedResult() const {
  if (!IsSuccess()) throw base::InvalidOperationError("Result is not ready.");
  return core->result.get();
}

void IAsync<>::AddListener(const Listener& listener) const {
  if (!listener) return;
  if (IsDone()) {
    listener(IAsync(*this));
  } else {
    core->stateChanged.Add(listener);
  }
}

void IAsync<>::RemoveListener(const Listener& listener) const {
  Present(core).stateChanged.RemoveLast(listener);
}

void IAsync<>::SetState(AsyncState state, std::any context, std::shared_ptr<const void> result) const {
  if (IsDone()) throw base::InvalidOperationError("Cannot finish already finished task");
  core->context = std::move(context);
  core->result = std::move(result);
  core->state = state;
  // A listener may drop this handle, and listeners often hold the operation: let go of them, or it never goes.
  const IAsync self = *this;
  std::exchange(self.core->stateChanged, {})(self);
}

void IAsync<>::CopyEndOf(const IAsync& finished) const {
  if (!finished.IsDone()) throw base::InvalidOperationError("Passed task is not finished");
  SetState(finished.State(), finished.Context(), finished.core->result);
}

IAsync<> IAsync<>::OnSuccess(std::function<void()> action) const {
  const IAsync self = *this;
  AddListener([action = std::move(action)](const IAsync& ended) {
    if (ended.IsSuccess()) action();
  });
  return self;
}

IAsync<> IAsync<>::OnFailure(std::function<void(const IAsync&)> action) const {
  const IAsync self = *this;
  AddListener([action = std::move(action)](const IAsync& ended) {
    if (ended.IsFailure()) action(ended);
  });
  return self;
}

IAsync<> IAsync<>::Finally(std::function<void(const IAsync&)> action) const {
  const IAsync self = *this;
  AddListener([action = std::move(action)](const IAsync& ended) {
    try {
      action(ended);
    } catch (...) {
      Log::Error(std::current_exception());
    }
  });
  return self;
}

IAsync<> IAsync<>::IgnoreFailure() const {
  return FallbackTo([] {});
}

IAsync<> IAsync<>::Chain(AsyncState after, Continuation continuation) const {
  const IAsync resulting = Begin();
  AddListener([after, resulting, continuation = std::move(continuation)](const IAsync& source) {
    if (source.State() != after) return resulting.CopyEndOf(source);
    try {
      continuation(source, resulting);
    } catch (...) {
      resulting.SetState(AsyncState::Failed, std::current_exception(), nullptr);
      throw;
    }
  });
  return resulting;
}

IAsync<> IAsync<>::ChainAction(AsyncState after, std::function<void()> action) const {
  return Chain(after, [action = std::move(action)](const IAsync&, const IAsync& resulting) {
    action();
    resulting.SetState(AsyncState::Succeeded, {}, nullptr);
  });
}

IAsync<> IAsync<>::ChainOperation(AsyncState after, std::function<IAsync()> factory) const {
  return Chain(after, [factory = std::move(factory)](const IAsync&, const IAsync& resulting) {
    factory().AddListener([resulting](const IAsync& next) { resulting.CopyEndOf(next); });
  });
}

base::Task<> IAsync<>::ToVellutask(const base::CancelToken& token) const {
  const base::TaskSource<> source;
  AddListener([source](const IAsync& ended) {
    if (ended.IsSuccess()) {
      source.TrySetResult();
    } else {
      source.TrySetError(std::make_exception_ptr(base::Error("Async operation failed!", ended.Error())));
    }
  });
  return source.GetTask().WithCancellation(token);
}

base::Routine IAsync<>::Wait() const {
  return base::Until([self = *this] { return self.IsDone(); });
}

IAsync<> ToAsync(base::Task<> task) {
  const Async<> operation;
  task.Then([operation, task] {
    if (const std::exception_ptr error = task.Error()) {
      operation.Fail(error);
    } else {
      operation.Finish();
    }
  });
  return operation;
}

}  // namespace framework
