#pragma once

#include <cstdint>
#include <functional>

#include "contracts/economy/level_economy.h"
#include "contracts/settings.h"
#include "rules/cards/card.h"

namespace board {

// What the stock pile needs to know of a win to cash its cards in.
struct StockPayout {
  int32_t coinsEarnedFromStockpile = 0;
  // Where the counter stands before: the coins of a bonus level, of cards and of streaks.
  int64_t coinsEarnedBefore = 0;
  bool isSuperSugarRush = false;
  // Tells the game that the stock's coins are in the cache. The counter ignores it, and counts as the coins arrive.
  std::function<void()> announceDeposit = {};
  // Of the level that was won.
  rules::Currency gameStartCost = Settings::Get<economy::ILevelEconomy>().GetGameStartCost();
};

// The coins for a card that is left in the stock, before the level's multiplier. Most kinds are worth 0.
int32_t GetCardReward(rules::CardRef card);

}  // namespace board
