#pragma once

#include <cstdint>

#include "base/handlers.h"
#include "contracts/services.h"
#include "framework/context/game_service.h"

namespace sdk {

// The player's account. Once initialized it may still be logged out; a later connection logs it in.
class IIdentityProvider : public virtual framework::IGameService {
 public:
  // After every successful connection, with the core user id.
  base::Handlers<int64_t> OnLoggedIn;

  virtual bool IsLoggedIn() const = 0;
  // This run began without an account.
  virtual bool IsNewUser() const { return false; }
  // Bound to a real login, and not only to this device.
  virtual bool IsStrongAccount() const = 0;
  // 0 while there is none.
  virtual int64_t GetCoreUserId() const = 0;
  bool HasCoreUserId() const { return GetCoreUserId() != 0; }

  // Another user has logged in: the server's player data must replace the device's.
  virtual bool IsFirstStartAfterStrongAccountLogin() const = 0;
  virtual void ResetIsFirstStartAfterStrongAccountLogin() = 0;
};

}  // namespace sdk

SERVICE_GETTER(Identity, sdk::IIdentityProvider)
