/*
 * Connects the game to the library's sign-in, identity facts, session key and account screens. Two
 * of the classes just pass calls on. The other two also subscribe to the library in their
 * constructors and keep copies of what it says, which its notifications then refresh. Those
 * subscriptions are handed to Keep, because their callbacks point at the object itself and must
 * end with it. The factories at the end return the classes as interfaces.
 */
#include "sdk/modules/identity.h"

#include <atomic>

#include "sdk/bridge/wrapper.h"

namespace sdk {
namespace {

struct Identity final : Wrapper<IIdentity, IdentityApi> {
  using Wrapper::Wrapper;

  void AutomaticConnect() override { Call(Api::automatic_connect); }

  std::optional<IdentityConnectionData> GetConnectionData() override {
    // Take gets the getter together with the function that discards the record, so the native
    // record is given back and the caller holds a plain C++ value.
    return Take(Api::get_connection_data, Api::discard_connection_data);
  }

  int64_t SubscribeToConnect(IdentitySuccessCallback successCallback, IdentityFailureCallback failureCallback,
                             NativeAllocationsHandler& handler, IThreadDispatcher* dispatcher) override {
    return Request(Api::subscribe_to_connect, handler, dispatcher,
                   Route<0>("SubscribeToConnectSuccessCallback", successCallback),
                   Route<1>("SubscribeToConnectFailureCallback", failureCallback));
  }

  int64_t SubscribeToSessionExpired(IdentitySessionExpiredCallback callback, NativeAllocationsHandler& handler,
                                    IThreadDispatcher* dispatcher) override {
    return Request(Api::subscribe_to_session_expired, handler, dispatcher,
                   Route<12>("SubscribeToSessionExpiredCallback", callback));
  }

  void UnsubscribeCallback(int64_t callbackHandle) override {
    CallIfAvailable(Api::unsubscribe_callback, callbackHandle);
  }
};

class IdentityInfoProvider final : public Wrapper<IIdentityInfoProvider, IdentityInfoProviderApi> {
 public:
  IdentityInfoProvider(const Needs& needs, const IdentityInfoProviderConfig& config) : Wrapper(needs, config) {
    const auto refresh = [this](const IdentityInfoProviderNotification&) {
      cachedIsCuidValid = Call(Api::is_cuid_valid);
      cachedIsSessionValid = Call(Api::is_session_valid);
    };
    // A virtual call from a constructor is sound here: it resolves to this class's own version,
    // and the class is final. The null dispatcher must be written out, since the default exists
    // only in the interface's declaration.
    Keep(SubscribeToIdentityLogic({.CuidChanged = true, .SessionValid = true, .SessionInvalid = true}, refresh,
                                  nullptr));
  }

  base::Subscription SubscribeToIdentityLogic(const IdentityInfoProviderLogicFilter& filter,
                                              IdentityInfoProviderCallback callback,
                                              IThreadDispatcher* dispatcher) override {
    return Subscribe(Api::subscribe_to_identity_logic, Api::unsubscribe, dispatcher,
                     Route<1>("SubscribeToIdentityLogicCallback", callback), filter);
  }

 private:
  std::atomic<bool> cachedIsCuidValid = false;
  std::atomic<bool> cachedIsSessionValid = false;
};

// Answers from cached copies, so asking for the key makes no native call. The mutex guards the
// text, while the flag is atomic and is read without it.
class SessionKeyProvider final : public Wrapper<ISessionKeyProvider, SessionKeyProviderApi> {
 public:
  explicit SessionKeyProvider(const Needs& needs) : Wrapper(needs) {
    // The present state is read first and the subscription made after it. The other way round,
    // this older reading could overwrite a newer key that a notification had just stored. No
    // callback exists yet, so the key is written without the lock.
    cachedHasSessionKey = Call(Api::has_session_key);
    cachedSessionKey = Take(Api::get, Api::free_session_key);
    const auto onChanged = [this](const Text& key) { OnChanged(key); };
    Keep(Subscribe(Api::subscribe_and_notify, Api::unsubscribe, nullptr,
                   Route<0>("SubscribeAndNotifyCallback", onChanged)));
  }

  Text Get() override {
    // The cache would still answer after disposal, as no native call is made that could refuse, so
    // the check has to be explicit.
    ThrowIfDisposed();
    const std::lock_guard lock(mutex);
    // The returned copy is made before the lock is released, so a change on another thread can't
    // touch it.
    return cachedSessionKey;
  }

  bool HasSessionKey() override {
    ThrowIfDisposed();
    return cachedHasSessionKey;
  }

 private:
  void OnChanged(const Text& key) {
    std::unique_lock lock(mutex);
    cachedSessionKey = key;
    // The mutex isn't recursive. Were it still held below, a SessionKeyChanged handler that calls
    // Get on this thread would lock it a second time and hang.
    lock.unlock();
    cachedHasSessionKey = Call(Api::has_session_key);
    // Raised last, so that handlers who ask the provider find both the key and the flag already
    // updated.
    SessionKeyChanged(key);
  }

  std::mutex mutex;
  Text cachedSessionKey;
  std::atomic<bool> cachedHasSessionKey = false;
};

struct IdentityViewsController final : Wrapper<IIdentityViewsController, IdentityViewsControllerApi> {
  using Wrapper::Wrapper;

  void LoadAndShow() override { Call(Api::load_and_show); }
};

}  // namespace

std::unique_ptr<IIdentity> MakeIdentity(const Needs& needs, int64_t appId, const Text& appVersion,
                                        const IdentityConfig& config) {
  return std::make_unique<Identity>(needs, appId, appVersion, config);
}

std::unique_ptr<IIdentityInfoProvider> MakeIdentityInfoProvider(const Needs& needs,
                                                                const IdentityInfoProviderConfig& config) {
  return std::make_unique<IdentityInfoProvider>(needs, config);
}

std::unique_ptr<ISessionKeyProvider> MakeSessionKeyProvider(const Needs& needs) {
  return std::make_unique<SessionKeyProvider>(needs);
}

std::unique_ptr<IIdentityViewsController> MakeIdentityViewsController(const Needs& needs, int32_t appId,
                                                                      const IdentityViewsControllerConfig& config) {
  return std::make_unique<IdentityViewsController>(needs, appId, config);
}

}  // namespace sdk
