#pragma once

#include <any>
#include <cstdint>
#include <exception>
#include <functional>
#include <string>

#include "base/object.h"
#include "native/api.h"

namespace sdk {

// Decides where and when a callback of the library runs. It must outlive the registrations that name it.
struct IThreadDispatcher : public virtual base::Object {
  virtual void Enqueue(std::function<void()> action) = 0;
};

// Runs the action at once, on the calling thread.
struct DirectThreadDispatcher final : IThreadDispatcher {
  static DirectThreadDispatcher& Instance();
  void Enqueue(std::function<void()> action) override { action(); }
};

// Names the callbacks of one call or subscription. It is a plain value whose copies name the same callbacks, and they
// stay registered until one of the copies is disposed. A callback may dispose its own handler.
class NativeAllocationsHandler {
 public:
  static constexpr int32_t InvalidId = -1;

  NativeAllocationsHandler() = default;
  explicit NativeAllocationsHandler(int32_t id) : id(id) {}

  int32_t Id() const { return id; }
  explicit operator bool() const { return id != InvalidId; }

  // From now on no answer reaches the callbacks. This copy becomes invalid.
  void Dispose();

 private:
  int32_t id = InvalidId;
};

struct RegisteredCallback {
  std::any function;
  IThreadDispatcher* dispatcher = nullptr;
  std::string debugInfo;
  bool oneShot = false;  // The handler is disposed just before the callback runs.
};

using CallbackExceptionExitHandler = std::function<void(const std::exception_ptr& error, const std::string& debugInfo)>;

// The process's registry of callbacks, which turns the library's user data back into functions of the game. It is
// safe on any thread.
class NativeAllocationsManager {
 public:
  static NativeAllocationsHandler CreateHandler();
  static void RegisterCallback(NativeAllocationsHandler handler, int32_t callbackId, RegisteredCallback callback);
  static native::UserData GetAddress(NativeAllocationsHandler handler);
  static void RemoveHandler(NativeAllocationsHandler handler);
  static void ClearAll();
  static size_t HandlerCount();

  // Copies the native arguments, and answers what calls the registered function with them.
  using ArgumentReader = std::function<std::function<void()>(const std::any& function)>;

  // An answer of the library on its way to the game. No error leaves this, for it would unwind into native code.
  static void Deliver(native::UserData userData, int32_t callbackId, const ArgumentReader& read) noexcept;

  // Without an exit handler, or when it fails, a failing callback ends the process.
  static void SetCallbackExceptionExitHandler(CallbackExceptionExitHandler handler);
  static void OnCallbackException(const std::exception_ptr& error, const std::string& debugInfo) noexcept;
};

}  // namespace sdk
