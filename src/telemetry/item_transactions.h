#pragma once
// Reports what the game grants on the client. The SDK reports purchases and the server's grants itself.

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "base/id.h"
#include "base/text.h"
#include "contracts/economy/game_feature.h"
#include "contracts/economy/reward_bundle.h"
#include "rules/economy/inventory_item.h"
#include "rules/economy/item_transaction_context.h"
#include "telemetry/tracking_service.h"

namespace telemetry {

struct ItemTransaction {
  rules::ItemType itemType{};
  int64_t amount = 0;
  int64_t balance = 0;
  economy::GameFeature feature{};
  base::OptionalText featureDetails;
  int32_t progression = 0;
  // An empty one is replaced by a new one; an absent one stays absent.
  base::OptionalText transactionRef = "";
  economy::TransactionType type = economy::TransactionType::ClientSideReward;
  base::OptionalText details;
  int64_t gameRoundId = 0;
};

// Answers the reference that was sent.
base::OptionalText TrackItemTransaction7(ITrackingService& tracking, const ItemTransaction& transaction);
// After the grant: one transaction for each item, all under one reference.
void TrackRewardsTransactions(ITrackingService& tracking, economy::GameFeature feature,
                              const economy::RewardBundle& rewards, const base::OptionalText& details,
                              const base::OptionalText& featureDetails, const base::OptionalText& transactionRef);
void TrackTLBTransactions(ITrackingService& tracking, rules::ItemType booster,
                          const rules::ItemTransactionContext& context);

// Made from the time: two in one millisecond are equal.
std::string GenerateTransactionRef();
// The same for a season and tier as long as the process lives.
std::string SeasonPassTransactionRef(base::Id seasonId, int32_t tier);
// In seconds; 0 for all but time-limited boosters.
int64_t DurationForItemType(rules::ItemType item);

// Notes in the details which rewards were meant, where others were given in their place.
base::OptionalText AddReplacementsInDetailsIfNeeded(const base::OptionalText& details,
                                                    const std::vector<rules::InventoryItem>& replacedRewards);
std::string ReplacedRewardsBuilder(const std::vector<rules::InventoryItem>& replacedRewards);
// The members of two JSON objects in one.
std::string JoinJson(std::string_view first, std::string_view second);

}  // namespace telemetry
