/*
 * Logs the player in through the SDK's identity module and notices when the account is not the one
 * the game last knew. Initialize reads the user id, subscribes, starts the automatic connection
 * and then waits for the callbacks or a deadline. Each connection goes through
 * TakeUserAndLoginType, which compares the old id with the new one. A different user is persisted
 * and a restart requested; from then on restartPending stays set, which keeps Initialize from
 * finishing and OnConnected from setting isLoggedIn.
 */
#include "sdk/host/ystra_identity_provider.h"

#include <fmt/core.h>

#include "base/text.h"
#include "contracts/device/crash_reporter_service.h"
#include "contracts/scenes/application_events.h"
#include "engine/core/time.h"
#include "sdk/host/ystra_service.h"
#include "sdk/modules/identity.h"

namespace sdk {
namespace {

constexpr float secondsToWaitForLogin = 3;

const auto logger = framework::Logger::For<YstraIdentityProvider>();

IdentityConnectionData ConnectionOf(IYstraService& ystra) {
  return ystra.Sdk().Identity()->GetConnectionData().value_or(IdentityConnectionData{});
}

}  // namespace

DESCRIBE(IdentityUserData) {
  type.FIELD(firstStartAfterChangingUser).FIELD(changedFrom).FIELD(changedTo).FIELD(isLastDeleted);
  type.FIELD(lastUser).FIELD(isDeletionPageOpen);
}

void YstraIdentityProvider::ResetIsFirstStartAfterStrongAccountLogin() {
  ModifyData([](IdentityUserData& data) { data.firstStartAfterChangingUser = false; });
}

void YstraIdentityProvider::SetDeletionPageOpen(bool isOpen) {
  // Saves a write when nothing changes.
  if (Data().isDeletionPageOpen == isOpen) return;
  ModifyData([isOpen](IdentityUserData& data) { data.isDeletionPageOpen = isOpen; });
}

void YstraIdentityProvider::ShowVastholdAccount() {
  IIdentityViewsController* views = HasCoreUserId() ? ystra.Sdk().IdentityViewsController() : nullptr;
  if (views) views->LoadAndShow();
}

base::Routine YstraIdentityProvider::Initialize() {
  while (!ystra.IsInitialized()) co_yield base::nextFrame;
  coreUserId = ConnectionOf(ystra).CoreUserId;
  // Decided from the SDK's own id, before the stored one may replace it below.
  isNewUser = coreUserId == 0;
  // The last run may have been killed right after another user's login.
  if (!isNewUser && Data().lastUser != 0) coreUserId = Data().lastUser;
  // With 8 from the SDK and 5 stored as the last user, coreUserId is 5 here, so this call sees a
  // change from 5 to 8 and requests the restart that the last run missed.
  TakeUserAndLoginType();
  // Must follow the call above, which reads the flag left by the last run to tell whether the
  // account that was left had been deleted.
  SetDeletionPageOpen(false);
  Connect();

  const float deadline = engine::Time::Now() + secondsToWaitForLogin;
  // No service may take the last user's saves for this one's.
  while (restartPending || (!isLoggedIn && engine::Time::Now() < deadline)) co_yield base::nextFrame;
  // Reached after a login or when the time is up, but not while a restart is pending: the deadline
  // doesn't end that wait.
  isInitialized = true;
}

void YstraIdentityProvider::Dispose() {
  for (IdentitySubscription* subscription : {&connection, &sessionExpiry}) {
    // A subscription that was never made is skipped, so disposing before the SDK is ready doesn't
    // ask for the SDK.
    if (!subscription->handler) continue;
    if (IIdentity* identity = ystra.Sdk().Identity()) identity->UnsubscribeCallback(subscription->handle);
    subscription->handler.Dispose();
  }
}

void YstraIdentityProvider::Connect() {
  const auto onFailure = [](IdentityResult result) { logger.Warning("Auto-connect failed: " + base::TextOf(result)); };
  const auto onExpiry = [this] {
    logger.Warning("Session expired, will try to reconnect");
    // Only the flag is cleared. The user id stays, and the next connection sets the flag again in
    // OnConnected.
    isLoggedIn = false;
  };
  IIdentity& identity = *ystra.Sdk().Identity();
  connection.handle = identity.SubscribeToConnect([this] { OnConnected(); }, onFailure, connection.handler);
  sessionExpiry.handle = identity.SubscribeToSessionExpired(onExpiry, sessionExpiry.handler);
  // Comes after both subscriptions, so that its outcome finds the callbacks in place.
  identity.AutomaticConnect();
}

void YstraIdentityProvider::OnConnected() {
  TakeUserAndLoginType();
  // Raised before isLoggedIn is set, and also while a restart is pending, so handlers should use
  // the id they are given rather than ask IsLoggedIn.
  OnLoggedIn(coreUserId);
  if (restartPending) {
    framework::ConsoleLog::Info(
        "[YstraIdentityProvider] Skipping IsLoggedIn=true; awaiting restart after user change.");
  } else {
    isLoggedIn = true;
  }
  framework::ConsoleLog::Info(fmt::format("[YstraIdentityProvider] Logged in (loginType={}, is strong account={})",
                                          base::TextOf(loginType), base::TextOf(isStrongAccount)));
}

void YstraIdentityProvider::TakeUserAndLoginType() {
  const IdentityConnectionData connected = ConnectionOf(ystra);
  const int64_t previousId = std::exchange(coreUserId, connected.CoreUserId);
  if (connected.AuthenticationMethod != IdentityAuthenticationMethod::YSTRA_IDENTITY_AUTHENTICATION_SIGNUP_TOKEN) {
    // Nothing in this class clears it again: one login by another method than the sign-up token
    // makes the account strong for the rest of the run.
    isStrongAccount = true;
  }
  // The test for 0 comes first, so that a first account is not taken for a change of user: 0 to 8
  // is a new user, 8 to 8 a standard login, and 5 to 8 a different user.
  if (previousId == 0) {
    loginType = LoginType::NewUser;
  } else if (previousId == coreUserId) {
    loginType = LoginType::StandardLogin;
  } else {
    loginType = LoginType::NewLoginWithDifferentUser;
    RestartForOtherUser(previousId);
  }
  // After a change of user RestartForOtherUser has already stored the id, so this writes mainly on
  // a first login.
  if (Data().lastUser != coreUserId) ModifyData([this](IdentityUserData& data) { data.lastUser = coreUserId; });
  device::SetCrashReportAttribute("coreUserId", base::TextOf(coreUserId));
  device::SetCrashReportAttribute("loginType", base::TextOf(loginType));
}

// If 5 is left for 8 and then 9 logs in before the restart, changedFrom stays 5 while changedTo
// and lastUser become 9.
void YstraIdentityProvider::RestartForOtherUser(int64_t previousId) {
  ModifyData([this, previousId](IdentityUserData& data) {
    data.lastUser = coreUserId;
    data.firstStartAfterChangingUser = true;
    data.changedTo = coreUserId;
    // Until the restart the saves belong to the first one that was left.
    if (restartPending) return;
    data.changedFrom = previousId;
    data.isLastDeleted = data.isDeletionPageOpen;
  });
  isLoggedIn = false;
  // Set only after the data is modified, because the change above reads it to recognise the first
  // switch.
  restartPending = true;
  logger.Warning(fmt::format("New login detected ({0} → {1}), triggering restart.", previousId, coreUserId));
  Services::EventBus().Publish(scenes::RestartRequestedEvent{});
}

}  // namespace sdk
