#pragma once

#include <memory>
#include <vector>

#include "contracts/economy/level_economy.h"
#include "contracts/settings/root_settings.h"

namespace contracts {

// The shipped settings in a copy that the test may change: `auto& settings = AddTestSettings(context);`
class TestSettings : public VanillaSettingsService {
 public:
  TestSettings() : VanillaSettingsService(RootSettings::Load()) {}

  // A section that is found before the shipped ones, for an interface whose owner this test doesn't link.
  template <class Section>
  Section& Add() {
    auto section = std::make_shared<Section>();
    added.push_back(section);
    return *section;
  }

  using ISettingsProvider::GetSettings;
  base::Object& GetSettings(std::type_index type, TypeTest isOfType) override {
    for (const auto& section : added) {
      if (isOfType(*section)) return *section;
    }
    return VanillaSettingsService::GetSettings(type, isOfType);
  }

 private:
  std::vector<std::shared_ptr<base::Object>> added;
};

inline TestSettings& AddTestSettings(framework::GameContext& context) {
  return context.Add<framework::ISettingsProvider, TestSettings>();
}

// Round prices, for tests below the economy: `settings.Add<FlatLevelEconomy>();`
struct FlatLevelEconomy : economy::ILevelEconomy {
  rules::Currency GetGameStartCost() const override { return rules::Coins{1000}; }
  rules::Currency GetCurrencyRewardCardReward() const override { return rules::Coins{100}; }
  rules::Currency GetUndoCost(int32_t ordinal) const override { return rules::Coins{200 * ordinal}; }
  rules::Currency GetWildCardCost(int32_t ordinal) const override { return rules::Coins{2000 * ordinal}; }
  rules::Currency GetEGPCost(int32_t ordinal) const override { return rules::Coins{1500 * ordinal}; }
  rules::Currency GetLollipopCost(int32_t ordinal) const override { return rules::Coins{2500 * ordinal}; }
  Tuning LevelTuning() const override { return {5, 0.04f, 0.001f, 0.01f, 0.001f}; }
};

}  // namespace contracts
