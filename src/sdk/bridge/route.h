#pragma once

#include <string_view>
#include <utility>

#include "native/crossing.h"
#include "sdk/native_allocations.h"

namespace sdk {

// A function of the game on its way into a call, where the slot takes a `Callback`. See `Route`.
template <int32_t id, class Function>
struct CallbackRoute {
  static constexpr int32_t callbackId = id;

  // What the library calls.
  template <class... Parameters>
  static void Arrive(native::RawOf<Parameters>... raws) {
    const auto read = [&](const std::any& registered) {
      const auto* function = std::any_cast<Function>(&registered);
      return native::Arguments<Parameters...>::Receive([=](auto... values) { return Bind(function, values...); },
                                                       raws...);
    };
    NativeAllocationsManager::Deliver(std::get<native::UserData>(std::make_tuple(raws...)), id, read);
  }

  std::string_view name;
  Function function;

 private:
  template <class Signature>
  static bool IsEmpty(const std::function<Signature>* function) {
    return !*function;
  }
  static bool IsEmpty(const void*) { return false; }

  template <class... Values>
  static std::function<void()> Bind(const Function* function, const Values&... values) {
    return [=] {
      if (!IsEmpty(function)) (*function)(values...);
    };
  }
};

// `Route<0>("InvokeResponseCallback", onResponse)`: the callback's id within its module, and the end of the name under
// which its failures are reported. An empty `std::function` is passed over.
template <int32_t id, class Function>
CallbackRoute<id, Function> Route(std::string_view name, Function function) {
  return {name, std::move(function)};
}

}  // namespace sdk
