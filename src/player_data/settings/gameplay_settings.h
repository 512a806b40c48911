#pragma once

#include "contracts/settings.h"
#include "rules/economy/item_type.h"

namespace player_data {

struct GameplaySettings : virtual base::Object {
  static void Describe(base::Describing<GameplaySettings>& type);

  // The level ordinal from which an item is available; the largest number for one that never is.
  int32_t BoosterAvailableAtLevel(rules::ItemType boosterType) const;

  // Cards react when the finger comes down, not when it lets go.
  bool CardInteractionOnTapDown = true;
  bool LoseStreakPopupEnabled = false;
  // Wildcard, lollipop and more cards call attention to themselves when no move is left.
  bool PreQuitBoosterHighlightsEnabled = false;
  // Nothing reads these two.
  bool UseFixedSeed = false;
  int32_t FixedSeed = 0;
  bool RigStockpileByLevel = true;
  int32_t ColorBombAvailableAtOrdinal = 26;
  int32_t UfoAvailableAtOrdinal = 45;
  int32_t Plus2AvailableAtOrdinal = 70;
  int32_t FreeEntryAvailableAtOrdinal = 1;
  // The colour bomb lies at least this far from the ends of the stock pile, or at the default place in a short one.
  int32_t ColorbombOffsetFromStockpileStart = 0;
  int32_t ColorbombOffsetFromStockpileEnd = 0;
  int32_t ColorbombDefaultOffset = 0;
  // The last level with idle hints.
  int32_t HintsDisabledAtOrdinal = 25;
};

}  // namespace player_data

SETTINGS_GETTER(Gameplay, player_data::GameplaySettings)
