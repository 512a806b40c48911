/*
 * Turns each inventory problem into a log line and, except for an update from the server, a
 * tracked event. The log gets named values as text, while the event gets bare values whose meaning
 * depends on their position. Two helpers add the transaction's metadata, one for each form. No
 * state is kept between calls.
 */
#include "economy/inventory/inventory_tracking_handler.h"

#include <fmt/core.h>

namespace economy {
namespace {

using base::TextOf;

// Starts with a space, so it can follow the status directly, and is empty without metadata. The
// feature details go only into the event, not into this text.
std::string FormatMetadata(const InventoryTrackingHandler::Metadata& metadata) {
  if (!metadata) return "";
  return fmt::format(" details='{}' txRef='{}' featureId={} placement='{}'", metadata->Details.value_or(""),
                     metadata->TransactionRef.value_or(""), metadata->GameFeatureId, metadata->Placement.value_or(""));
}

// Appends five values in a fixed order. An absent text becomes an empty string, so the values
// after it keep their places; without any metadata the payload simply ends earlier.
Payload WithMetadata(Payload payload, const InventoryTrackingHandler::Metadata& metadata) {
  if (!metadata) return payload;
  payload.insert(payload.end(),
                 {metadata->Details.value_or(""), metadata->TransactionRef.value_or(""), metadata->GameFeatureId,
                  metadata->GameFeatureDetails.value_or(""), metadata->Placement.value_or("")});
  return payload;
}

}  // namespace

void InventoryTrackingHandler::OnGetHandleFailed(Item item, const std::string& operation, Status status) const {
  Error(fmt::format("GetHandleFailed item={} operation={} status={}", TextOf(item), operation, TextOf(status)));
  // Here the operation comes first and the name of the failure opens the payload. The balance and
  // delta failures below pass their own name first instead.
  Track(operation, {"GetHandleFailed", status, item});
}

void InventoryTrackingHandler::OnGetBalanceFailed(Item item, const std::string& operation, Status status,
                                                  const Metadata& metadata) const {
  Error(fmt::format("GetBalanceFailed item={} operation={} status={}{}", TextOf(item), operation, TextOf(status),
                    FormatMetadata(metadata)));
  Track(operation, WithMetadata({"GetBalanceFailed", status, item}, metadata));
}

void InventoryTrackingHandler::OnChangeBalanceFailed(Item item, int32_t delta, uint32_t previous, Status status,
                                                     const Metadata& metadata) const {
  Error(fmt::format("ChangeBalanceFailed item={} delta={} previous={} status={}{}", TextOf(item), delta, previous,
                    TextOf(status), FormatMetadata(metadata)));
  // The third value is the delta and the fourth the previous balance. OnSetBalanceFailed has the
  // previous balance third, so the two payloads can't be read alike.
  Track("ChangeBalanceFailed", WithMetadata({status, item, delta, previous}, metadata));
}

void InventoryTrackingHandler::OnSetBalanceFailed(Item item, uint32_t balance, uint32_t previous, Status status,
                                                  const Metadata& metadata) const {
  Error(fmt::format("SetBalanceFailed item={} new={} previous={} status={}{}", TextOf(item), balance, previous,
                    TextOf(status), FormatMetadata(metadata)));
  // The payload has the previous balance before the new one, the reverse of the log line above.
  Track("SetBalanceFailed", WithMetadata({status, item, previous, balance}, metadata));
}

void InventoryTrackingHandler::OnDeltaIsZero(Item item, bool isVisualized) const {
  // Only a warning in the log, but tracked like the errors.
  Warning(fmt::format("DeltaIsZero item={} visualized={}", TextOf(item), TextOf(isVisualized)));
  Track("DeltaIsZero", {item, isVisualized});
}

void InventoryTrackingHandler::OnInsufficientBalance(Item item, uint32_t currentBalance, int32_t delta) const {
  Error(fmt::format("InsufficientBalance item={} current={} delta={}", TextOf(item), currentBalance, delta));
  Track("InsufficientBalance", {item, currentBalance, delta});
}

void InventoryTrackingHandler::OnStaleLocalTransaction(Item item, int32_t pendingCount) const {
  Error(fmt::format("StaleLocalTransaction item={} pending={}", TextOf(item), pendingCount));
  Track("StaleLocalTransaction", {item, pendingCount});
}

void InventoryTrackingHandler::OnItemUpdatedFromServer(Item item, uint32_t newBalance) const {
  // Logged without an event.
  Warning(fmt::format("ItemUpdatedFromServer item={} balance={}", TextOf(item), newBalance));
}

}  // namespace economy
