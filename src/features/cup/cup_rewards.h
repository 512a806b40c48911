#pragma once

#include <map>

#include "contracts/economy/product.h"
#include "features/cup/api/cup_stage.h"

namespace cup {

class RavUriroTournamentConfig;

// The rank of a player who is out, or whose rank nobody knows. No product lists it.
inline constexpr int32_t knockedOutRank = 9999;

// What each stage pays. A stage's product has the candidates "Rank1", "Rank2" and so on, and perhaps "Eliminated".
class RavUriroTournamentRewards {
 public:
  RavUriroTournamentRewards() = default;
  // What is missing or misspelled is logged, and pays nothing.
  RavUriroTournamentRewards(const RavUriroTournamentConfig& config, const std::vector<economy::Product>& products,
                            const std::vector<CupStagePtr>& stages);

  // A rank without a candidate gets what the eliminated do, which may be nothing.
  std::vector<rules::InventoryItem> RewardsForStageAndRank(Id stageId, int32_t rank) const;

 private:
  void AddStage(Id stageId, const economy::Product& product);

  std::map<std::pair<Id, int32_t>, std::vector<rules::InventoryItem>> rewardsByStageAndRank;
};

}  // namespace cup
