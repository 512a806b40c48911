#pragma once

#include <memory>
#include <vector>

#include "native/instantiation.h"
#include "sdk/bridge/route.h"
#include "sdk/ystra_module.h"

namespace sdk {

// Owns one native module and calls the slots of its function table. Arguments are given as the game's own values, and
// their native forms are freed when the call is over, however it ends. modules/json_rpc.cpp shows the use.
class YstraModule : public virtual IYstraModule {
 public:
  template <class Api, class... Values>
  YstraModule(Api, const Needs& needs, const Values&... values) : id(Api::id), defaultDispatcher(needs.dispatcher) {
    Adopt(Instantiation<Api>::Call(InstantiateEntryPoint(), needs.instances, values...));
  }
  YstraModule(const YstraModule&) = delete;
  YstraModule& operator=(const YstraModule&) = delete;
  ~YstraModule() override { YstraModule::Dispose(); }

  bool IsNativeInstanceAvailable() const override { return nativeInstancePtr != nullptr; }
  Pointer NativeInstancePtr() const override { return nativeInstancePtr; }
  void Dispose() override;

  void ThrowIfDisposed() const;
  // Expires when the module is disposed.
  std::weak_ptr<YstraModule> Weak() const { return self; }

  template <class Slot, class... Values>
  auto Call(Slot slot, Values&&... values) const {
    Outbound outbound;
    return CallWith(slot, outbound, values...);
  }

  // For slots that end something: a disposed module has ended everything, so they answer false or nothing.
  template <class Slot, class... Values>
  auto CallIfAvailable(Slot slot, const Values&... values) const {
    using Result = decltype(Call(slot, values...));
    return IsNativeInstanceAvailable() ? Call(slot, values...) : Result();
  }

  // Copies a `Lent` result and hands it back through `release`, also when it is null or cannot be read.
  template <size_t index, size_t releaseIndex, class T, class... Parameters, class... Values>
  auto Take(Slot<index, Lent<T>(Parameters...)> slot, Slot<releaseIndex, void(Lent<T>)> release,
            const Values&... values) const {
    Outbound outbound;
    const RawOf<T> lent = CallRaw(slot, outbound, values...);
    const base::Subscription handBack([&] { FunctionOf(release)(state, lent); });
    return Crossing<T>::Receive(lent);
  }

  // A call with `Route`s among its values. They are registered under a new handler, which is the caller's to dispose.
  template <class Slot, class... Values>
  auto Request(Slot slot, NativeAllocationsHandler& handler, IThreadDispatcher* dispatcher, Values&&... values) const {
    return RequestWith(slot, handler, {.dispatcher = dispatcher}, values...);
  }

  // As `Request`, but the first answer disposes the handler, before it calls the game.
  template <class Slot, class... Values>
  auto RequestOnce(Slot slot, NativeAllocationsHandler& handler, IThreadDispatcher* dispatcher,
                   Values&&... values) const {
    return RequestWith(slot, handler, {.dispatcher = dispatcher, .oneShot = true}, values...);
  }

  // A standing `Request`, whose native handle goes to `unsubscribe` at the end. It may outlive the module.
  template <class Slot, class EndingSlot, class... Values>
  base::Subscription Subscribe(Slot slot, EndingSlot unsubscribe, IThreadDispatcher* dispatcher,
                               const Values&... values) const {
    NativeAllocationsHandler handler;
    const auto handle = Request(slot, handler, dispatcher, values...);
    return base::Subscription([module = Weak(), unsubscribe, handle, handler]() mutable {
      if (const auto living = module.lock()) living->Call(unsubscribe, handle);
      handler.Dispose();
    });
  }

  // Ends the subscription when the module is disposed, before it is freed; several in the order of keeping.
  void Keep(base::Subscription subscription) { subscriptions.push_back(std::move(subscription)); }

 private:
  AnyFunction InstantiateEntryPoint();
  void Adopt(Pointer instance);
  AnyFunction FunctionAt(size_t index) const;
  void RegisterCallback(NativeAllocationsHandler handler, int32_t callbackId, std::string_view name,
                        RegisteredCallback callback) const;

  template <size_t index, class Result, class... Parameters>
  auto FunctionOf(Slot<index, Result(Parameters...)>) const {
    return reinterpret_cast<RawOf<Result> (*)(ModuleState, RawOf<Parameters>...)>(FunctionAt(index));
  }

  template <size_t index, class Result, class... Parameters, class... Values>
  RawOf<Result> CallRaw(Slot<index, Result(Parameters...)> slot, Outbound& outbound, Values&... values) const {
    const auto function = FunctionOf(slot);
    return Arguments<Parameters...>::Send([&](auto... raws) { return function(state, raws...); }, outbound, values...);
  }

  template <size_t index, class Result, class... Parameters, class... Values>
  auto CallWith(Slot<index, Result(Parameters...)> slot, Outbound& outbound, Values&... values) const {
    if constexpr (std::is_void_v<Result>) {
      CallRaw(slot, outbound, values...);
      outbound.ReadBack();
    } else {
      auto result = Crossing<Result>::Receive(CallRaw(slot, outbound, values...));
      outbound.ReadBack();
      return result;
    }
  }

  template <class Slot, class... Values>
  auto RequestWith(Slot slot, NativeAllocationsHandler& handler, const RegisteredCallback& manner,
                   Values&... values) const {
    ThrowIfDisposed();
    handler = NativeAllocationsManager::CreateHandler();
    (RegisterIfRoute(handler, manner, values), ...);
    Outbound outbound{NativeAllocationsManager::GetAddress(handler)};
    return CallWith(slot, outbound, values...);
  }

  template <class Value>
  void RegisterIfRoute(NativeAllocationsHandler handler, RegisteredCallback callback, const Value& value) const {
    if constexpr (requires { Value::callbackId; }) {
      callback.function = value.function;
      RegisterCallback(handler, Value::callbackId, value.name, std::move(callback));
    }
  }

  ModuleId id;
  IThreadDispatcher* defaultDispatcher;
  void (*freeEntryPoint)(Pointer) = nullptr;
  Pointer nativeInstancePtr = nullptr;
  ModuleState state;
  std::vector<AnyFunction> functions;
  std::vector<base::Subscription> subscriptions;
  std::shared_ptr<YstraModule> self{this, [](YstraModule*) {}};
};

// The base of a module's wrapper: it implements `Interface` by calling the slots of `Api`.
template <class Interface, class ModuleApi>
class Wrapper : public Interface, public YstraModule {
 public:
  using Api = ModuleApi;

  template <class... Values>
  explicit Wrapper(const Needs& needs, const Values&... values) : YstraModule(Api{}, needs, values...) {}
};

// A module without operations, which exists so that others can be given its native instance.
template <class Api, class... Values>
std::unique_ptr<IYstraModule> MakePassive(const Needs& needs, const Values&... values) {
  return std::make_unique<YstraModule>(Api{}, needs, values...);
}

}  // namespace sdk
