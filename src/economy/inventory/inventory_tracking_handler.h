/*
 * Offers the inventory code one method for each kind of trouble, called with the values known at
 * that moment. The base class is private, so callers can report only through these methods.
 */
#pragma once

#include "economy/manager_reporter.h"
#include "native/commerce/inventory.h"
#include "rules/economy/item_type.h"

namespace economy {

// Logs what goes wrong in the inventory, and tracks it as "YSTRAInventoryError".
class InventoryTrackingHandler : private ManagerReporter {
 public:
  using Item = rules::ItemType;
  using Status = native::InventoryOperationStatus;
  using Metadata = std::optional<native::InventoryTrackingMetadata>;

  explicit InventoryTrackingHandler(sdk::ITracking* tracking)
      : ManagerReporter(tracking, "[InventoryManager]", "YSTRAInventoryError") {}

  void OnGetHandleFailed(Item item, const std::string& operation, Status status) const;
  // Metadata may be empty; the report then goes out without the transaction's details.
  void OnGetBalanceFailed(Item item, const std::string& operation, Status status, const Metadata& metadata) const;
  // The delta is the signed change that was asked for, and previous is the balance it was to start
  // from.
  void OnChangeBalanceFailed(Item item, int32_t delta, uint32_t previous, Status status,
                             const Metadata& metadata) const;
  void OnSetBalanceFailed(Item item, uint32_t balance, uint32_t previous, Status status,
                          const Metadata& metadata) const;
  // The flag tells whether the shown balance was meant rather than the real one.
  void OnDeltaIsZero(Item item, bool isVisualized) const;
  void OnInsufficientBalance(Item item, uint32_t currentBalance, int32_t delta) const;
  void OnStaleLocalTransaction(Item item, int32_t pendingCount) const;
  void OnItemUpdatedFromServer(Item item, uint32_t newBalance) const;
};

}  // namespace economy
