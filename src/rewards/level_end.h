#pragma once

// What is read from the outcome of a level in more than one place.

#include "contracts/hud/destinations.h"
#include "contracts/levels/level_progression_service.h"
#include "contracts/session/end_game_data.h"
#include "economy/inventory/transaction_contexts.h"
#include "levels/data/level_data.h"
#include "levels/data/starting_game_options.h"

namespace rewards {

inline bool IsEndOfContent() {
  const auto* mode = Services::TryGetService<levels::IEndOfContentMode>();
  return mode && mode->IsEndOfContent();
}

// Not once their tournament is over.
inline bool DoRoundsEarnCrowns() {
  const auto* rounds = Services::TryGetService<hud::IEndOfContentRounds>();
  return !rounds || !rounds->IsEndOfContentEnding();
}

inline int32_t MultiplierOf(const session::EndGameData& data) {
  return data.LevelData->StartingGameOptions->Multiplier;
}

inline economy::EndLevelTransactionContext BooksOf(const session::EndGameData& data) {
  return {.gameRoundId = data.GameRoundId,
          .levelOrdinal = data.LevelOrdinal,
          .multiplier = MultiplierOf(data),
          .levelWonCoins = data.LevelWonCoins(),
          .coinsEarnedFromStreaks = data.CoinsEarnedFromStreaks,
          .coinsEarnedFromCards = data.CoinsEarnedFromCards,
          .coinsEarnedFromStockpile = data.CoinsEarnedFromStockpile};
}

// How the name of a template's variant ends. A bonus level is never shown as hard.
inline std::string DifficultySuffix(const session::EndGameData& data) {
  if (data.IsBonusLevel()) return "";
  if (data.UserFacingLevelDifficulty == levels::LevelDifficulty::SuperHard) return "_superhard";
  return data.UserFacingLevelDifficulty == levels::LevelDifficulty::Hard ? "_hard" : "";
}

}  // namespace rewards
