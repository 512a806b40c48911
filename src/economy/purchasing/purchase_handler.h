#pragma once

#include <memory>

#include "base/handlers.h"
#include "base/task.h"
#include "economy/purchasing/economy_tracking_handler.h"

namespace sdk {
struct IEconomy;
}

namespace economy {

// One purchase of the economy manager, which the game's shop doesn't use. Its first result is final. It keeps working
// after the manager has gone.
class PurchaseHandler {
 public:
  base::Handlers<PurchaseHandler&> ResultReceived;
  base::Handlers<> Committed;

  PurchaseHandler(sdk::IEconomy& economy, std::shared_ptr<EconomyTrackingHandler> reports, std::string purchaseId)
      : economy(economy), reports(std::move(reports)), purchaseId(std::move(purchaseId)) {}

  const std::string& PurchaseId() const { return purchaseId; }
  bool IsDone() const { return result.has_value(); }
  bool IsCommitted() const { return isCommitted; }
  const std::optional<PurchaseResult>& Result() const { return result; }
  // Ends when there is a result.
  base::Task<> ToAwaitable(const base::CancelToken& token = {}) const { return done.GetTask().WithCancellation(token); }

  // After the contents have been handed out.
  native::EconomyCommitErrorCode Commit();
  void Notify(PurchaseResult received);

 private:
  sdk::IEconomy& economy;
  std::shared_ptr<EconomyTrackingHandler> reports;
  std::string purchaseId;
  std::optional<PurchaseResult> result;
  base::TaskSource<> done;
  bool isCommitted = false;
};

}  // namespace economy
