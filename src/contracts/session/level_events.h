#pragma once

// The start and the end of a level, for the game around it.

#include <memory>
#include <vector>

#include "contracts/levels/admittance.h"
#include "rules/economy/currency.h"

namespace session {

struct EndGameData;

struct GameRoundIdCreatedEvent {
  int64_t GameRoundId = 0;
};

// The level is set up; its first card is not yet drawn.
struct GameStartEvent {
  int32_t LevelID = 0;
  int32_t LevelIndex = 0;
  int32_t Seed = 0;
  int64_t GameRoundId = 0;
  levels::Admittance Admittance{};
  int32_t CardsInStockPile = 0;
  int32_t CardsInTableau = 0;
  std::vector<rules::ItemType> PregameBoosters = {};
  bool IsRetry = false;
  int32_t Multiplier = 1;
};

// These two come once a level, in this order and with the same data: at a win, or a confirmed quit or retry.
struct GameEndTrackingEvent {
  std::shared_ptr<EndGameData> Data;
};
struct GameEndEvent {
  std::shared_ptr<EndGameData> Data;
};

// The data is that of a quit at this moment. The game goes on.
struct OutOfCardsEvent {
  std::shared_ptr<EndGameData> Data;
};

// The win popup begins to show the rewards, or a quit is confirmed.
struct RewardFlowStartedEvent {};

// The cards left in the stock of a won level have paid their coins into the level's purse.
struct UnusedCardsCoinsRewarded {
  rules::Currency Coins;
  std::shared_ptr<session::EndGameData> Data;
};

// From the home screen, when it has shown what the level paid.
struct EndOfLevelRewardsGivenEvent {
  std::shared_ptr<session::EndGameData> EndGameData;
};

// The pause after the winning move is over.
struct ExitControllerDelayedWonEvent {
  bool CausedByCheat = false;
};

// The won board has come to rest, or has taken too long.
struct ExitControllerAnimationsCompleteEvent {
  bool CausedByCheat = false;
};

}  // namespace session
