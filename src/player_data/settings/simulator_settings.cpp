/*
 * Answers what the rules ask of the settings, from three places. Prices and tuning come from the
 * economy, streak and colorbomb values from their own sections, and the rigging chances from this
 * section's fields. Those lookups happen at the call and nothing is cached here, so a caller sees
 * the current values. For rigging, a row is first sought by level, and the general lists step in
 * where the row has nothing to say.
 */
#include "player_data/settings/simulator_settings.h"

#include "base/errors.h"
#include "base/type.h"
#include "contracts/economy/level_economy.h"
#include "player_data/settings/gameplay_settings.h"
#include "player_data/settings/streak_settings.h"

namespace player_data {
namespace {

const economy::ILevelEconomy& Economy() {
  return Settings::Get<economy::ILevelEconomy>();
}

class ColorbombSettings final : public rules::IColorbombSettings {
 public:
  int32_t ColorbombOffsetFromStockpileStart() const override {
    return Settings::Gameplay().ColorbombOffsetFromStockpileStart;
  }
  int32_t ColorbombOffsetFromStockpileEnd() const override {
    return Settings::Gameplay().ColorbombOffsetFromStockpileEnd;
  }
  int32_t ColorbombDefaultOffset() const override { return Settings::Gameplay().ColorbombDefaultOffset; }
};

}  // namespace

SETTINGS_SECTION(SimulatorSettings);

DESCRIBE(DrawDrawRiggedCardChanceByLevel) {
  type.FIELD(MaxLevel).FIELD(RiggedCardChance).FIELD(EgpRiggingChance);
}

DESCRIBE(SimulatorSettings) {
  type.FIELD(egpRiggingMode).FIELD(drawDrawRiggedCardChance).FIELD(drawDrawRiggedCardChanceByLevel);
  type.FIELD(egpRiggedCardChanceFirstUse).FIELD(shufflingStrategy).FIELD(forcedSeedForLevels);
}

int32_t SimulatorSettings::NumberOfCardsYouGetWhenYouBuyCards() const {
  return Economy().LevelTuning().endGameNumberOfCardsWhenBuyingCards;
}

const rules::IStreakSettings& SimulatorSettings::GetStreakSettings() const {
  return Settings::Streak();
}

rules::Currency SimulatorSettings::GetCurrencyRewardCardReward() const {
  return Economy().GetCurrencyRewardCardReward();
}

rules::Currency SimulatorSettings::GetGameStartCost() const {
  return Economy().GetGameStartCost();
}

rules::Currency SimulatorSettings::GetItemCost(rules::ItemType item, int32_t purchaseOrdinal) const {
  switch (item) {
    case rules::ItemType::WildCard:
      return Economy().GetWildCardCost(purchaseOrdinal);
    case rules::ItemType::ExtraCards:
      return Economy().GetEGPCost(purchaseOrdinal);
    case rules::ItemType::Undo:
      return Economy().GetUndoCost(purchaseOrdinal);
    case rules::ItemType::Lollipop:
      return Economy().GetLollipopCost(purchaseOrdinal);
    // An item without a price here is an error and not free, so a new purchasable type needs its
    // own case.
    default:
      throw base::ArgumentOutOfRangeError("item", base::TextOf(item) + " is not sold in a level.");
  }
}

const rules::IColorbombSettings& SimulatorSettings::GetColorbombSettings() const {
  // The caller gets a reference, so the object must outlive the call. It has no state and can be
  // shared.
  static const ColorbombSettings settings;
  return settings;
}

// The first row whose MaxLevel lies above the level wins, so the bound itself is excluded. With
// rows for 10 and 20, level 9 takes the first, level 10 the second, and level 20 none. The pointer
// leads into the list and is void once the list changes.
const DrawDrawRiggedCardChanceByLevel* SimulatorSettings::GetRiggingChancesForLevel(int32_t levelOrdinal) const {
  for (const auto& row : drawDrawRiggedCardChanceByLevel) {
    if (levelOrdinal < row.MaxLevel) return &row;
  }
  return nullptr;
}

std::vector<int32_t> SimulatorSettings::GetRegularCardsRiggingChances(int32_t levelOrdinal) const {
  // The gameplay switch turns off the rows for regular cards alone; the EGP chances below don't
  // ask it.
  const auto* row = Settings::Gameplay().RigStockpileByLevel ? GetRiggingChancesForLevel(levelOrdinal) : nullptr;
  return row && row->RiggedCardChance ? *row->RiggedCardChance : drawDrawRiggedCardChance;
}

std::vector<int32_t> SimulatorSettings::GetEgpCardsRiggingChances(int32_t levelOrdinal) const {
  if (egpRiggingMode == rules::EgpRiggingMode::DoNotRig) return {0};
  const auto* row = GetRiggingChancesForLevel(levelOrdinal);
  // Unlike the regular chances, an empty list in the row counts as absent here and falls back to
  // the general one.
  return row && !row->EgpRiggingChance.empty() ? row->EgpRiggingChance : egpRiggedCardChanceFirstUse;
}

}  // namespace player_data
