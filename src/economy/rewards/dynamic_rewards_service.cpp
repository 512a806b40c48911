/*
 * Applies the configured override of a product to its catalog rewards: ModifyRewards picks the
 * entry and Combine carries out its mode.
 */
#include "economy/rewards/dynamic_rewards_service.h"

#include <fmt/core.h>

#include "economy/settings/rewards_settings.h"
#include "framework/logging.h"

namespace economy {
namespace {

std::vector<CatalogItem> Combine(std::vector<CatalogItem> rewards, std::vector<CatalogItem> extras,
                                 DynamicRewardsMode mode) {
  // Without extras the catalog's rewards stay, even in Replace mode, so an empty override can't
  // leave a product with nothing.
  if (extras.empty()) return rewards;
  if (mode == DynamicRewardsMode::Replace) return extras;
  if (mode == DynamicRewardsMode::Merge) {
    // Items are only appended: 100 coins and 50 coins stay two entries.
    rewards.insert(rewards.end(), extras.begin(), extras.end());
  } else {
    framework::ConsoleLog::Error(fmt::format(
        "[DynamicRewardsService] Unexpected DynamicRewardsMode: {}. Returning original rewards.", base::TextOf(mode)));
  }
  return rewards;
}

}  // namespace

std::vector<CatalogItem> DynamicRewardsService::ModifyRewards(const std::string& productId,
                                                              std::vector<CatalogItem> rewards,
                                                              std::string_view candidate) const {
  for (const DynamicProductRewards& entry : Settings::Get<DynamicRewardsSettings>().dynamicStickerRewards) {
    if (entry.productId != productId) continue;
    std::vector<CatalogItem> extras = entry.dynamicRewards;
    if (!candidate.empty()) {
      std::erase_if(extras, [&](const CatalogItem& item) { return item.payload != candidate; });
      // With a candidate, an entry that has no such item is passed over, and a later one for the
      // same product may still match. Without one, the first entry for the product decides, even
      // if empty.
      if (extras.empty()) continue;
    }
    return Combine(std::move(rewards), std::move(extras), entry.rewardsMode);
  }
  return rewards;
}

}  // namespace economy
