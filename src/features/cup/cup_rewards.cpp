/*
 * Turns the candidates of the stages' products into a table of items by stage and rank, and
 * answers what a place in a stage pays. The constructor finds the products by their configured
 * names, AddStage fills the table, and the lookup falls back on the entry for the eliminated. A
 * stage that isn't in the table pays nothing.
 */
#include "features/cup/cup_rewards.h"

#include <algorithm>
#include <charconv>

#include "base/text.h"
#include "features/cup/cup_config.h"
#include "features/cup/cup_log.h"

namespace cup {
namespace {

constexpr int32_t eliminated = 0;

std::optional<int32_t> RankOfCandidate(std::string_view name) {
  constexpr std::string_view prefix = "Rank";
  if (name == "Eliminated") return eliminated;
  if (!name.starts_with(prefix)) return {};
  int32_t rank = 0;
  const char* end = name.data() + name.size();
  const auto [rest, error] = std::from_chars(name.data() + prefix.size(), end, rank);
  // The number must reach to the end of the name: "Rank12" gives 12, while "Rank2x" stops at the x
  // and "Rank" has no number, so both give nothing.
  return error == std::errc() && rest == end ? std::optional(rank) : std::nullopt;
}

}  // namespace

RavUriroTournamentRewards::RavUriroTournamentRewards(const RavUriroTournamentConfig& config,
                                                     const std::vector<economy::Product>& products,
                                                     const std::vector<CupStagePtr>& stages) {
  for (const CupStagePtr& stage : stages) {
    const std::string productId = config.StageProductName(stage->Name);
    const auto product = std::ranges::find(products, productId, &economy::Product::Id);
    // Comes first, so that a stage without a product name isn't reported as a gap in the catalog.
    if (productId.empty()) {
      LogWarning("RavUriroTournamentRewards: No reward product specified for stage '" + stage->Name + "'");
    } else if (product == products.end()) {
      LogWarning("RavUriroTournamentRewards: Missing reward product '" + productId + "' in catalog.");
    } else {
      AddStage(stage->Id, *product);
    }
  }
}

void RavUriroTournamentRewards::AddStage(Id stageId, const economy::Product& product) {
  bool hasUnknownNames = false;
  for (const auto& [name, items] : product.Deliverables) {
    const std::optional<int32_t> rank = RankOfCandidate(name);
    // The first candidate for a rank wins. A misspelled one is skipped, and the others still pay.
    if (rank) rewardsByStageAndRank.try_emplace({stageId, *rank}, economy::ToInventoryItems(items));
    hasUnknownNames = hasUnknownNames || !rank;
  }
  if (!hasUnknownNames) return;
  framework::Log::Error(
      "RavUriroTournamentRewards: Mismatch in candidate names and parsed rewards. Possible typo in candidate names: " +
      base::Join(product.GetCandidateNames(), ", "));
}

std::vector<rules::InventoryItem> RavUriroTournamentRewards::RewardsForStageAndRank(Id stageId, int32_t rank) const {
  // With entries for "Rank1" and "Eliminated", rank 2 finds nothing under 2 and gets the items
  // under 0.
  for (const int32_t position : {rank, eliminated}) {
    const auto found = rewardsByStageAndRank.find({stageId, position});
    if (found != rewardsByStageAndRank.end()) return found->second;
  }
  return {};
}

}  // namespace cup
