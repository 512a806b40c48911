#include "native/modules/identity.h"

#include <algorithm>
#include <random>

#include "base/digest.h"
#include "native/modules/identity_info.h"
#include "stand_ins/sdk/control.h"
#include "stand_ins/sdk/subscribers.h"
#include "stand_ins/server/addresses.h"
#include "stand_ins/server/players.h"

namespace stand_ins {
namespace {

using enum IdentityAuthenticationMethod;
using enum IdentityConnectionState;
using enum IdentityResult;

std::mt19937_64 accountNumbers{std::random_device()()};

// The server makes up rivals and team mates from an account's number, so a story that must repeat seeds them.
const bool canBeSeeded = [] {
  Control::Instance().commands["accounts.seed"] = [](const std::string& seed) {
    accountNumbers.seed(std::stoull(seed));
    return "";
  };
  return true;
}();

int64_t NewCoreUserId() {
  return std::uniform_int_distribution<int64_t>(1'000'000'000, 9'999'999'999)(accountNumbers);
}

Text KeyOf(const Session& session) {
  return session.IsValid() ? Text(session.key) : Text();
}

// Signs in to the account that this device has used last, or to a new one. A session's key is never stored.
// Commands: "expire_session"; "start_over", which deletes the account; "switch_user" with another core user id.
class Identity : public Module {
 public:
  using Api = IdentityApi;

  void Start(int64_t, const Text&, const IdentityConfig& given) {
    config = given;
    world->session.coreUserId = world->DeviceAccount().User();
    if (world->session.coreUserId != 0) retrievalSource = IdentityRetrievalSource::YSTRA_IDENTITY_RETRIEVAL_SOURCE_DISK;

    Serve(Api::automatic_connect, [this] { Connect(); });
    Serve(Api::get_connection_data, [this] { return UnlessFailing(ConnectionData()); });
    ServeRelease(Api::discard_connection_data);
    Serve(Api::subscribe_to_connect,
          [this](auto onSuccess, auto onFailure) { return connectListeners.Add({onSuccess, onFailure}); });
    Serve(Api::subscribe_to_session_expired, [this](auto onExpired) { return expiryListeners.Add(onExpired); });
    Serve(Api::unsubscribe_callback, [this](int64_t handle) {
      connectListeners.Remove(handle);
      expiryListeners.Remove(handle);
    });
    AddCommand("expire_session", [this](const std::string&) {
      ExpireSession();
      return "";
    });
    AddCommand("start_over", [this](const std::string&) {
      if (world->session.coreUserId != 0) world->DeviceAccount().Erase();
      world->session.signUpWanted();
      return "";
    });
    AddCommand("switch_user", [this](const std::string& coreUserId) {
      SignIn(SignUp(std::stoll(coreUserId)));
      return "";
    });
  }

 private:
  struct ConnectListener {
    Api::OnSuccess onSuccess;
    Api::OnFailure onFailure;
  };

  // While the server can't be asked, nobody is: without an answer the game would take the player for another one.
  bool IsBound() const {
    if (!world->session.IsValid()) return false;
    try {
      return Addresses(world->GameServer().Db()).Of(world->session.coreUserId).has_value();
    } catch (const base::IoError&) {
      return false;
    }
  }

  IdentityConnectionData ConnectionData() const {
    return {
        .CoreUserId = world->session.coreUserId,
        .AuthenticationMethod =
            IsBound() ? YSTRA_IDENTITY_AUTHENTICATION_EMAIL_AND_PASSWORD : YSTRA_IDENTITY_AUTHENTICATION_SIGNUP_TOKEN,
        .ConnectionState = world->session.IsValid() ? YSTRA_IDENTITY_CONNECTED : YSTRA_IDENTITY_DISCONNECTED,
        .ConnectionResultCode = lastResult,
        .SignInSource = SignInSource::YSTRA_SIGN_IN_SOURCE_UNKNOWN,
        .SessionKey = KeyOf(world->session),
        .RetrievalSource = retrievalSource,
    };
  }

  void Connect() {
    if (!Failing() && !world->IsOffline()) return SignInAgain();
    lastResult = YSTRA_IDENTITY_RESULT_CONNECTIVITY_ERROR;
    connectListeners.Each(
        [](const ConnectListener& each) { each.onFailure(YSTRA_IDENTITY_RESULT_CONNECTIVITY_ERROR); });
    if (config.RetriesEnabled) RetryAt(world->NowMs() + config.RetryInterval);
  }

  // Retries fail silently: the game has been told once. A date that is set back lengthens no wait.
  void RetryAt(int64_t dueMs) {
    NextFrame([this, dueMs] {
      if (world->session.IsValid()) return;
      const int64_t latestMs = world->NowMs() + config.RetryInterval;
      if (world->NowMs() < dueMs) return RetryAt(std::min<int64_t>(dueMs, latestMs));
      if (world->IsOffline()) return RetryAt(latestMs);
      SignInAgain();
    });
  }

