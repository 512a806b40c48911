#pragma once

#include "economy/grants/server_grants_service.h"
#include "native/commerce/claims.h"

namespace sdk {
struct IClaims;
}

namespace economy {

// Notices the gifts of the server's campaigns. The server credits their items itself: this only has the inventory
// fetch them and the player see them.
class ClaimsService final : public IClaimsService, public ServerGrantsService {
 public:
  ClaimsService(Prerequisites needs, framework::IEventBus& bus, const framework::IGameService& deeplinks)
      : ServerGrantsService("ClaimsService", "SyncFromServer", ui::GenericGrantedRewardsPopupType::Claim,
                            std::move(needs), bus),
        deeplinks(deeplinks) {}

 private:
  base::Routine Connect() override;
  void AskServer() override;
  void OnSyncCompleted(native::ClaimsOperationStatus status);
  // Both answer how many items they found.
  size_t HarvestAll(native::ClaimsClaimType type);
  size_t Harvest(const std::string& claimId);
  void TakePopupPrefix(const native::ClaimsClaimInfo& claim);

  std::vector<std::string> harvestedClaims;
  const framework::IGameService& deeplinks;
  sdk::IClaims* claims = nullptr;
};

}  // namespace economy
