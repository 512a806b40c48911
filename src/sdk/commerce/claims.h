/*
 * Offers the game its claims from the server. Reads answer by return value, while the end of a
 * sync and the completion of a claim arrive through callbacks. The Subscription belongs to the
 * caller, and the dispatcher is null unless one is given.
 */
#pragma once

#include "native/commerce/claims.h"
#include "sdk/ystra_module.h"

namespace sdk {

using ClaimsSyncClaimsCallback = std::function<void(ClaimsOperationStatus)>;
using ClaimsClaimCompletedCallback =
    std::function<void(const std::string& claimId, ClaimsOperationStatus, int32_t errorCodeFromGame)>;

// Grants that the server has made to the player.
struct IClaims : public virtual IYstraModule {
  // The status of the sync is not in this bool; it comes through SubscribeToServerSyncCompleted.
  virtual bool SyncFromServer() = 0;
  virtual ClaimsGetClaimsResult GetClaims(ClaimsClaimType type) = 0;
  virtual std::optional<ClaimsClaimInfo> GetClaimInfo(const std::string& claimId) = 0;
  virtual void DeleteClaim(const std::string& claimId) = 0;
  virtual base::Subscription SubscribeToServerSyncCompleted(ClaimsSyncClaimsCallback callback,
                                                            IThreadDispatcher* dispatcher = nullptr) = 0;
  virtual base::Subscription SubscribeToClaimCompleted(ClaimsClaimCompletedCallback callback,
                                                       IThreadDispatcher* dispatcher = nullptr) = 0;
};

std::unique_ptr<IClaims> MakeClaims(const Needs& needs);

}  // namespace sdk
