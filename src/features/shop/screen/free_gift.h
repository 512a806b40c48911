#pragma once
// The gifts of the shop's wheel, and the draw among them.

#include <cstdint>
#include <vector>

#include "contracts/economy/product.h"

namespace shop {

// As the wheel shows and gives them: one that the player's level hasn't unlocked is the default gift.
std::vector<rules::InventoryItem> GetAllGiftInventoryItems(const std::vector<economy::CatalogItem>& gifts);

// A gift's payload is its weight. One that is negative or no number counts as 0.
std::vector<int32_t> WeightsOf(const std::vector<economy::CatalogItem>& gifts);
// The first whose weight, with all before it, reaches the roll. So the first gift has one more chance than its weight.
size_t GiftIndexFor(const std::vector<int32_t>& weights, int64_t roll);
size_t GetRandomIndex(const std::vector<int32_t>& weights);

}  // namespace shop
