/*
 * Holds the numbers and names that tune the cup: tokens for what happens in a level, cooldown
 * lengths, reward products and what the screens show. The token settings and the UI settings are
 * plain structs, and the config class owns one of each behind const getters.
 * RavUriroTournamentModel::Init reads the cooldowns and the token settings when it builds the cup
 * and its token collection, and it builds the rewards from the same config. The initialisers are
 * the defaults.
 */
#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "contracts/economy/chest_type.h"
#include "contracts/levels/level_difficulty.h"
#include "liveops/liveops_config.h"
#include "player_data/settings/features/chest_for_rank.h"
#include "rules/cards/card_type.h"
#include "rules/level/streak_settings.h"

namespace cup {

struct RavUriroTournamentTokenCollectionSettings {
  using Difficulty = levels::LevelDifficulty;

  static void Describe(base::Describing<RavUriroTournamentTokenCollectionSettings>& type);

  // A difficulty that isn't listed counts as easy, and a card that isn't as a booster.
  int32_t TokensForLevelWin(Difficulty difficulty) const;
  // With the defaults, a regular card left over is worth 10, a wild card 50, and a card of another
  // type 60, from the separate booster value.
  int32_t TokensForCardLeftInStockPile(rules::CardType type) const;
  // The first card is 1.
  int32_t TokensForCardOrdinalRemovedFromTableau(int32_t ordinal) const;
  int32_t TokensForStreakType(rules::StreakType type) const;

  // The four lower entries and the bonus level are worth the same 50 by default, so only Hard
  // (150) and SuperHard (300) stand out.
  std::map<Difficulty, int32_t> tokensPerLevelWinDifficulty{{Difficulty::SuperEasy, 50},  {Difficulty::Easy, 50},
                                                            {Difficulty::Medium, 50},     {Difficulty::Hard, 150},
                                                            {Difficulty::SuperHard, 300}, {Difficulty::Bonus, 50}};
  std::map<rules::CardType, int32_t> tokensPerCardLeftInStockPile{{rules::CardType::RegularCard, 10},
                                                                  {rules::CardType::WildCard, 50}};
  int32_t tokensPerBoosterCardLeftInStockPile = 60;
  // The keys are ordinals written as text, so the map sorts them as text: "10" would come before
  // "2". Code that needs the highest ordinal can't take the last entry. By default the third card
  // is worth 3 and the fourth 5.
  std::map<std::string, int32_t> tokensPerCardOrdinalRemovedFromTableau{
      {"1", 1}, {"2", 2}, {"3", 3}, {"4", 5}, {"5", 8}};
  std::map<rules::StreakType, int32_t> tokensPerStreakType{{rules::StreakType::Simple, 10},
                                                           {rules::StreakType::RedSuit, 20},
                                                           {rules::StreakType::BlackSuit, 20},
                                                           {rules::StreakType::Pattern, 25}};
};

// The popups' templates, and the chests that the leaderboard shows.
struct UIConfig {
  static void Describe(base::Describing<UIConfig>& type);

  std::string infoPopup;
  std::string mainPopup;
  std::string tournamentBeginsPopup;
  std::string stageStartsPopup;
  std::string breakDayPopup;
  std::string stageEndedCooldownPopup;
  std::string stageEndedPopup;
  std::string rewardPopup;
  std::string secondChancePopup;
  std::string grandWinnersPopup;
  std::string playerNamePopup;
  std::vector<player_data::ChestForRank> chestSettings;
};

// A payload changes the stages' products and the tokens, and nothing else.
class RavUriroTournamentConfig final : public liveops::LiveopsConfigOf<RavUriroTournamentConfig> {
 public:
  static void Describe(base::Describing<RavUriroTournamentConfig>& type);

  // Handed to the cup once, as Init creates it.
  int32_t StageEndedCooldownMinutes() const { return stageEndedCooldownMinutes; }
  int32_t FinalStageEndedCooldownMinutes() const { return finalStageEndedCooldownMinutes; }
  // The catalog's product with a stage's rewards. Empty if none is named.
  std::string StageProductName(const std::string& stageName) const;
  // Goes through Get(), unlike the cooldowns and the UI, which are read straight from this object
  // because no payload changes them.
  const RavUriroTournamentTokenCollectionSettings& RavUriroTokenCollectionSettings() const {
    return Get().ravUriroTokenCollectionSettings;
  }
  const UIConfig& UI() const { return ui; }
  // Callers must be ready for a rank that has no chest.
  std::optional<economy::ChestType> ChestForRank(int32_t rank) const;

 private:
  int32_t stageEndedCooldownMinutes = 2;
  int32_t finalStageEndedCooldownMinutes = 6;
  std::map<std::string, std::string> economyManagerStageProducts;
  RavUriroTournamentTokenCollectionSettings ravUriroTokenCollectionSettings;
  UIConfig ui;
};

}  // namespace cup
