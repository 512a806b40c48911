/*
 * Commits a purchase through the SDK and stores its first result, telling the subscribers and then
 * the waiting tasks.
 */
#include "economy/purchasing/purchase_handler.h"

#include "sdk/commerce/economy.h"

namespace economy {

native::EconomyCommitErrorCode PurchaseHandler::Commit() {
  if (!IsDone()) reports->OnCommitOnNonTerminalPurchase(purchaseId);
  const native::EconomyCommitErrorCode code = economy.CommitPurchase(purchaseId);
  if (code == native::EconomyCommitErrorCode::YSTRA_ECONOMY_COMMIT_ERROR_CODE_OK) {
    isCommitted = true;
    // Makes the manager drop its references, so the caller must hold the handler itself.
    Committed();
  } else {
    reports->OnCommitFailed(purchaseId, code);
  }
  return code;
}

void PurchaseHandler::Notify(PurchaseResult received) {
  // Later results are dropped, so what subscribers have acted on does not change.
  if (IsDone()) return;
  result = std::move(received);
  ResultReceived(*this);
  done.TrySetResult();
}

}  // namespace economy
