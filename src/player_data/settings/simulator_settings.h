#pragma once

#include <optional>
#include <vector>

#include "contracts/settings.h"
#include "rules/level/simulator_settings.h"

namespace player_data {

// The rigging of the levels below MaxLevel.
struct DrawDrawRiggedCardChanceByLevel {
  static void Describe(base::Describing<DrawDrawRiggedCardChanceByLevel>& type);

  int32_t MaxLevel = 0;
  // An empty list means no rigging; only an absent one leaves it to the general chances.
  std::optional<std::vector<int32_t>> RiggedCardChance{};
  std::vector<int32_t> EgpRiggingChance{};
};

// The rules' view of the settings. Prices come from the economy's.
class SimulatorSettings : public rules::ISimulatorSettings {
 public:
  static void Describe(base::Describing<SimulatorSettings>& type);

  int32_t NumberOfCardsYouGetWhenYouBuyCards() const override;
  rules::ShufflingStrategy ShufflingStrategy() const override { return shufflingStrategy; }
  void SetShufflingStrategy(rules::ShufflingStrategy strategy) override { shufflingStrategy = strategy; }
  int32_t ForcedSeedForLevels() const override { return forcedSeedForLevels; }
  const rules::IStreakSettings& GetStreakSettings() const override;
  rules::Currency GetCurrencyRewardCardReward() const override;
  rules::Currency GetGameStartCost() const override;
  rules::Currency GetItemCost(rules::ItemType item, int32_t purchaseOrdinal) const override;
  const rules::IColorbombSettings& GetColorbombSettings() const override;
  int32_t GetPlus2Cards() const override { return 2; }
  bool MovingLockTriggerOnDraw() const override { return true; }
  rules::EgpRiggingMode EgpRiggingMode() const override { return egpRiggingMode; }
  std::vector<int32_t> GetRegularCardsRiggingChances(int32_t levelOrdinal) const override;
  std::vector<int32_t> GetEgpCardsRiggingChances(int32_t levelOrdinal) const override;

  // Null beyond the last row.
  const DrawDrawRiggedCardChanceByLevel* GetRiggingChancesForLevel(int32_t levelOrdinal) const;
  // As a level's description wants it. The section outlives every level, so the pointer owns nothing.
  std::shared_ptr<rules::ISimulatorSettings> Shared() { return {std::shared_ptr<void>(), this}; }

  rules::EgpRiggingMode egpRiggingMode = rules::EgpRiggingMode::RigFirstUseOnly;
  // In percent, where no row applies.
  std::vector<int32_t> drawDrawRiggedCardChance;
  std::vector<int32_t> egpRiggedCardChanceFirstUse;
  // In ascending order of MaxLevel.
  std::vector<DrawDrawRiggedCardChanceByLevel> drawDrawRiggedCardChanceByLevel;
  rules::ShufflingStrategy shufflingStrategy = rules::ShufflingStrategy::OnePlusOneDecks;
  int32_t forcedSeedForLevels = 0;
};

}  // namespace player_data

SETTINGS_GETTER(Simulator, player_data::SimulatorSettings)
