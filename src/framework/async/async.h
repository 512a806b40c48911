#pragma once
// The result of something that ends later. The producer keeps an Async and hands it out as an IAsync; both are
// handles, and copies share the operation. For the main thread.
//
//   LoadScene().Then([this] { return FadeIn(); }).OnFailure([](const IAsync<>& failed) { ... });
//   co_yield LoadScene();   // in a routine: waits for either end
//   co_await LoadScene();   // in a task: a failure is thrown

#include <any>
#include <exception>
#include <functional>
#include <memory>
#include <type_traits>

#include "base/enum.h"
#include "base/handlers.h"
#include "base/task.h"

namespace framework {

ENUM(AsyncState, InProgress = 0, Succeeded = 1, Failed = 2);

template <class T = void>
class IAsync;
template <class T = void>
class Async;

template <>
class IAsync<void> {
 public:
  using Listener = base::Handler<const IAsync&>;

  // No operation: it tests false, and every other use is an error.
  IAsync() = default;
  explicit operator bool() const { return core != nullptr; }
  bool operator==(const IAsync&) const = default;

  AsyncState State() const;
  bool IsSuccess() const { return State() == AsyncState::Succeeded; }
  bool IsFailure() const { return State() == AsyncState::Failed; }
  bool IsStillInProgress() const { return State() == AsyncState::InProgress; }
  bool IsDone() const { return !IsStillInProgress(); }
  // What came with the failure: an exception_ptr, anything else, or nothing.
  const std::any& Context() const;
  // The context if it is an error.
  std::exception_ptr Error() const;

  // Listeners are called at the end in the order of adding, or at once after it. One that fails skips the rest, and
  // its error reaches whoever ended the operation.
  void AddListener(const Listener& listener) const;
  // Takes the one added last.
  void RemoveListener(const Listener& listener) const;

  // These three answer the same operation. An error of Finally's action is only logged.
  IAsync OnSuccess(std::function<void()> action) const;
  IAsync OnFailure(std::function<void(const IAsync&)> action) const;
  IAsync Finally(std::function<void(const IAsync&)> action) const;

  // The rest answer a new operation. A step that throws fails it with that error, which then travels on.
  // After a success, runs a step that answers nothing or the next operation.
  template <class Step>
  IAsync Then(Step step) const {
    return ContinueAfter(AsyncState::Succeeded, std::move(step));
  }
  // The same after a failure.
  template <class Step>
  IAsync FallbackTo(Step step) const {
    return ContinueAfter(AsyncState::Failed, std::move(step));
  }
  template <class Factory>
  IAsync<std::decay_t<std::invoke_result_t<Factory&>>> ThenReturn(Factory factory) const {
    return Produce([factory = std::move(factory)](const IAsync&) mutable { return factory(); });
  }
  IAsync IgnoreFailure() const;

  // A failure becomes the error "Async operation failed!". The token ends the wait, not the operation.
  base::Task<> ToVellutask(const base::CancelToken& token = {}) const;
  base::Task<> operator co_await() const { return ToVellutask(); }
  // A routine that ends when the operation has, whichever way.
  base::Routine Wait() const;
  operator base::Routine() const { return Wait(); }

 protected:
  struct Core;
  using Continuation = std::function<void(const IAsync& source, const IAsync& resulting)>;

  static IAsync Begin();
  void SetState(AsyncState state, std::any context, std::shared_ptr<const void> result) const;
  void CopyEndOf(const IAsync& finished) const;
  const void* UntypedResult() const;
  // The continuation ends the resulting operation; after the other kind of end, that end is copied.
  IAsync Chain(AsyncState after, Continuation continuation) const;

  template <class Converter>
  auto Produce(Converter convert) const -> IAsync<std::decay_t<std::invoke_result_t<Converter&, const IAsync&>>> {
    using Result = std::decay_t<std::invoke_result_t<Converter&, const IAsync&>>;
    return IAsync<Result>(
        Chain(AsyncState::Succeeded, [convert](const IAsync& source, const IAsync& resulting) mutable {
          resulting.SetState(AsyncState::Succeeded, {}, std::make_shared<Result>(convert(source)));
        }));
  }

