#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "native/commerce/inventory.h"

namespace stand_ins {

class World;

struct Quantity {
  // Reads a list such as "110001*500 110004*2".
  static std::vector<Quantity> ParseList(const std::string& text);

  int64_t item = 0;
  int64_t amount = 0;
};

// The player's balances, with a journal of the latest transactions. What a call has written survives a kill.
// It also counts how much of a balance was bought in the store. What was free is spent first.
class Ledger {
 public:
  explicit Ledger(World& world) : world(world) {}

  uint32_t Balance(int64_t item);
  // Those that the player has ever had.
  std::vector<int64_t> Items();
  // Answers the transaction's number; none, and no change, if the balance would fall below 0 or overflow.
  std::optional<int64_t> Change(int64_t item, int64_t delta, const native::InventoryTrackingMetadata& reason);
  // A line for each transaction, oldest first: item, change, new balance, type and reference.
  std::string Journal();
  // The same for those after that number, as a bookkeeper wants them: number, item, change, new balance, feature, type
  // and details.
  std::string Statement(int64_t after);

  // Items that the server holds for the player until the inventory is synchronised.
  void CreditOnServer(const std::vector<Quantity>& quantities);
  // Credits a list of ITEM*AMOUNT there, with a claim that tells the player of it. Answers the claim's id.
  std::string Gift(const std::string& items, const std::optional<std::string>& popupPrefix = {});
  // Books those, and answers the items that changed.
  std::vector<int64_t> CollectFromServer();

 private:
  World& world;
};

}  // namespace stand_ins
