/*
 * Passes the game's calls about claims on to the native library through the Wrapper base. Calls
 * that return plain values go through Call, results that the library must free go through Take,
 * and the two events go through Subscribe, whose Subscription is handed to the caller. MakeClaims
 * keeps the class itself hidden behind IClaims.
 */
#include "sdk/commerce/claims.h"

#include "sdk/bridge/wrapper.h"

namespace sdk {
namespace {

struct Claims final : Wrapper<IClaims, ClaimsApi> {
  using Wrapper::Wrapper;

  bool SyncFromServer() override { return Call(Api::sync_from_server); }

  ClaimsGetClaimsResult GetClaims(ClaimsClaimType type) override {
    return Take(Api::get_claims, Api::free_get_claims_result, type);
  }

  Api::Info GetClaimInfo(const std::string& claimId) override {
    // The free function has to belong to the getter beside it: this result has a different one
    // from that of GetClaims.
    return Take(Api::get_claim_info, Api::free_claim_info_result, claimId);
  }

  void DeleteClaim(const std::string& claimId) override { Call(Api::delete_claim, claimId); }

  base::Subscription SubscribeToServerSyncCompleted(ClaimsSyncClaimsCallback callback,
                                                    IThreadDispatcher* dispatcher) override {
    return Subscribe(Api::subscribe_to_server_sync_completed, Api::unsubscribe_from_server_sync_completed, dispatcher,
                     Route<0>("SubscribeToServerSyncCompletedCallback", callback));
  }

  base::Subscription SubscribeToClaimCompleted(ClaimsClaimCompletedCallback callback,
                                               IThreadDispatcher* dispatcher) override {
    return Subscribe(Api::subscribe_to_claim_completed, Api::unsubscribe_from_claim_completed, dispatcher,
                     Route<1>("SubscribeToClaimCompletedCallback", callback));
  }
};

}  // namespace

std::unique_ptr<IClaims> MakeClaims(const Needs& needs) {
  return std::make_unique<Claims>(needs);
}

}  // namespace sdk
