/*
 * Ties the gameplay settings to their JSON names and answers from which level an item is
 * available. Some levels are fixed in the code, the others come from this section or from the card
 * back settings.
 */
#include "player_data/settings/gameplay_settings.h"

#include "base/type.h"
#include "contracts/economy/item_kinds.h"
#include "contracts/player_data/card_back_settings.h"

namespace player_data {

SETTINGS_SECTION(GameplaySettings);

DESCRIBE(GameplaySettings) {
  type.FIELD(CardInteractionOnTapDown).FIELD(LoseStreakPopupEnabled).FIELD(PreQuitBoosterHighlightsEnabled);
  type.FIELD(UseFixedSeed).FIELD(FixedSeed).FIELD(RigStockpileByLevel);
  type.FIELD(ColorBombAvailableAtOrdinal).FIELD(UfoAvailableAtOrdinal).FIELD(Plus2AvailableAtOrdinal);
  type.FIELD(FreeEntryAvailableAtOrdinal);
  type.FIELD(ColorbombOffsetFromStockpileStart).FIELD(ColorbombOffsetFromStockpileEnd).FIELD(ColorbombDefaultOffset);
  type.FIELD(HintsDisabledAtOrdinal);
}

int32_t GameplaySettings::BoosterAvailableAtLevel(rules::ItemType boosterType) const {
  // Goes before the switch, which has no case for card backs or their parts and would report them
  // as never available.
  if (economy::IsCardBack(boosterType) || economy::IsCardBackPart(boosterType)) {
    return Settings::CardBackSettings().unlockLevel;
  }
  switch (boosterType) {
    case rules::ItemType::Coins:
      return 1;
    case rules::ItemType::Undo:
      return 4;
    case rules::ItemType::WildCard:
      return 7;
    case rules::ItemType::FreeEntry:
      // Reads the registered section and not this object's members, so a separate GameplaySettings
      // with other values gives the same answer.
      return Settings::Gameplay().FreeEntryAvailableAtOrdinal;
    case rules::ItemType::UfoPreGameBooster:
      return Settings::Gameplay().UfoAvailableAtOrdinal;
    case rules::ItemType::ColorBombPreGameBooster:
      return Settings::Gameplay().ColorBombAvailableAtOrdinal;
    case rules::ItemType::Plus2PreGameBooster:
      return Settings::Gameplay().Plus2AvailableAtOrdinal;
    default:
      // A new item type ends up here until it gets a case above.
      return INT32_MAX;
  }
}

}  // namespace player_data
