/*
 * Prepares the gifts of the wheel and draws one by weight. Items and weights are built from the
 * same list in the same order, so the index drawn from the weights also finds the item.
 */
#include "features/shop/screen/free_gift.h"

#include <algorithm>
#include <numeric>

#include "base/lists.h"
#include "base/random.h"
#include "base/text.h"
#include "economy/player_level.h"
#include "features/shop/product_views.h"
#include "player_data/settings/shop_settings.h"

namespace shop {
namespace {

bool IsItemLocked(rules::ItemType type) {
  const auto* lock = base::FindBy(Settings::ShopSettings().lockedItems, &player_data::ItemsLockedData::item,
                                  economy::ToRewardType(type));
  // A type without an entry is never locked. With levelUnlock 20, level 19 is locked and level 20
  // is not.
  return lock && economy::MainLevelOrdinal() < lock->levelUnlock;
}

}  // namespace

std::vector<rules::InventoryItem> GetAllGiftInventoryItems(const std::vector<economy::CatalogItem>& gifts) {
  const rules::InventoryItem defaultGift = economy::ToItem(Settings::ShopSettings().defaultFreeGift);
  std::vector<rules::InventoryItem> items;
  for (const economy::CatalogItem& gift : gifts) {
    items.push_back(AsShown(IsItemLocked(gift.itemType) ? defaultGift : gift.ToInventoryItem()));
  }
  return items;
}

std::vector<int32_t> WeightsOf(const std::vector<economy::CatalogItem>& gifts) {
  std::vector<int32_t> weights;
  for (const economy::CatalogItem& gift : gifts) {
    weights.push_back(std::max(base::ParseInt32(gift.payload).value_or(0), 0));
  }
  return weights;
}

size_t GiftIndexFor(const std::vector<int32_t>& weights, int64_t roll) {
  int64_t sum = 0;
  // Weights 10, 0, 90 give the sums 10 and 10, so rolls 0 to 10 take index 0. The last gift isn't
  // summed: it takes the rest, here 11 to 99. The list must not be empty.
  for (size_t index = 0; index + 1 < weights.size(); ++index) {
    sum += weights[index];
    if (sum >= roll) return index;
  }
  return weights.size() - 1;
}

size_t GetRandomIndex(const std::vector<int32_t>& weights) {
  // Summed in 64 bits, as a few large weights overflow 32. A total of 0 gives roll 0, and so the
  // first gift.
  const int64_t total = std::accumulate(weights.begin(), weights.end(), int64_t{0});
  return GiftIndexFor(weights, total > 0 ? base::NextLong(base::SharedRandom(), 0, total) : 0);
}

}  // namespace shop
