#pragma once

#include <cstdlib>
#include <memory>
#include <vector>

#include "base/describe_fwd.h"
#include "rules/level/booster_options.h"
#include "rules/level/game_features.h"
#include "rules/level/simulator_settings.h"
#include "rules/level/tableau_layout.h"

namespace rules {

ENUM(LevelType, Regular = 0, Bonus = 1);

struct GameOptions {
  bool HideHold = false;
  bool HideUndo = false;
  bool HideWildcard = false;
  bool HideWinStreak = false;
  bool HideLollipopHammer = false;

  bool operator==(const GameOptions&) const = default;
  static void Describe(base::Describing<GameOptions>& type);
};

// A card that a level prescribes for its stock pile.
struct RegularCardDefinition {
  CardRankDefinition Rank = CardRankDefinition::Random;
  CardSuitDefinition Suit = CardSuitDefinition::Random;
  bool IsDifficultyManaged = false;

  bool operator==(const RegularCardDefinition&) const = default;
  static void Describe(base::Describing<RegularCardDefinition>& type);
};

// All that the simulator knows of a level. Playing never changes it, so one can be played any number of times.
struct DuvedodozLevelData {
  // A seed that the settings force replaces the given one.
  DuvedodozLevelData(rules::TableauLayout tableauLayout, int32_t stockPileSizeAfterFirstDraw,
                     std::vector<RegularCardDefinition> stockPile,
                     std::shared_ptr<const ISimulatorSettings> simulatorSettings, rules::GameOptions gameOptions,
                     rules::BoosterOptions boosterOptions, rules::GameFeatures gameFeatures, int32_t multiplier,
                     int32_t seed, rules::LevelType levelType);

  std::shared_ptr<const rules::TableauLayout> TableauLayout;
  int32_t StockPileSizeAfterFirstDraw;
  std::vector<RegularCardDefinition> StockPileRiggedCards;
  std::shared_ptr<const ISimulatorSettings> SimulatorSettings;
  rules::GameOptions GameOptions;
  rules::BoosterOptions BoosterOptions;
  rules::GameFeatures GameFeatures;
  // Of prices and rewards.
  int32_t Multiplier;
  int32_t Seed;
  rules::LevelType LevelType;

  // On-fire wildcards take the place of regular cards in the stock pile.
  int NumWildCards() const { return BoosterOptions.OnFireBoosterCount(ItemType::WildCard); }
  int StartingStockPileSize() const { return std::abs(StockPileSizeAfterFirstDraw - NumWildCards() + 1); }
  int StockPileSizeInclBoosters() const { return StartingStockPileSize() + NumWildCards(); }

  bool IsBonus() const { return LevelType == rules::LevelType::Bonus; }
  bool IsHoldAllowed() const { return !GameOptions.HideHold; }
  bool IsUndoAllowed() const { return !IsBonus() && !GameOptions.HideUndo; }
  bool IsWildcardAllowed() const { return !IsBonus() && !GameOptions.HideWildcard; }
  bool IsLollipopAllowed() const { return !IsBonus() && !GameOptions.HideLollipopHammer; }
  bool IsStreakAllowed() const { return !IsBonus() && !GameOptions.HideWinStreak; }
  bool IsBuyMoreCardsAllowed() const { return !IsBonus(); }
  bool IsAdsMoreCardsAllowed() const { return !IsBonus(); }
  bool IsRewardStarsAllowed() const { return !IsBonus(); }
  bool IsTableauStreakAllowed() const { return !IsBonus(); }
  bool IsRewardCoinsAllowed() const { return true; }
};

}  // namespace rules
