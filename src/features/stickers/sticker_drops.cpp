/*
 * Draws a pack's stickers slot by slot, by weight among the drops that still have a candidate.
 * DropStickers keeps one shrinking list of stickers for the whole pack, PoolOf narrows it to what
 * a slot can give, and PickFrom chooses a drop and then a sticker. The record is read but not
 * changed, so the caller has to store the result.
 */
#include "features/stickers/sticker_drops.h"

#include <fmt/core.h>

#include "features/stickers/sticker_record.h"
#include "framework/logging.h"

namespace stickers {
namespace {

struct UsableDrop {
  int32_t weight = 0;
  Stickers candidates{};
};
using Pool = std::vector<UsableDrop>;

Pool PoolOf(const StickerPackContent& slot, const Stickers& left, const StickerCollectionRecord& record,
            bool heedsFilters) {
  Pool pool;
  for (const StickerPackDrop& drop : slot.droptable) {
    // A negative weight counts as 0.
    UsableDrop usable{std::max(drop.weight, 0)};
    std::ranges::copy_if(left, std::back_inserter(usable.candidates), [&](const Sticker* sticker) {
      const StickerStatus status = record.GetStickerStatus(sticker->reference);
      return sticker->rarity == drop.rarity && HasFlagFast(status, heedsFilters ? drop.filter : anyStatus);
    });
    // A drop without candidates stays out, so its weight takes no share of the draw and PickFrom
    // never meets an empty list.
    if (!usable.candidates.empty()) pool.push_back(std::move(usable));
  }
  return pool;
}

const Sticker* PickFrom(const Pool& pool, base::IRandom& random) {
  const ptrdiff_t index = base::PickWeighted(pool, [](const UsableDrop& drop) { return drop.weight; }, random);
  // A negative index means that no drop was picked by weight, and the last one in the pool is
  // used. Within a drop the candidates are equally likely.
  const Stickers& candidates = (index < 0 ? pool.back() : pool[static_cast<size_t>(index)]).candidates;
  return candidates[static_cast<size_t>(random.Next(static_cast<int32_t>(candidates.size())))];
}

}  // namespace

Stickers DropStickers(const StickerPack& pack, const Stickers& collection, const StickerCollectionRecord& record,
                      base::IRandom& random) {
  Stickers drawn;
  Stickers left = collection;
  for (size_t index = 0; index < pack.contents.size(); ++index) {
    const StickerPackContent& slot = pack.contents[index];
    for (int32_t draw = 1; draw <= slot.quantity; ++draw) {
      Pool pool = PoolOf(slot, left, record, true);
      if (pool.empty()) pool = PoolOf(slot, left, record, false);
      if (pool.empty()) {
        framework::Log::Error(fmt::format("[StickerCollection] Drop pool is empty! Pack: {0}#{1}-{2}",
                                          base::TextOf(pack.type), index, draw));
        continue;
      }
      drawn.push_back(PickFrom(pool, random));
      // `left` is shared by the slots, so a sticker drawn here is gone for later slots too.
      std::erase_if(left, [&](const Sticker* each) { return each->reference == drawn.back()->reference; });
    }
  }
  return drawn;
}

}  // namespace stickers
