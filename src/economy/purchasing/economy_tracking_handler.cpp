/*
 * Turns the reports of the economy manager and its purchases into log lines and, in nearly every
 * case, tracking events. The events pass through one private Track, which puts the country, the
 * store session and a running number before the event's own values. Those values carry no names,
 * so their order in each call is part of the format. The log text is built separately and may use
 * another order.
 */
#include "economy/purchasing/economy_tracking_handler.h"

#include <fmt/core.h>

#include "base/digest.h"
#include "base/errors.h"

namespace economy {
namespace {

using base::TextOf;

// One item "gem" with amount 3 and no payload gives "1 [{ItemId=gem, Amount=3, Payload=}]", and an
// empty list gives "0 []". The doubled braces are how fmt writes a literal one. The binding
// follows the field order of CatalogContent, which differs from the order in the text.
std::string FormatContents(const std::vector<native::CatalogContent>& contents) {
  std::vector<std::string> entries;
  for (const auto& [itemId, payload, amount] : contents) {
    entries.push_back(fmt::format("{{ItemId={}, Amount={}, Payload={}}}", itemId, amount, payload.value_or("")));
  }
  return fmt::format("{} [{}]", contents.size(), base::Join(entries, ", "));
}

}  // namespace

// The session id is made new for each handler built here, and the running number starts again with
// it.
EconomyTrackingHandler::EconomyTrackingHandler(sdk::ITracking* tracking, sdk::IDeviceInfo* deviceInfo)
    : ManagerReporter(tracking, "[EconomyManager]", "YSTRAStoreEvent"),
      countryCode(CountryCodeOf(deviceInfo)),
      storeSessionId(base::NewGuid()) {}

// The payload is taken by value because the prefix is put into it: a first event with {status}
// leaves as country, session, 1, status. The number rises before it is used, so events count from
// 1. The call must name the base class, since a plain Track would call this method again.
void EconomyTrackingHandler::Track(const std::string& triggerName, Payload payload) const {
  payload.insert(payload.begin(), {countryCode, storeSessionId, ++trackingSequence});
  ManagerReporter::Track(triggerName, payload);
}

void EconomyTrackingHandler::OnExternalPricesUnavailable(native::CatalogGetExternalPricesStatus status) const {
  Error("ExternalPricesUnavailable returned non-success status: " + TextOf(status));
  Track("ExternalPricesUnavailable", {status});
}

void EconomyTrackingHandler::OnInitStoreCalledTwice() const {
  Error("InitStore called more than once; subsequent call ignored");
  Track("InitStoreCalledTwice", {});
}

void EconomyTrackingHandler::OnSetupProductsInit(size_t count) const {
  Info(fmt::format("SetupProductsInit (numProducts {})", count));
  Track("SetupProductsInit", {count});
}

// Logged without an event, because the manager retries without a limit and may come here many
// times. Attempts count from 0.
void EconomyTrackingHandler::OnSetupProductsFailed(native::EconomySetupProductsResultCode code, int32_t attempt) const {
  Warning(fmt::format("SetupProducts failed with code: {} (attempt {})", TextOf(code), attempt));
}

// With 8 of 10 products the log says 8/10, but the event carries 10 first and then 8.
void EconomyTrackingHandler::OnSetupProductsIncomplete(size_t requested, size_t received, int32_t attempt) const {
  Warning(fmt::format("SetupProducts returned {}/{} products (attempt {})", received, requested, attempt));
  Track("SetupProductsIncomplete", {requested, received, attempt});
}

void EconomyTrackingHandler::OnSetupProductsSucceed(int32_t attempt) const {
  Info(fmt::format("SetupProductsSucceed (attempt {})", attempt));
  Track("SetupProductsSucceed", {attempt});
}

void EconomyTrackingHandler::OnCacheReadFailed(const std::string& path, const std::exception_ptr& error) const {
  Error(fmt::format("Failed to read product cache at '{}': {}", path, base::FullText(error)));
  Track("CacheReadFailed", {path, base::FullText(error)});
}

void EconomyTrackingHandler::OnCacheWriteFailed(const std::string& path, const std::exception_ptr& error) const {
  Error(fmt::format("Failed to write product cache at '{}': {}", path, base::FullText(error)));
  Track("CacheWriteFailed", {path, base::FullText(error)});
}

// Only logged, like a failed setup, since this too comes once for each failed attempt.
void EconomyTrackingHandler::OnFetchPurchasesAndResumeFailed(native::EconomyResumePurchasesResultCode code) const {
  Warning("FetchPurchasesAndResume failed: " + TextOf(code));
}

void EconomyTrackingHandler::OnUnknownStoreProductRequested(const std::string& productId) const {
  Error(fmt::format("UnknownStoreProductRequested GetStoreProduct called for unknown product: '{}'", productId));
  Track("UnknownStoreProductRequested", {productId});
}

// The manager calls this before it looks at the id, so a start that fails gives this event first
// and then PurchaseStartFailed.
void EconomyTrackingHandler::OnPurchaseStarted(const std::string& purchaseId, const std::string& productId,
                                               uint32_t amount) const {
  Info(fmt::format("Purchase started for product '{}' (amount {}) purchaseId: {}", productId, amount, purchaseId));
  Track("PurchaseStarted", {productId, purchaseId, amount});
}

void EconomyTrackingHandler::OnPurchaseStartFailed(const std::string& productId, uint32_t amount) const {
  Error(fmt::format("Purchase failed to start for product '{}' (amount {})", productId, amount));
  Track("PurchaseStartFailed", {productId, amount});
}

// The handler stays registered and uncommitted after this, so the commit can be tried again.
void EconomyTrackingHandler::OnCommitFailed(const std::string& purchaseId, native::EconomyCommitErrorCode code) const {
  Error(fmt::format("CommitPurchase failed: {} — {}", purchaseId, TextOf(code)));
  Track("PurchaseCommitFailed", {code, purchaseId});
}

void EconomyTrackingHandler::OnCommitOnNonTerminalPurchase(const std::string& purchaseId) const {
  Error("Commit called on non-terminal purchase: " + purchaseId);
  Track("CommitOnNonTerminalPurchase", {purchaseId});
}

// No handler is registered under the id: it was not seen before, or it has been committed and
// forgotten.
void EconomyTrackingHandler::OnUnknownPurchaseEvent(const std::string& purchaseId, Results kind) const {
  Error(fmt::format("{} event for unknown purchase: {}", TextOf(kind), purchaseId));
  Track("UnknownPurchaseEvent", {purchaseId, kind});
}

void EconomyTrackingHandler::OnPurchaseResult(const std::string& purchaseId, const PurchaseResult& result) const {
  const std::string& product = result.ProductId;
  const std::string& transaction = result.CorvelTransactionId;
  Info(
      fmt::format("Purchase result for: purchaseId: {} ProductId: {} ResolvedIdHash: {} CorvelTransactionId: {} "
                  "TransactionType: {}",
                  purchaseId, product, result.ResolvedIdHash, transaction, result.TransactionType));
  // Each outcome has its own event and order of values: a pending one begins with the reason, a
  // failed one ends with the error code, and a successful one ends with the transaction type. A
  // missing reason or code is sent as an empty string, so the positions hold.
  if (result.Result == Results::Pending) {
    const std::string reason = result.PendingReason ? TextOf(*result.PendingReason) : "";
    Warning("Purchase pending PendingReason: " + reason);
    Track("PendingPurchase", {reason, product, purchaseId, transaction});
  } else if (result.Result == Results::Failed) {
    const std::string code = result.Error ? TextOf(result.Error->ErrorCode) : "";
    Warning("Purchase failed ErrorCode: " + code);
    Track("PurchaseFailed", {"ErrorReturnedFromStore", product, purchaseId, transaction, code});
  } else {
    // The contents go to the log alone, and a success without its payload shows as an empty list.
    Info(fmt::format("Purchase succeeded ContentToDeliver Count :{} ServerDeliveredContent Count:{}",
                     result.Success ? FormatContents(result.Success->ContentToDeliver) : " []",
                     result.Success ? FormatContents(result.Success->ServerDeliveredContent) : " []"));
    Track("PurchaseSucceeded", {"PurchaseSucceeded", product, purchaseId, transaction, result.TransactionType});
  }
}

void EconomyTrackingHandler::OnUncommittedPurchaseOnDispose(const std::string& purchaseId,
                                                            const std::optional<PurchaseResult>& result,
                                                            bool resumed) const {
  // A purchase without a result gets a text too, so the event keeps its three values.
  const std::string outcome = result ? TextOf(result->Result) : "no result yet";
  const char* origin = resumed ? "resumed" : "fresh";
  Error(fmt::format("Uncommitted {} purchase at Dispose: {} ({})", origin, purchaseId, outcome));
  Track("UncommittedPurchaseOnDispose", {purchaseId, outcome, origin});
}

}  // namespace economy
