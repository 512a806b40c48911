/*
 * Keeps the process-wide table that leads from a handler id and a callback id to a function of the
 * game. A call creates a handler, registers its callbacks and gives the library the id as user
 * data. Deliver gets that user data back, finds the callback, copies the arguments and queues Run
 * on the callback's dispatcher. Errors on that path end in OnCallbackException. One mutex guards
 * the whole table.
 */
#include "sdk/native_allocations.h"

#include <fmt/core.h>

#include <cstdlib>
#include <map>
#include <memory>
#include <mutex>
#include <random>
#include <unordered_map>

#include "base/errors.h"
#include "framework/logging.h"

namespace sdk {
namespace {

using framework::ConsoleLog;
using SharedCallback = std::shared_ptr<const RegisteredCallback>;
using Callbacks = std::map<int32_t, SharedCallback>;

// A draw is used up by a taken id as well as by the reserved values -1 and 0.
constexpr int idAttempts = 3;

// Nothing is logged and no callback is destroyed while the lock is held: either may come back here.
struct Registry {
  std::mutex mutex;
  std::unordered_map<int32_t, Callbacks> handlers;
  // The engine changes with each draw and has no locking of its own, so ids are drawn under the
  // mutex.
  std::mt19937 ids{std::random_device()()};
  CallbackExceptionExitHandler exitHandler;
};

Registry& TheRegistry() {
  // Never destroyed, because static objects dispose their handlers at exit.
  static auto* registry = new Registry;
  return *registry;
}

// The answer is a snapshot: another thread may remove the handler as soon as the lock is released.
bool IsRegistered(int32_t id) {
  const std::lock_guard lock(TheRegistry().mutex);
  return TheRegistry().handlers.contains(id);
}

// The second message prints the constant InvalidId, not the id looked up: for id 7 the lines name
// 7 and then -1.
void LogUnknownHandler(int32_t id) {
  ConsoleLog::Error(fmt::format("No handler with request Id {} was found.", id));
  ConsoleLog::Error(
      fmt::format("---->  Handler has Invalid Id {} (was NativeAllocationsManager.GetHandler previously called with an "
                  "invalid address?)",
                  NativeAllocationsHandler::InvalidId));
}

// The shared pointer is copied under the lock, so the callback stays alive even if its handler is
// removed right afterwards.
SharedCallback FindCallback(int32_t id, int32_t callbackId) {
  Registry& registry = TheRegistry();
  std::unique_lock lock(registry.mutex);
  const auto handler = registry.handlers.find(id);
  const bool isKnown = handler != registry.handlers.end();
  if (isKnown && handler->second.contains(callbackId)) return handler->second.at(callbackId);

  // Past this point the iterator may dangle, which is why isKnown was worked out before.
  lock.unlock();
  if (isKnown) {
    ConsoleLog::Error(fmt::format("There is no callback registered for the callback id {}", callbackId));
  } else {
    LogUnknownHandler(id);
  }
  return nullptr;
}

void Run(int32_t id, const RegisteredCallback& callback, const std::function<void()>& call) noexcept {
  try {
    // The handler may have been disposed while the call waited in a dispatcher.
    if (!IsRegistered(id)) return LogUnknownHandler(id);
    // Disposing first means that a second answer finds no handler. It drops all callbacks of this
    // id, yet the callback here lives on, held by the queued action.
    if (callback.oneShot) NativeAllocationsHandler(id).Dispose();
    call();
  } catch (...) {
    NativeAllocationsManager::OnCallbackException(std::current_exception(), callback.debugInfo);
  }
}

bool TryExitHandler(const std::exception_ptr& error, const std::string& debugInfo) {
  std::unique_lock lock(TheRegistry().mutex);
  // The copy lets the exit handler run without the lock, so it may itself call back into this
  // registry.
  const CallbackExceptionExitHandler exitHandler = TheRegistry().exitHandler;
  lock.unlock();
  if (!exitHandler) {
    ConsoleLog::Error("NativeAllocationsManager has no CallbackExceptionExitHandler set.");
    return false;
  }
  try {
    exitHandler(error, debugInfo);
    return true;
  } catch (...) {
    ConsoleLog::Error(fmt::format("Custom CallbackExceptionExitHandler has thrown an exception:\n{}",
                                  base::FullText(std::current_exception())));
    return false;
  }
}

}  // namespace

DirectThreadDispatcher& DirectThreadDispatcher::Instance() {
  static DirectThreadDispatcher instance;
  return instance;
}

// A second Dispose on this copy removes -1, an id that is never handed out, and so does nothing.
// Other copies keep their number, but it leads nowhere.
void NativeAllocationsHandler::Dispose() {
  NativeAllocationsManager::RemoveHandler(NativeAllocationsHandler(std::exchange(id, InvalidId)));
}

NativeAllocationsHandler NativeAllocationsManager::CreateHandler() {
  Registry& registry = TheRegistry();
  for (int attempt = 0; attempt < idAttempts; ++attempt) {
    // Locking anew for each attempt leaves the mutex free when the failure is logged below.
    const std::lock_guard lock(registry.mutex);
    // The 32-bit draw wraps into the signed range: 4294967295 becomes -1 and is refused, while
    // 4294967294 becomes -2 and is a valid id.
    const NativeAllocationsHandler handler(static_cast<int32_t>(registry.ids()));
    // 0 is the user data of a call without a handler.
    if (handler && handler.Id() != 0 && registry.handlers.try_emplace(handler.Id()).second) return handler;
  }
  ConsoleLog::Error("Failed to create unique NativeAllocationsHandler id");
  return {};
}

void NativeAllocationsManager::RegisterCallback(NativeAllocationsHandler handler, int32_t callbackId,
                                                RegisteredCallback callback) {
  // Declared before the lock, so a callback that is turned away is destroyed after the lock is
  // released.
  const auto shared = std::make_shared<const RegisteredCallback>(std::move(callback));
  Registry& registry = TheRegistry();
  std::unique_lock lock(registry.mutex);
  const auto found = registry.handlers.find(handler.Id());
  // An unknown handler returns here without a message. For a known one, try_emplace keeps the
  // first callback under an id.
  if (found == registry.handlers.end() || found->second.try_emplace(callbackId, shared).second) return;
  lock.unlock();
  ConsoleLog::Error(fmt::format("There is a callback for that id already registered: {}", callbackId));
}

native::UserData NativeAllocationsManager::GetAddress(NativeAllocationsHandler handler) {
  if (IsRegistered(handler.Id())) return native::UserData{handler.Id()};
  ConsoleLog::Error(fmt::format("----> Handler with Id {} not found.", handler.Id()));
  return {};
}

void NativeAllocationsManager::RemoveHandler(NativeAllocationsHandler handler) {
  std::unique_lock lock(TheRegistry().mutex);
  const auto removed = TheRegistry().handlers.extract(handler.Id());
  // Needed although the lock would end by itself: locals die in reverse order, so the removed
  // callbacks would otherwise be destroyed with the mutex held.
  lock.unlock();
}

void NativeAllocationsManager::ClearAll() {
  std::unique_lock lock(TheRegistry().mutex);
  // Actions already queued hold their callbacks, but Run finds their ids gone and drops them. The
  // exit handler stays set.
  const auto removed = std::exchange(TheRegistry().handlers, {});
  lock.unlock();
}

size_t NativeAllocationsManager::HandlerCount() {
  const std::lock_guard lock(TheRegistry().mutex);
  return TheRegistry().handlers.size();
}

void NativeAllocationsManager::Deliver(native::UserData userData, int32_t callbackId,
                                       const ArgumentReader& read) noexcept {
  const auto id = static_cast<int32_t>(userData);
  const SharedCallback callback = FindCallback(id, callbackId);
  if (!callback) return;
  try {
    // The arguments are read here, before Enqueue, because the native data may be gone when the
    // action runs. The registration must name a dispatcher.
    callback->dispatcher->Enqueue([id, callback, call = read(callback->function)] { Run(id, *callback, call); });
  } catch (...) {
    OnCallbackException(std::current_exception(), callback->debugInfo);
  }
}

void NativeAllocationsManager::SetCallbackExceptionExitHandler(CallbackExceptionExitHandler handler) {
  const std::lock_guard lock(TheRegistry().mutex);
  // The swap moves the old exit handler into the parameter, which is destroyed after the lock. An
  // empty function unsets it.
  std::swap(TheRegistry().exitHandler, handler);
}

// Returns only when an exit handler is set and finishes without throwing; the process then goes
// on.
void NativeAllocationsManager::OnCallbackException(const std::exception_ptr& error,
                                                   const std::string& debugInfo) noexcept {
  ConsoleLog::Info(fmt::format("A native callback has failed [{}]; the application is now supposed to terminate.\n{}",
                               debugInfo, base::FullText(error)));
  if (TryExitHandler(error, debugInfo)) return;
  ConsoleLog::Error("Application now terminates.");
  std::abort();
}

}  // namespace sdk
