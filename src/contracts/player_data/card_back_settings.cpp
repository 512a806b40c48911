/*
 * Describes the card back rows to the JSON reader, looks a row up by card back or part, and lets
 * an override switch card backs on or off without resending the rows.
 */
#include "contracts/player_data/card_back_settings.h"

#include "base/ordered_map.h"

namespace player_data {

SETTINGS_SECTION(CardBackSettings);

DESCRIBE(CardBackSetting) {
  type.FIELD(IsEnabled).FIELD(Id).FIELD(PartsId).FIELD(Parts).FIELD(Category).FIELD(RandomlyRewardable);
  type.FIELD(Asset).FIELD(IconAsset).FIELD(locTitle).FIELD(locDescription).FIELD(locHint);
}

DESCRIBE(CardBackSettings) {
  type.FIELD(unlockLevel).FIELD(genericCardBackIconAsset).FIELD(mysteryCardBackIconAsset).FIELD(cardBacksSettings);
  // Not a field: reading this name calls the setter, which changes the rows already there.
  type.Set<&CardBackSettings::SetIsCardBackEnabledByType>("IsCardBackEnabledByType");
}

const CardBackSetting* CardBackSettings::CardBackSetting(CardBackType type) const {
  for (const auto& row : cardBacksSettings) {
    if (row.Id == type || row.PartsId == type) return &row;
  }
  return nullptr;
}

void CardBackSettings::SetIsCardBackEnabledByType(
    const std::vector<framework::SerializablePair<CardBackType, bool>>& switches) {
  if (switches.empty()) return;
  // The pointers lead into cardBacksSettings itself, so the vector must not grow or shrink until
  // the switches are applied.
  base::OrderedMap<CardBackType, bool*> enabledById;
  for (auto& row : cardBacksSettings) enabledById.Add(row.Id, &row.IsEnabled);
  for (const auto& [id, isEnabled] : switches) {
    if (enabledById.Contains(id)) *enabledById.At(id) = isEnabled;
  }
}

}  // namespace player_data
