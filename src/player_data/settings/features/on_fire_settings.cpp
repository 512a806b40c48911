/*
 * Fills the booster stages with defaults and lets JSON or a caller replace them. Readers get plain
 * inventory items, converted from the serializable form at each call.
 */
#include "player_data/settings/features/on_fire_settings.h"

#include "base/type.h"

namespace player_data {

SETTINGS_SECTION(OnFireSettings);

DESCRIBE(OnFireSettings) {
  type.FIELD(enabled).FIELD(availableFromLevel).FIELD(schedule).FIELD(numberOfStages).FIELD(requiredBetupMultiplier);
  // With pairs the map is read from a list of keys and a list of values, where the first key
  // belongs to the first value.
  type.FIELD(stageBoostersMap, {.pairs = true});
}

OnFireSettings::OnFireSettings() {
  const economy::SerializableItemWithQuantity plus2(rules::ItemType::Plus2PreGameBooster, 1);
  const economy::SerializableItemWithQuantity wildCard(rules::ItemType::WildCard, 1);
  const economy::SerializableItemWithQuantity ufo(rules::ItemType::UfoPreGameBooster, 1);
  stageBoostersMap = {
      {1, {plus2}}, {2, {plus2}}, {3, {plus2, wildCard}}, {4, {plus2, wildCard}}, {5, {plus2, wildCard, ufo}}};
}

std::vector<rules::InventoryItem> OnFireSettings::GetBoostersForStage(int32_t stage) const {
  // Checked first, so that At is reached only with a stage that exists.
  if (!stageBoostersMap.Contains(stage)) return {};
  std::vector<rules::InventoryItem> items;
  for (const auto& booster : stageBoostersMap.At(stage)) items.push_back(booster.ToItem());
  return items;
}

void OnFireSettings::SetBoostersForStage(int32_t stage, const std::vector<rules::InventoryItem>& boosters) {
  // Both forms of the item convert into each other, so what is set here comes back from
  // GetBoostersForStage.
  stageBoostersMap[stage] = std::vector<economy::SerializableItemWithQuantity>(boosters.begin(), boosters.end());
}

}  // namespace player_data
