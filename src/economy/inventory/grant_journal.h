#pragma once

#include <functional>
#include <string>
#include <vector>

#include "contracts/economy/inventory_service.h"
#include "contracts/economy/purchase.h"
#include "framework/persistence/persisted.h"

namespace economy {

struct GrantRecord {
  static void Describe(base::Describing<GrantRecord>& type);

  std::string reference{};
  // A purchase that is paid and not yet given whole; otherwise it has no items.
  ProductContent owed{};
  int32_t itemsGiven = 0;
  // While the next item is being given, its balance tells whether it has arrived.
  bool isGiving = false;
  rules::ItemType nextItem{};
  uint32_t balanceBefore = 0;
};

struct GrantJournalData : framework::IClientOnlyData {
  static void Describe(base::Describing<GrantJournalData>& type);

  // Oldest first.
  std::vector<GrantRecord> grants;
};

// The inventory, the store and the saves are written one after the other, and the game may be killed between any two.
// This remembers what is owed and how far each grant has come, so that asking again is always safe.
class GrantJournal final : public framework::IGameService {
 public:
  using Give = std::function<void(const rules::InventoryItem&)>;

  GrantJournal(IInventoryService& inventory, framework::Persisted<GrantJournalData> saved)
      : inventory(inventory), saved(saved) {}

  // Gives those of the items that were not yet given under this reference. One that fails is logged and passed over.
  // False if the inventory or the disk has refused one, as when it is full: then the rest is still to come.
  bool GrantOnce(const std::string& reference, const std::vector<rules::InventoryItem>& items, const Give& give);
  int32_t ItemsGiven(const std::string& reference) const;
  // For a grant that nobody can ask for again.
  void Forget(const std::string& reference);

  // The purchase is owed until it is granted or revoked. The second is the mark of its payment.
  void NotePaid(const std::string& transactionId, const ProductContent& content);
  void NoteGranted(const std::string& transactionId);
  bool IsGranted(const std::string& transactionId) const { return ItemsGiven(transactionId) > 0; }
  void Revoke(const std::string& transactionId);
  std::vector<PurchaseResponse> OwedPurchases() const;

  bool IsInitialized() const override { return isInitialized; }
  // Looks at the balances that the last run left, before anything else changes them.
  base::Routine Initialize() override;

 private:
  // False if the inventory has refused it.
  bool GiveAndCount(const std::string& reference, const rules::InventoryItem& item, const Give& give);
  const GrantRecord* Find(const std::string& reference) const;
  void Change(const std::string& reference, const std::function<void(GrantRecord&)>& change);
  bool HasArrived(const GrantRecord& grant) const;
  uint32_t BalanceOf(rules::ItemType type) const;

  IInventoryService& inventory;
  framework::Persisted<GrantJournalData> saved;
  bool isInitialized = false;
};

}  // namespace economy
