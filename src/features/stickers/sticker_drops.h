#pragma once

#include "base/random.h"
#include "features/stickers/sticker.h"

namespace stickers {

class StickerCollectionRecord;

// Draws what one pack holds, and records nothing. No sticker comes twice, so a pack may fall short. Where no drop's
// filter leaves a candidate, the filters are dropped.
Stickers DropStickers(const StickerPack& pack, const Stickers& collection, const StickerCollectionRecord& record,
                      base::IRandom& random);

}  // namespace stickers
