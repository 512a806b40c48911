#pragma once

#include "base/enum.h"
#include "framework/persistence/persisted.h"
#include "sdk/host/identity_provider.h"
#include "sdk/native_allocations.h"

namespace sdk {

class IYstraService;

ENUM(LoginType, None = 0, NewUser = 1, NewLoginWithDifferentUser = 2, StandardLogin = 3)

struct IdentityUserData : framework::IClientOnlyData {
  static void Describe(base::Describing<IdentityUserData>& type);

  bool firstStartAfterChangingUser = false;
  int64_t changedFrom = 0;
  int64_t changedTo = 0;
  // The account that was changed from.
  bool isLastDeleted = false;
  // Whom the game last heard of.
  int64_t lastUser = 0;
  // While the page is open on which the player can delete the account, another user means that it is gone.
  bool isDeletionPageOpen = false;
};

// Connects at the start, follows the session, and restarts the game when another user logs in.
class YstraIdentityProvider final : public IIdentityProvider,
                                    public virtual base::IDisposable,
                                    private framework::ServiceWithPersistedData<IdentityUserData> {
 public:
  YstraIdentityProvider(IYstraService& ystra, framework::Persisted<IdentityUserData> data)
      : ServiceWithPersistedData(data), ystra(ystra) {}

  bool IsLoggedIn() const override { return isLoggedIn; }
  bool IsNewUser() const override { return isNewUser; }
  bool IsStrongAccount() const override { return isStrongAccount; }
  int64_t GetCoreUserId() const override { return coreUserId; }
  bool IsFirstStartAfterStrongAccountLogin() const override { return Data().firstStartAfterChangingUser; }
  void ResetIsFirstStartAfterStrongAccountLogin() override;
  // Opens the account screens, if there is an account.
  void ShowVastholdAccount();
  void SetDeletionPageOpen(bool isOpen);

  bool IsInitialized() const override { return isInitialized; }
  // Waits three seconds for the login at most.
  base::Routine Initialize() override;
  void Dispose() override;

 private:
  struct IdentitySubscription {
    int64_t handle = 0;
    NativeAllocationsHandler handler;
  };

  void Connect();
  void OnConnected();
  void TakeUserAndLoginType();
  void RestartForOtherUser(int64_t previousId);

  IYstraService& ystra;
  IdentitySubscription connection;
  IdentitySubscription sessionExpiry;
  int64_t coreUserId = 0;
  LoginType loginType = LoginType::None;
  bool isNewUser = false;
  bool restartPending = false;
  bool isLoggedIn = false;
  bool isStrongAccount = false;
  bool isInitialized = false;
};

}  // namespace sdk