 private:
  template <class>
  friend class IAsync;

  template <class Step>
  IAsync ContinueAfter(AsyncState end, Step step) const {
    if constexpr (std::is_convertible_v<std::invoke_result_t<Step&>, IAsync>) {
      return ChainOperation(end, std::move(step));
    } else {
      return ChainAction(end, std::move(step));
    }
  }
  IAsync ChainAction(AsyncState after, std::function<void()> action) const;
  IAsync ChainOperation(AsyncState after, std::function<IAsync()> factory) const;

  std::shared_ptr<Core> core;
};

template <class T>
class IAsync : public IAsync<> {
 public:
  IAsync() = default;

  // An error unless the operation has succeeded.
  const T& Result() const { return ResultOf(*this); }

  IAsync OnSuccess(std::function<void()> action) const { return IAsync(IAsync<>::OnSuccess(std::move(action))); }
  IAsync OnFailure(std::function<void(const IAsync<>&)> action) const {
    return IAsync(IAsync<>::OnFailure(std::move(action)));
  }
  IAsync Finally(std::function<void(const IAsync&)> action) const {
    return IAsync(IAsync<>::Finally([action](const IAsync<>& self) { action(IAsync(self)); }));
  }

  // A step that takes the result passes it on.
  template <class Step>
  auto Then(Step step) const {
    if constexpr (std::is_invocable_v<Step&>) {
      return IAsync<>::Then(std::move(step));
    } else {
      return ThenReturn([step](const T& result) mutable {
        step(result);
        return result;
      });
    }
  }
  template <class Converter>
  auto ThenReturn(Converter convert) const {
    if constexpr (std::is_invocable_v<Converter&>) {
      return IAsync<>::ThenReturn(std::move(convert));
    } else {
      return Produce([convert](const IAsync<>& source) mutable { return convert(ResultOf(source)); });
    }
  }

  base::Task<T> ToVellutask(const base::CancelToken& token = {}) const {
    return Awaited(*this).WithCancellation(token);
  }
  base::Task<T> operator co_await() const { return Awaited(*this); }

 protected:
  explicit IAsync(IAsync<> untyped) : IAsync<>(std::move(untyped)) {}

 private:
  friend class IAsync<>;

  static const T& ResultOf(const IAsync<>& operation) { return *static_cast<const T*>(operation.UntypedResult()); }
  static base::Task<T> Awaited(IAsync operation) {
    co_await operation.IAsync<>::ToVellutask();
    co_return operation.Result();
  }
};

// A new operation, in progress. It ends once: a second end is an InvalidOperationError.
template <class T>
class Async : public IAsync<T> {
 public:
  Async() : IAsync<T>(IAsync<>::Begin()) {}

  template <class... Value>
  static Async Finished(Value&&... result) {
    const Async operation;
    operation.Finish(std::forward<Value>(result)...);
    return operation;
  }
  static Async Failed(std::any context = {}) {
    const Async operation;
    operation.Fail(std::move(context));
    return operation;
  }

  void Finish() const
    requires std::is_void_v<T>
  {
    this->SetState(AsyncState::Succeeded, {}, nullptr);
  }
  template <class Value = T>
  void Finish(Value&& result) const {
    this->SetState(AsyncState::Succeeded, {}, std::make_shared<T>(std::forward<Value>(result)));
  }
  void Fail(std::any context = {}) const { this->SetState(AsyncState::Failed, std::move(context), nullptr); }
  // Does nothing after the end.
  void TryFail(std::any context = {}) const {
    if (!this->IsDone()) Fail(std::move(context));
  }
  void FinishSameAs(const IAsync<T>& finished) const { this->CopyEndOf(finished); }
};

// Ends as the task does; its error becomes the context.
IAsync<> ToAsync(base::Task<> task);

}  // namespace framework
