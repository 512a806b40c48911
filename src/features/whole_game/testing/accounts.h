#pragma once
// The books of one player's whole life, kept from the library's ledger: who has paid them what.

#include <cstdint>
#include <map>
#include <string>

#include "rules/economy/item_type.h"

namespace whole_game {

// Less what was paid to the same source, such as the tower's bribes.
struct Earnings {
  Earnings& operator+=(const Earnings& other);

  int64_t coins = 0;
  // Boosters and free entries, at the price of the first in a round. Tokens, packs and card backs have no price.
  int64_t boostersInCoins = 0;
  // Both together, each in entry fees of its time.
  double fees = 0;
};

class Accounts {
 public:
  // Takes in what the ledger has booked since the last call, at this level's prices. Throws if an entry is missing or
  // doesn't follow from those before it.
  void ReadOn(int32_t levelOrdinal);

  // The sum of all entries since the install, for each item that has any.
  const std::map<rules::ItemType, int64_t>& Balances() const { return balances; }
  // By the name of an economy::GameFeature, or "Welcome", "Ads", "Wheel", "Offers" or "Server".
  const std::map<std::string, Earnings>& BySource() const { return bySource; }
  // What the levels would have paid if each had been played at a stake of 1.
  Earnings LevelsWithoutStakes() const { return levelsWithoutStakes; }
  int PurchasesForMoney() const { return purchasesForMoney; }

 private:
  int64_t lastNumber = 0;
  std::map<rules::ItemType, int64_t> balances;
  std::map<std::string, Earnings> bySource;
  Earnings levelsWithoutStakes;
  int purchasesForMoney = 0;
};

}  // namespace whole_game
