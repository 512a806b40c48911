/*
 * Describes the cup's settings and looks up tokens, product names and chests in them. The lookups
 * by key go through ValueOr, so a key that the config lacks gives a fallback and not an error.
 * What the fallback is differs from one lookup to the next.
 */
#include "features/cup/cup_config.h"

#include "base/type.h"

namespace cup {
namespace {

// Key and Value are deduced from the map and from the arguments, so both must have exactly the
// same type: a bare "" for a std::string wouldn't compile.
template <class Key, class Value>
Value ValueOr(const std::map<Key, Value>& map, const Key& key, Value fallback) {
  const auto found = map.find(key);
  return found == map.end() ? fallback : found->second;
}

}  // namespace

DESCRIBE(RavUriroTournamentTokenCollectionSettings) {
  type.FIELD(tokensPerLevelWinDifficulty).FIELD(tokensPerCardLeftInStockPile);
  type.FIELD(tokensPerBoosterCardLeftInStockPile).FIELD(tokensPerCardOrdinalRemovedFromTableau);
  type.FIELD(tokensPerStreakType);
}

int32_t RavUriroTournamentTokenCollectionSettings::TokensForLevelWin(Difficulty difficulty) const {
  // If Easy gives 5 and a difficulty isn't listed, it gives 5 too; if Easy is missing as well, 0.
  return ValueOr(tokensPerLevelWinDifficulty, difficulty, ValueOr(tokensPerLevelWinDifficulty, Difficulty::Easy, 0));
}

int32_t RavUriroTournamentTokenCollectionSettings::TokensForCardLeftInStockPile(rules::CardType type) const {
  // A type that isn't listed gets the booster value, not 0.
  return ValueOr(tokensPerCardLeftInStockPile, type, tokensPerBoosterCardLeftInStockPile);
}

int32_t RavUriroTournamentTokenCollectionSettings::TokensForCardOrdinalRemovedFromTableau(int32_t ordinal) const {
  // The keys of this map are texts, so ordinal 3 is looked up as "3".
  return ValueOr(tokensPerCardOrdinalRemovedFromTableau, std::to_string(ordinal), 0);
}

int32_t RavUriroTournamentTokenCollectionSettings::TokensForStreakType(rules::StreakType type) const {
  return ValueOr(tokensPerStreakType, type, 0);
}

DESCRIBE(UIConfig) {
  type.FIELD(infoPopup).FIELD(mainPopup).FIELD(tournamentBeginsPopup).FIELD(stageStartsPopup).FIELD(breakDayPopup);
  type.FIELD(stageEndedCooldownPopup).FIELD(stageEndedPopup).FIELD(rewardPopup).FIELD(secondChancePopup);
  type.FIELD(grandWinnersPopup).FIELD(playerNamePopup).FIELD(chestSettings);
}

DESCRIBE(RavUriroTournamentConfig) {
  type.From<liveops::LiveopsConfig>().KeysOnly();
  type.FIELD(stageEndedCooldownMinutes, {.key = "stageEndedCooldownMinutes"});
  type.FIELD(finalStageEndedCooldownMinutes, {.key = "finalStageEndedCooldownMinutes"});
  type.FIELD(economyManagerStageProducts, {.key = "economyManagerStageProducts"});
  type.FIELD(ravUriroTokenCollectionSettings, {.key = "ravUriroTokenCollectionSettings"});
  type.FIELD(ui);
}

std::string RavUriroTournamentConfig::StageProductName(const std::string& stageName) const {
  // Empty for a stage without a product; the key is the stage's name as the server spells it.
  return ValueOr(Get().economyManagerStageProducts, stageName, std::string());
}

std::optional<economy::ChestType> RavUriroTournamentConfig::ChestForRank(int32_t rank) const {
  return player_data::FindChest(ui.chestSettings, rank);
}

}  // namespace cup
