/*
 * Describes how config data fills the stickers, sets and packs, and tells whether a set holds a
 * sticker.
 */
#include "features/stickers/sticker.h"

#include <algorithm>

#include "base/believable.h"
#include "base/type.h"

namespace stickers {

DESCRIBE(Sticker) {
  type.KeysOnly().FIELD(reference).FIELD(rarity).FIELD(sprite).FIELD(nameKey);
}

DESCRIBE(StickerSet) {
  type.KeysOnly().FIELD(titleKey).FIELD(faceSprite).FIELD(sideSprite);
  type.FIELD(reward, {.key = "Reward"}).FIELD(stickers);
}

// Compares references and not addresses, so a copy of a sticker is found too. The pointer must not
// be null.
bool StickerSet::Holds(const Sticker* sticker) const {
  return std::ranges::count(stickers, sticker->reference, &Sticker::reference) > 0;
}

DESCRIBE(StickerPackDrop) {
  type.FIELD(filter, {.key = "Filter"}).FIELD(rarity, {.key = "Rarity"}).FIELD(weight, {.key = "Weight"});
}

DESCRIBE(StickerPackContent) {
  type.FIELD(quantity, {.key = "Quantity"}).FIELD(droptable, {.key = "Droptable"});
}
// The limit is for each content, so a pack with two of them may give up to 24 stickers.
LIMITS(StickerPackContent, {"quantity", 0, 12});

DESCRIBE(StickerPack) {
  type.KeysOnly().FIELD(type, {.key = "Type"}).FIELD(reference).FIELD(referenceUI);
  type.FIELD(contents, {.key = "Contents"});
}

}  // namespace stickers
