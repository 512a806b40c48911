/*
 * Declares what the game sees of the player's identity: signing in, facts about the user and
 * session, the session key, and the account screens. Sign-in reports through callbacks tied to a
 * numeric handle, identity facts through a subscription object, and the key through an event. The
 * factories are the way to obtain the implementations, which stay private to the source file.
 */
#pragma once

#include "native/modules/identity.h"
#include "native/modules/identity_info.h"
#include "sdk/event.h"
#include "sdk/ystra_module.h"

namespace sdk {

using IdentitySuccessCallback = std::function<void()>;
using IdentityFailureCallback = std::function<void(IdentityResult error)>;
using IdentitySessionExpiredCallback = std::function<void()>;
using IdentityInfoProviderCallback = std::function<void(const IdentityInfoProviderNotification&)>;

// Signs the player in and keeps the session. Subscribe first, then connect.
struct IIdentity : public virtual IYstraModule {
  virtual void AutomaticConnect() = 0;
  // Holds the user and the session key together. Before the first sign-in the tests still get a
  // record, with a CoreUserId of 0.
  virtual std::optional<IdentityConnectionData> GetConnectionData() = 0;
  // A lasting subscription, not a single request: after a session expires and the player is
  // connected again, the success callback runs a second time.
  virtual int64_t SubscribeToConnect(IdentitySuccessCallback successCallback, IdentityFailureCallback failureCallback,
                                     NativeAllocationsHandler& handler, IThreadDispatcher* dispatcher = nullptr) = 0;
  virtual int64_t SubscribeToSessionExpired(IdentitySessionExpiredCallback callback, NativeAllocationsHandler& handler,
                                            IThreadDispatcher* dispatcher = nullptr) = 0;
  virtual void UnsubscribeCallback(int64_t callbackHandle) = 0;
};

// The library's one source of the facts about the player's identity.
struct IIdentityInfoProvider : public virtual IYstraModule {
  // The filter picks the kinds of change to hear. The returned subscription may be disposed after
  // the module is destroyed.
  virtual base::Subscription SubscribeToIdentityLogic(const IdentityInfoProviderLogicFilter& filter,
                                                      IdentityInfoProviderCallback callback,
                                                      IThreadDispatcher* dispatcher = nullptr) = 0;
};

// The key of the session, as the library last told it.
struct ISessionKeyProvider : public virtual IYstraModule {
  // Raised after the stored key and flag have changed, with the new key as its argument.
  Event<const Text&> SessionKeyChanged;

  // Text can be empty: without a session, as after a restart, this gives nullopt.
  virtual Text Get() = 0;
  virtual bool HasSessionKey() = 0;
};

// The account screens.
struct IIdentityViewsController : public virtual IYstraModule {
  virtual void LoadAndShow() = 0;
};

std::unique_ptr<IIdentity> MakeIdentity(const Needs& needs, int64_t appId, const Text& appVersion,
                                        const IdentityConfig& config);
std::unique_ptr<IIdentityInfoProvider> MakeIdentityInfoProvider(const Needs& needs,
                                                                const IdentityInfoProviderConfig& config);
std::unique_ptr<ISessionKeyProvider> MakeSessionKeyProvider(const Needs& needs);
std::unique_ptr<IIdentityViewsController> MakeIdentityViewsController(const Needs& needs, int32_t appId,
                                                                      const IdentityViewsControllerConfig& config);

}  // namespace sdk
