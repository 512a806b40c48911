#pragma once
// What the library's ledger has booked for the player. It keeps the latest 5,000 transactions.

#include <cstdint>
#include <string>
#include <vector>

#include "contracts/economy/game_feature.h"
#include "rules/economy/item_type.h"

namespace app {

struct Transaction {
  // From 1, without gaps.
  int64_t number = 0;
  rules::ItemType item{};
  int64_t change = 0;
  // Afterwards.
  int64_t balance = 0;
  // None of the named ones for what the server has given.
  economy::GameFeature feature{};
  economy::TransactionType type{};
  std::string details{};
};

// Oldest first.
std::vector<Transaction> TransactionsAfter(int64_t number);

}  // namespace app
