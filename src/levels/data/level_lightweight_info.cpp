/*
 * Condenses a level into its difficulty and a bit mask of the special card types it uses.
 */
#include "levels/data/level_lightweight_info.h"

#include "base/type.h"
#include "levels/data/level_data.h"

namespace levels {

DESCRIBE(CardTypeMask) {
  type.FIELD(lowerBits).FIELD(higherBits);
}

DESCRIBE(LevelLightweightInfo) {
  type.FIELD(difficulty).FIELD(cardTypesUsed);
}

LevelLightweightInfo LevelLightweightInfo::Of(const LevelData& level) {
  LevelLightweightInfo info{level.Difficulty};
  // Cards() merges repeated ids first, so a replaced card leaves no bit behind.
  for (const CardData& card : level.Cards()) {
    if (card.Definition.type != rules::CardType::RegularCard) info.cardTypesUsed.Add(card.Definition.type);
  }
  return info;
}

}  // namespace levels
