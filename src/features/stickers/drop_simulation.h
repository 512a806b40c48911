#pragma once
// For whoever tunes a collection: what so many packs would bring a player who begins with nothing.

#include <map>

#include "features/stickers/sticker_model.h"

namespace stickers {

struct DropStats {
  std::map<StickerRarity, int32_t> totalCounts{};
  std::map<StickerRarity, int32_t> duplicateCounts{};
  int32_t totalCount = 0;
  int32_t uniqueCount = 0;
  int32_t duplicateCount = 0;
  // All that were earned, spent or not.
  int32_t tokens = 0;
  std::vector<economy::RewardType> packsBought{};
};

struct DropRun {
  // The last is opened first.
  std::vector<economy::SingleReward> packs{};
  bool shuffle = false;
  // Tokens buy the last chest as soon as they can; otherwise only when no pack is left.
  bool convert = false;
};

// Empties the player's album.
DropStats SimulateDrops(StickerCollectionModel& model, const DropRun& run);

}  // namespace stickers
