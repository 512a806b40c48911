/*
 * Turns accepted claims of two campaign types into rewards to show the player. A completed server
 * sync starts the work: Harvest collects the items in unshown and the claim ids in
 * harvestedClaims, then OnSyncCompleted deletes those claims, has the inventory sync and announces
 * the grants. Connect has to come first, since it sets the claims module that the other methods
 * use unchecked.
 */
#include "economy/grants/claims_service.h"

#include <fmt/core.h>

#include "base/numbers.h"
#include "base/text.h"
#include "contracts/economy/inventory_service.h"
#include "economy/home_events.h"
#include "sdk/commerce/claims.h"
#include "sdk/host/promotion_events.h"
#include "sdk/ystra.h"

namespace economy {

using namespace native;
using base::TextOf;
using framework::Log;

base::Routine ClaimsService::Connect() {
  co_yield Ready(deeplinks);
  claims = &Required(needs.sdk()->Claims(), "Claims");
  subscriptions +=
      claims->SubscribeToServerSyncCompleted([this](ClaimsOperationStatus status) { OnSyncCompleted(status); });
  subscriptions +=
      claims->SubscribeToClaimCompleted([this](const std::string& id, ClaimsOperationStatus status, int32_t code) {
        // Only logged; rewards are picked up when a sync completes.
        Note("ClaimCompletedCallback",
             fmt::format("claimId: {}, status: {}, errorCodeFromGame: {}", id, TextOf(status), code));
      });
  subscriptions += bus.Listen<sdk::PromotionsBrazeInAppMessageEvent>([this](const auto& event) {
    Log::Info(fmt::format("[ClaimsService.OnPromotionsBrazeInAppMessageEvent] currentPlacement: {}, currentEvent: {}",
                          TextOf(event.CurrentPlacement), TextOf(event.CurrentEvent)));
    // A click elsewhere than at home starts no sync here.
    if (event.CurrentEvent == PromotionsBrazeEvent::YSTRA_PROMOTIONS_BRAZE_EVENT_PROMOTION_CLICKED && IsAtHome())
      Sync();
  });
}

void ClaimsService::AskServer() {
  claims->SyncFromServer();
}

void ClaimsService::OnSyncCompleted(ClaimsOperationStatus status) {
  // Nothing is harvested or deleted after an error, so the claims are left for a later sync that
  // succeeds.
  if (status != ClaimsOperationStatus::YSTRA_CLAIMS_OPERATION_STATUS_SUCCESS) {
    return Log::Warning("ClaimsService.ClaimsServerSyncCompletedCallback, error status: " + TextOf(status));
  }
  size_t count = HarvestAll(ClaimsClaimType::YSTRA_CLAIMS_TYPE_REWARD_HUB_GIFTING_CAMPAIGN);
  count += HarvestAll(ClaimsClaimType::YSTRA_CLAIMS_TYPE_REWARD_HUB_REDEEM_CAMPAIGN);
  Note("ClaimsServerSyncCompletedCallback", fmt::format("claimItemsCount: {}", count));
  NoteUnshown();
  // The exchange empties the list, so the next sync starts with none of these ids. This comes
  // before the check of the count because an accepted claim without items adds 0 but is still
  // deleted.
  for (const std::string& id : std::exchange(harvestedClaims, {})) claims->DeleteClaim(id);
  // Without items there is nothing to fetch or announce.
  if (count == 0) return;
  Services::Inventory().SyncServerInventory();
  AnnounceGrants();
}

size_t ClaimsService::HarvestAll(ClaimsClaimType type) {
  size_t count = 0;
  for (const Text& id : claims->GetClaims(type).ClaimIds) count += Harvest(id.value_or(""));
  Note("GetClaimsByType", fmt::format("claimType: {}, rewardItemsCount: {}", TextOf(type), count));
  return count;
}

size_t ClaimsService::Harvest(const std::string& claimId) {
  const auto claim = claims->GetClaimInfo(claimId);
  // A claim that is missing or not accepted counts 0 and stays out of harvestedClaims, so it is
  // not deleted.
  if (!claim || claim->ClaimState != ClaimsClaimState::YSTRA_CLAIMS_STATE_ACCEPTED) {
    Log::Warning("ClaimsService.ClaimRewardItems, claimInfo.ClaimState: " + (claim ? TextOf(claim->ClaimState) : ""));
    return 0;
  }
  // A claim without parameters is treated as one with the default, made here on the spot.
  const std::vector<ClaimsItem> items = claim->Parameters.value_or(ClaimsMakeClaimParameters()).Items;
  Note("ClaimRewardItems", fmt::format("parameters.Items: {}", items.size()));
  for (const auto& [typeCode, payload, amount] : items) {
    const rules::InventoryItem item{static_cast<rules::ItemType>(base::Low32(typeCode)), amount};
    unshown.items.emplace_back(item);
    Note("ClaimRewardItems", fmt::format("payload: {}, inventoryItem: {}", payload.value_or(""), item.ToString()));
  }
  harvestedClaims.push_back(claimId);
  // This is the total over the claims so far, while the return value covers this claim alone.
  // Starting from an empty list, claims of 2 and 3 items log 2 and then 5, but return 2 and 3.
  Note("ClaimRewardItems", fmt::format("rewardItems.Count: {}", unshown.items.size()));
  TakePopupPrefix(*claim);
  return items.size();
}

// The first matching key of a claim wins. Among several claims the last one with the key wins,
// since unshown holds a single prefix; a claim without it leaves the earlier prefix in place.
void ClaimsService::TakePopupPrefix(const ClaimsClaimInfo& claim) {
  for (const auto& [key, value] : claim.HandlerMetadata) {
    Log::Warning(fmt::format("ClaimsService.TryFindCustomPopupPrefixValue, key: {}, value: {}", key.value_or(""),
                             value.value_or("")));
    if (key != "CustomPopupPrefix") continue;
    unshown.customPopupPrefix = value;
    return;
  }
}

}  // namespace economy