  void SignInAgain() { SignIn(world->session.coreUserId != 0 ? world->session.coreUserId : SignUp(NewCoreUserId())); }

  // Only a new account gets a record: one that the server has lost must not pass for an empty one.
  int64_t SignUp(int64_t coreUserId) {
    Players(world->GameServer().Db()).Create(coreUserId);
    return coreUserId;
  }

  void SignIn(int64_t coreUserId) {
    // Stored before anybody hears of it: a user who is another at the next start makes the game restart.
    world->DeviceAccount().Remember(coreUserId);
    lastResult = YSTRA_IDENTITY_SUCCESS;
    world->session.coreUserId = coreUserId;
    world->session.key = base::NewGuid();
    world->session.changed();
    connectListeners.Each([](const ConnectListener& each) { each.onSuccess(); });
  }

  void ExpireSession() {
    lastResult = YSTRA_IDENTITY_RESULT_SESSION_EXPIRED;
    world->session.key.clear();
    world->session.changed();
    expiryListeners.Notify();
    RetryAt(world->NowMs() + config.RetryInterval);
  }

  IdentityConfig config;
  IdentityResult lastResult = YSTRA_IDENTITY_RESULT_DISCONNECTED;
  IdentityRetrievalSource retrievalSource = IdentityRetrievalSource::YSTRA_IDENTITY_RETRIEVAL_SOURCE_NONE;
  Subscribers<ConnectListener> connectListeners{*this};
  Subscribers<Api::OnSessionExpired> expiryListeners{*this};
  base::Subscription signIns =
      world->session.signInWanted.Subscribe([this](int64_t coreUserId) { SignIn(coreUserId); });
  base::Subscription signUps = world->session.signUpWanted.Subscribe([this] { SignIn(SignUp(NewCoreUserId())); });
};

class IdentityInfoProvider : public Module {
 public:
  using Api = IdentityInfoProviderApi;

  void Start(const IdentityInfoProviderConfig&) {
    Serve(Api::is_cuid_valid, [this] { return world->session.coreUserId != 0; });
    Serve(Api::is_session_valid, [this] { return world->session.IsValid(); });
    Serve(Api::subscribe_to_identity_logic,
          [this](auto callback, auto filter) { return listeners.Add({callback, filter}); });
    Serve(Api::unsubscribe, [this](int64_t handle) { listeners.Remove(handle); });
  }

 private:
  struct Listener {
    Api::OnNotification callback;
    IdentityInfoProviderLogicFilter filter;
  };

  static bool Overlap(const IdentityInfoProviderLogicFilter& asked, const IdentityInfoProviderLogicFilter& happened) {
    return (asked.CuidChanged && happened.CuidChanged) || (asked.SessionValid && happened.SessionValid) ||
           (asked.SessionInvalid && happened.SessionInvalid);
  }

  void OnSessionChanged() {
    const Session& session = world->session;
    const int64_t previous = std::exchange(toldCoreUserId, session.coreUserId);
    const bool isNewUser = previous != session.coreUserId;
    const IdentityInfoProviderNotification notification{
        .DataChanges = {.CoreUserId = isNewUser, .SessionKey = true, .SessionInfo = true},
        .LogicChanges = {.CuidChanged = isNewUser,
                         .SessionValid = session.IsValid(),
                         .SessionInvalid = !session.IsValid()},
        .IdentityInfo =
            IdentityInfoProviderIdentityInfo{
                .SessionInfo = {session.coreUserId, previous, KeyOf(session)},
                .AccountInfo = {.EmailVerificationStatus =
                                    IdentityEmailVerificationStatus::EMAIL_VERIFICATION_STATUS_NOT_VERIFIED},
            },
    };
    listeners.Each([notification](const Listener& each) {
      if (Overlap(each.filter, notification.LogicChanges)) each.callback(notification);
    });
  }

  int64_t toldCoreUserId = 0;
  Subscribers<Listener> listeners{*this};
  base::Subscription watching = world->session.changed.Subscribe([this] { OnSessionChanged(); });
};

struct SessionKeyProvider : Module {
  using Api = SessionKeyProviderApi;

  void Start() {
    Serve(Api::subscribe_and_notify, [this](Api::OnChanged callback) {
      const int64_t handle = listeners.Add(callback);
      listeners.NotifyOne(handle, KeyOf(world->session));
      return handle;
    });
    Serve(Api::unsubscribe, [this](int64_t handle) { listeners.Remove(handle); });
    Serve(Api::get, [this] { return KeyOf(world->session); });
    ServeRelease(Api::free_session_key);
    Serve(Api::has_session_key, [this] { return world->session.IsValid(); });
  }

  Subscribers<Api::OnChanged> listeners{*this};
  base::Subscription watching = world->session.changed.Subscribe([this] { listeners.Notify(KeyOf(world->session)); });
};

}  // namespace

EXPORT_MODULE(Identity, identity)
EXPORT_MODULE(IdentityInfoProvider, identity_info_provider)
EXPORT_MODULE(SessionKeyProvider, session_key_provider)

}  // namespace stand_ins
