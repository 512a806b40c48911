/*
 * Wraps one set of simulator settings and can replace three rigging values: the mode and two lists
 * of chances. The getters for these choose between the stored override and the wrapped object,
 * while the remaining calls are forwarded, so a change in the wrapped settings shows through here.
 */
#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "rules/level/simulator_settings.h"

namespace levels {

// Other settings with another rigging. What is empty or absent here is left to them.
class SimulatorSettingsDecorator final : public rules::ISimulatorSettings {
 public:
  // baseSettings must not be null, since the methods call it without a check.
  SimulatorSettingsDecorator(std::shared_ptr<rules::ISimulatorSettings> baseSettings,
                             std::vector<int32_t> regularChances, std::vector<int32_t> egpChances,
                             std::optional<rules::EgpRiggingMode> mode)
      : inner(std::move(baseSettings)),
        regularChances(std::move(regularChances)),
        egpChances(std::move(egpChances)),
        mode(mode) {}

  // The argument of value_or is evaluated first, so the wrapped object is asked even when mode is
  // set.
  rules::EgpRiggingMode EgpRiggingMode() const override { return mode.value_or(inner->EgpRiggingMode()); }
  std::vector<int32_t> GetRegularCardsRiggingChances(int32_t levelOrdinal) const override {
    // A stored list serves whatever the ordinal: with {10, 20} here, levels 1 and 500 both get
    // {10, 20}. An empty list can't stand for no chances, as it selects the wrapped settings.
    return regularChances.empty() ? inner->GetRegularCardsRiggingChances(levelOrdinal) : regularChances;
  }
  std::vector<int32_t> GetEgpCardsRiggingChances(int32_t levelOrdinal) const override {
    return egpChances.empty() ? inner->GetEgpCardsRiggingChances(levelOrdinal) : egpChances;
  }

  int32_t NumberOfCardsYouGetWhenYouBuyCards() const override { return inner->NumberOfCardsYouGetWhenYouBuyCards(); }
  rules::ShufflingStrategy ShufflingStrategy() const override { return inner->ShufflingStrategy(); }
  // Writes through to the shared object, so its other holders are affected too.
  void SetShufflingStrategy(rules::ShufflingStrategy strategy) override { inner->SetShufflingStrategy(strategy); }
  int32_t ForcedSeedForLevels() const override { return inner->ForcedSeedForLevels(); }
  const rules::IStreakSettings& GetStreakSettings() const override { return inner->GetStreakSettings(); }
  rules::Currency GetCurrencyRewardCardReward() const override { return inner->GetCurrencyRewardCardReward(); }
  rules::Currency GetGameStartCost() const override { return inner->GetGameStartCost(); }
  rules::Currency GetItemCost(rules::ItemType item, int32_t purchaseOrdinal) const override {
    return inner->GetItemCost(item, purchaseOrdinal);
  }
  const rules::IColorbombSettings& GetColorbombSettings() const override { return inner->GetColorbombSettings(); }
  int32_t GetPlus2Cards() const override { return inner->GetPlus2Cards(); }
  bool MovingLockTriggerOnDraw() const override { return inner->MovingLockTriggerOnDraw(); }

 private:
  // Shared, so the wrapped settings live at least as long as this object.
  std::shared_ptr<rules::ISimulatorSettings> inner;
  std::vector<int32_t> regularChances;
  std::vector<int32_t> egpChances;
  std::optional<rules::EgpRiggingMode> mode;
};

}  // namespace levels
