/*
 * Asks the test SDK for the player's transactions after a number and parses the answer, one per
 * line.
 */
#include "app/testing/statement.h"

#include <sstream>

#include "sdk/testing/sdk_fixture.h"

namespace app {

std::vector<Transaction> TransactionsAfter(int64_t number) {
  std::istringstream lines(sdk::Control().Command("inventory.statement", std::to_string(number)));
  std::vector<Transaction> transactions;
  Transaction next;
  int32_t item = 0;
  int32_t feature = 0;
  int32_t type = 0;
  while (lines >> next.number >> item >> next.change >> next.balance >> feature >> type) {
    // Skips the one separator after the type; the details are the rest of the line, spaces
    // included.
    std::getline(lines.ignore(), next.details);
    next.item = static_cast<rules::ItemType>(item);
    next.feature = static_cast<economy::GameFeature>(feature);
    next.type = static_cast<economy::TransactionType>(type);
    transactions.push_back(next);
  }
  return transactions;
}

}  // namespace app
