/*
 * Gives the items of a grant one at a time and notes each step, so that a grant cut short goes on
 * where it stopped. GrantOnce marks the next item with its present balance, GiveAndCount gives it
 * and raises the count, and Initialize settles a mark left by the last run. The same records also
 * hold purchases that are paid but still owed.
 */
#include "economy/inventory/grant_journal.h"

#include <fmt/core.h>

#include <algorithm>

#include "base/lists.h"
#include "base/type.h"
#include "economy/prerequisites.h"
#include "framework/persistence/save_together.h"

namespace economy {
namespace {

// A grant is only ever asked for again shortly after the first time.
constexpr size_t grantsToRemember = 100;

bool IsOwed(const GrantRecord& grant) {
  return !grant.owed.ItemAmounts.empty();
}

// At 100 records the oldest one that owes nothing makes room. Owed purchases are never dropped, so
// the list can grow past 100 when all of them are owed. The returned reference is good only until
// the list changes again.
GrantRecord& FindOrAdd(std::vector<GrantRecord>& grants, const std::string& reference) {
  if (GrantRecord* known = base::FindBy(grants, &GrantRecord::reference, reference)) return *known;
  const auto oldestSettled = std::ranges::find_if_not(grants, IsOwed);
  if (grants.size() >= grantsToRemember && oldestSettled != grants.end()) grants.erase(oldestSettled);
  return grants.emplace_back(GrantRecord{reference});
}

// An exception ends here, so the caller counts the item as given and a later call doesn't stick at
// it again.
void TryToGive(const GrantJournal::Give& give, const rules::InventoryItem& item, const std::string& reference) {
  try {
    give(item);
  } catch (const std::exception&) {
    framework::Log::Error(fmt::format("Skipped {} of the grant {}", item.ToString(), reference),
                          std::current_exception());
  }
}

}  // namespace

DESCRIBE(GrantRecord) {
  type.FIELD(reference).FIELD(owed).FIELD(itemsGiven).FIELD(isGiving).FIELD(nextItem).FIELD(balanceBefore);
}

DESCRIBE(GrantJournalData) {
  type.FIELD(grants);
}

base::Routine GrantJournal::Initialize() {
  co_yield Ready(inventory);
  for (GrantRecord& grant : saved.Value().grants) {
    if (!std::exchange(grant.isGiving, false)) continue;
    // The run ended between the mark and the count. If the balance was 20 and is now 25, the item
    // came and is counted; if it is still 20, the next GrantOnce gives it again.
    if (HasArrived(grant)) ++grant.itemsGiven;
    saved.Save();
  }
  isInitialized = true;
}

bool GrantJournal::GrantOnce(const std::string& reference, const std::vector<rules::InventoryItem>& items,
                             const Give& give) {
  // Only a count is kept, so the items must come in the same order on each call. With 3 items and
  // 1 given, the loop starts at index 1.
  for (int32_t given = ItemsGiven(reference); given < std::ssize(items); ++given) {
    const rules::InventoryItem& item = items[given];
    Change(reference, [&](GrantRecord& grant) {
      grant.isGiving = true;
      grant.nextItem = item.Type;
      grant.balanceBefore = BalanceOf(item.Type);
    });
    // Without this note on the disk, a kill could make it come twice.
    const bool isNoted = framework::SaveSteps::IsAllOnTheDisk();
    if (isNoted && GiveAndCount(reference, item, give)) continue;
    // The item isn't counted, so its mark must go too. Left standing, a later change of this
    // balance from elsewhere would pass for its arrival at the next start.
    Change(reference, [](GrantRecord& grant) { grant.isGiving = false; });
    return false;
  }
  return true;
}

// An item that ends up in a record, as a booster's time does, is saved in one step with its count.
bool GrantJournal::GiveAndCount(const std::string& reference, const rules::InventoryItem& item, const Give& give) {
  bool isRefused = false;
  // The refusal comes as an event, not as a result of give. Only one for this item's type counts.
  const base::Subscription refusals = inventory.ChangeRefused.Subscribe(
      [&isRefused, &item](rules::ItemType type) { isRefused = isRefused || type == item.Type; });
  framework::SaveTogether([&] {
    TryToGive(give, item, reference);
    if (isRefused) return;
    Change(reference, [](GrantRecord& grant) {
      grant.isGiving = false;
      grant.itemsGiven = std::max(grant.itemsGiven, 0) + 1;
    });
  });
  return !isRefused;
}

void GrantJournal::Forget(const std::string& reference) {
  saved.Modify([&](GrantJournalData& data) {
    std::erase_if(data.grants, [&](const GrantRecord& grant) { return grant.reference == reference; });
  });
}

void GrantJournal::NotePaid(const std::string& transactionId, const ProductContent& content) {
  // A transaction that is already on record stays as it is, so a payment told twice doesn't owe
  // again what was granted.
  if (!Find(transactionId)) Change(transactionId, [&](GrantRecord& grant) { grant.owed = content; });
}

void GrantJournal::NoteGranted(const std::string& transactionId) {
  // Replaces the whole record: nothing is owed any more, and the count of 1 makes IsGranted true
  // however many items the purchase had.
  Change(transactionId, [&](GrantRecord& grant) { grant = {.reference = transactionId, .itemsGiven = 1}; });
}

void GrantJournal::Revoke(const std::string& transactionId) {
  const GrantRecord* known = Find(transactionId);
  // The record stays, owing nothing, so a repeated NotePaid finds it and doesn't bring the debt
  // back.
  if (known && IsOwed(*known)) Change(transactionId, [](GrantRecord& grant) { grant.owed = {}; });
}

std::vector<PurchaseResponse> GrantJournal::OwedPurchases() const {
  std::vector<PurchaseResponse> purchases;
  for (const GrantRecord& grant : saved.Value().grants) {
    if (IsOwed(grant)) purchases.push_back(PurchaseResponse::Success(grant.owed, grant.reference));
  }
  return purchases;
}

const GrantRecord* GrantJournal::Find(const std::string& reference) const {
  return base::FindBy(saved.Value().grants, &GrantRecord::reference, reference);
}

int32_t GrantJournal::ItemsGiven(const std::string& reference) const {
  const GrantRecord* grant = Find(reference);
  return grant ? std::max(grant->itemsGiven, 0) : 0;
}

void GrantJournal::Change(const std::string& reference, const std::function<void(GrantRecord&)>& change) {
  saved.Modify([&](GrantJournalData& data) { change(FindOrAdd(data.grants, reference)); });
}

bool GrantJournal::HasArrived(const GrantRecord& grant) const {
  return BalanceOf(grant.nextItem) != grant.balanceBefore;
}

uint32_t GrantJournal::BalanceOf(rules::ItemType type) const {
  const IInventoryItem* item = inventory.GetItem(type);
  return item ? item->RealBalance() : 0;
}

}  // namespace economy
