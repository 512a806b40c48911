#include "features/stickers/drop_simulation.h"

#include <set>

namespace stickers {
namespace {

using economy::RewardType;

// A chest that pays for itself would be bought for ever.
constexpr size_t mostPacksBought = 10'000;

std::vector<RewardType> OneByOne(const std::vector<economy::SingleReward>& packs) {
  std::vector<RewardType> each;
  for (const economy::SingleReward& pack : packs) {
    if (economy::IsStickerPack(pack.type) && pack.amount > 0) {
      each.insert(each.end(), static_cast<size_t>(pack.amount), pack.type);
    }
  }
  return each;
}

void Count(DropStats& stats, const Sticker& sticker, bool isNew, const StickerCollectionConfig& config) {
  ++stats.totalCount;
  ++stats.totalCounts[sticker.rarity];
  if (isNew) {
    ++stats.uniqueCount;
    return;
  }
  ++stats.duplicateCount;
  ++stats.duplicateCounts[sticker.rarity];
  stats.tokens += config.GetExchangeTokens(sticker.rarity);
}

}  // namespace

DropStats SimulateDrops(StickerCollectionModel& model, const DropRun& run) {
  model.Record().Clear();
  std::vector<RewardType> stack = OneByOne(run.packs);
  if (run.shuffle) base::ShuffleForward(stack, base::SharedRandom());
  const TokenChest chest = model.Config().Chests().empty() ? TokenChest() : model.Config().Chests().back();
  const std::vector<RewardType> inTheChest = OneByOne(chest.packs);

  DropStats stats;
  std::set<StickerReference> owned;
  int32_t spent = 0;
  while (!stack.empty()) {
    const RewardType pack = stack.back();
    stack.pop_back();
    for (const Sticker* sticker : model.DropStickers(pack)) {
      Count(stats, *sticker, owned.insert(sticker->reference).second, model.Config());
    }
    if (inTheChest.empty() || (!run.convert && !stack.empty())) continue;
    while (stats.tokens - spent >= chest.tokenCost && stats.packsBought.size() < mostPacksBought) {
      stack.insert(stack.end(), inTheChest.begin(), inTheChest.end());
      stats.packsBought.insert(stats.packsBought.end(), inTheChest.begin(), inTheChest.end());
      spent += chest.tokenCost;
    }
  }
  return stats;
}

}  // namespace stickers
