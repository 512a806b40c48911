/*
 * Answers identity queries from public fields that a test sets directly; the strong-account answer
 * is fixed at false.
 */
#pragma once

#include "sdk/host/identity_provider.h"

namespace sdk {

// Says what its fields say.
struct MockedIdentityProvider final : IIdentityProvider {
  bool IsLoggedIn() const override { return isLoggedIn; }
  bool IsStrongAccount() const override { return false; }
  int64_t GetCoreUserId() const override { return coreUserId; }
  bool IsFirstStartAfterStrongAccountLogin() const override { return isFirstStartAfterChangingUser; }
  // Changes the field itself, so the query above returns false from then on until a test sets it
  // again.
  void ResetIsFirstStartAfterStrongAccountLogin() override { isFirstStartAfterChangingUser = false; }
  bool IsInitialized() const override { return true; }
  base::Routine Initialize() override { return {}; }

  bool isLoggedIn = true;
  int64_t coreUserId = 0;
  bool isFirstStartAfterChangingUser = false;
};

}  // namespace sdk
