/*
 * Carries a purchase from the request to the store, through its answer and the commit, to the
 * promise or event that tells the outcome. A request waits in waitingForStore under its SKU until
 * it is answered, then in commits under its transaction id until the commit ends. An answer that
 * fits no waiting request is rebuilt from its payload and goes down the same road. Paid content is
 * noted in the grant journal before the commit, and ResumeInterrupted compares that journal with
 * what the store still lists.
 */
#include "economy/store/store_purchases.h"

#include <fmt/core.h>

#include <algorithm>

#include "base/json.h"
#include "base/json_text.h"
#include "base/type.h"
#include "contracts/economy/shop_events.h"
#include "economy/grants/grant_services.h"
#include "economy/grants/pre_registration_checker.h"
#include "economy/inventory/grant_journal.h"
#include "sdk/commerce/store.h"

namespace economy {
namespace {

using base::TextOf;
using framework::Log;
using native::StoreBasePurchase;
using native::StoreBaseStatus;
using enum native::Result;
using enum native::StoreBaseStatusCode;
using enum PurchaseRequestType;
using enum StoreStatusCode;

// Goes to the store as text and comes back in PurchaseUserData, so the content survives even when
// the game that asked has ended. The fresh GUID in callId makes two payloads for the same SKU and
// content differ, which TakeRequestFor relies on.
struct PurchasePayload {
  static void Describe(base::Describing<PurchasePayload>& type) { type.FIELD(callId).FIELD(productContent); }

  base::OptionalText callId{};
  PurchaseResponse::Content productContent{};
};

PurchaseResponse::Content ContentOfPayload(const std::string& payload) {
  try {
    if (!base::IsBlank(payload)) return base::FromJson<PurchasePayload>(payload, base::mappedJson).productContent;
  } catch (const base::Error&) {
    Log::Error("Failed to deserialize purchase payload", std::current_exception());
  }
  return std::nullopt;
}

std::string MessageOf(const StoreBaseStatus& status) {
  return status.PlatformDetail.Msg.value_or("");
}

GrantJournal& Journal() {
  return Services::GetService<GrantJournal>();
}

std::string CurrentError() {
  return base::FullText(std::current_exception());
}

}  // namespace

StoreStatusCode ToStoreStatusCode(native::StoreBaseStatusCode status) {
  if (base::IsDefined(status)) return static_cast<StoreStatusCode>(status);
  Log::Error("Missing StoreStatusCode for " + TextOf(status));
  return StoreStatusCodeError;
}

StoreStatusCode ToStoreStatusCode(native::Result result) {
  if (result == YSTRA_RESULT_OK) return StoreStatusCodeSuccess;
  if (result == YSTRA_RESULT_CANCELED) return StoreStatusCodeCancelled;
  if (result != YSTRA_RESULT_ERROR) Log::Error("Missing Result code for " + TextOf(result));
  return StoreStatusCodeError;
}

StorePurchases::StorePurchases(sdk::IStore& store, StoreTracker& tracker, framework::IEventBus& bus)
    : store(store),
      tracker(tracker),
      bus(bus),
      observing(store.PurchaseObserved.Subscribe(base::Bind<&StorePurchases::OnPurchased>(this))) {}

// Both maps count, as a request has left the first when it enters the second. There the key is a
// transaction id, so the SKU has to be searched for.
bool StorePurchases::IsInProgress(const StoreSku& sku) const {
  return waitingForStore.contains(sku) ||
         std::ranges::any_of(commits, [&](const auto& entry) { return entry.second.request.sku == sku; });
}

framework::IAsync<PurchaseResponse> StorePurchases::Begin(const StoreSku& sku, const ProductContent& content) {
  const Request request{sku, Standard, content,
                        base::ToJson(PurchasePayload{base::NewGuid(), content}, base::mappedJson)};
  // Stored before the store is asked, or an answer inside Purchase would find no request and be
  // treated as a restored one. The SKU must not be waiting already: emplace would keep the older
  // entry and leave the new promise out of the map.
  waitingForStore.emplace(sku, request);
  try {
    const native::Result result = store.Purchase(sku.id, tracker.FunnelId(), request.payload);
    if (result == YSTRA_RESULT_OK) return request.promise;
    tracker.Track("PurchaseFailed", {"ErrorWhenInitiatingPurchase", Standard, result, sku.id, request.payload});
    Log::Warning("Store returned invalid result: " + TextOf(result));
    FailWaitingRequest(sku, ToStoreStatusCode(result));
  } catch (const std::exception&) {
    tracker.Track("PurchaseFailed",
                  {"ExceptionWhenInitiatingPurchase", Standard, CurrentError(), sku.id, request.payload});
    Log::Warning("Failed to initiate purchase");
    FailWaitingRequest(sku, StoreStatusCodeError);
  }
  return request.promise;
}

void StorePurchases::FailWaitingRequest(const StoreSku& sku, StoreStatusCode status) {
  // The entry leaves the map before the promise is finished, so whoever hears the outcome finds
  // the SKU no longer waiting.
  const auto entry = waitingForStore.extract(sku);
  if (!entry) return Log::Error("Purchase request not found in the map: " + sku.id);
  Complete(entry.mapped(), PurchaseResponse::Failure(status, entry.mapped().content));
}

void StorePurchases::OnPurchased(const StoreBaseStatus& status, const StoreBasePurchase& purchase) {
  const std::string sku = purchase.ProductId.value_or("");
  const std::string transactionId = purchase.CorvelTransactionId.value_or("");
  Log::Info(fmt::format(
      "OnPurchased - Product: {}, Status: {}, PlatformDetail.Code: {}, PlatformDetail.Msg: {}, TransactionId: {}", sku,
      TextOf(status.Status), status.PlatformDetail.Code, MessageOf(status), transactionId));
  const Request request = TakeRequestFor(purchase);
  TrackAnswer(request, status, purchase);
  const bool isPaid = status.Status == YSTRA_STORE_BASE_STATUS_CODE_SUCCESS;
  const bool isPending = status.Status == YSTRA_STORE_BASE_STATUS_CODE_PENDING;
  if (!isPaid && status.Status != YSTRA_STORE_BASE_STATUS_CODE_CANCELLED) {
    Log::Warning(fmt::format("Purchase failed with status: {} for product: {}", TextOf(status.Status), sku));
  }
  auto* preRegistration = Services::TryGetService<IPreRegistrationService>();
  if (!isPaid && !isPending && preRegistration)
    preRegistration->TryMarkHasCheckedPreRegistration(request.type == PreRegistrationProduct);
  // A failure without a transaction leaves nothing to commit.
  if (isPending || (!isPaid && transactionId.empty())) {
    // The caller's promise ends here. If a pending purchase is answered again later, its request
    // is gone and it comes back as a restored one. A rejected purchase with transaction T1, by
    // contrast, goes on to the commit.
    return Complete(request, PurchaseResponse::Failure(ToStoreStatusCode(status.Status), request.content));
  }
  // Noted before the commit, because the store forgets a committed purchase and the game may end
  // before the items are granted. Without content there is nothing to note.
  if (isPaid && request.content) Journal().NotePaid(transactionId, *request.content);
  // The purchase status goes along because a failed purchase with a transaction is committed too,
  // and Conclude must still report it as failed.
  BeginCommit({request, status.Status}, transactionId);
}

// An older purchase of the same SKU may arrive while a new one waits; the payload tells them apart.
StorePurchases::Request StorePurchases::TakeRequestFor(const StoreBasePurchase& purchase) {
  const StoreSku sku{purchase.ProductId.value_or("")};
  const std::string payload = purchase.PurchaseUserData.value_or("");
  const auto waiting = waitingForStore.find(sku);
  // An empty payload cannot contradict the waiting request, so it counts as a match. If payload B
  // arrives while the request for the same SKU carries A, then A stays in the map and B is
  // restored below.
  if (waiting != waitingForStore.end() && (payload.empty() || payload == waiting->second.payload)) {
    return waitingForStore.extract(waiting).mapped();
  }
  Log::Warning("OnPurchased - Trying to restore purchase! " + sku.id);
  const bool isGift = PreRegistrationProductChecker::IsPreRegistrationProduct(sku.id, "Android");
  // The new request has a promise that nobody waits on, so Conclude goes by its type to announce a
  // success by event. The content is missing when the payload is blank or unreadable.
  return {sku, isGift ? PreRegistrationProduct : RestoredRequest, ContentOfPayload(payload), payload};
}

void StorePurchases::TrackAnswer(const Request& request, const StoreBaseStatus& status,
                                 const StoreBasePurchase& purchase) {
  const auto track = [&](const char* trigger, const char* reason) {
    tracker.Track(trigger, {reason, request.type, status.Status, request.sku.id, status.Status,
                            status.PlatformDetail.Code, MessageOf(status), purchase.CorvelTransactionId.value_or(""),
                            purchase.PurchaseUserData ? base::Quoted(*purchase.PurchaseUserData) : "null"});
  };
  if (status.Status != YSTRA_STORE_BASE_STATUS_CODE_SUCCESS) return track("PurchaseFailed", "ErrorReturnedFromStore");
  track("PurchaseSucceeded", "PurchaseSucceeded");
  // A paid answer can send two events: with no content, or with an empty item list,
  // PurchaseSucceeded is followed by PurchaseFailed. This touches the tracking only; the commit
  // goes ahead.
  if (!request.content) {
    Log::Error("Product content is null, probably JSON payload deserialization failed.");
    track("PurchaseFailed", "ProductContentIsNull");
  } else if (request.content->ItemAmounts.empty()) {
    track("PurchaseFailed", "ZeroItemsAmount");
  }
}

void StorePurchases::BeginCommit(const Commit& commit, const std::string& transactionId) {
  // Refers to the caller's commit, not to the copy in the map, so it stays valid when an answer
  // inside Commit has already removed that copy.
  const Request& request = commit.request;
  Log::Info("OnPurchased - Committing Purchase: " + request.sku.id);
  tracker.Track("StartingPurchaseCommit", {request.type, request.sku.id, commit.purchaseStatus, transactionId});
  // When the transaction is already being committed, the second request fails, while the first
  // keeps its entry and its promise.
  if (!commits.emplace(transactionId, commit).second) {
    Log::Error("commitRequestMap already sku: " + request.sku.id);
    return Complete(request, PurchaseResponse::Failure(StoreStatusCodeError, request.content));
  }
  try {
    // The callback may outlive this object, so it carries a weak pointer to life and does nothing
    // once that has gone.
    const native::Result result =
        store.Commit(transactionId, [this, life = std::weak_ptr(life)](const auto& status, const auto& id) {
          if (!life.expired()) OnCommitted(status, id);
        });
    if (result == YSTRA_RESULT_OK) return;
    tracker.Track("PurchaseCommitFailed", {"ErrorWhenInitiatingCommit", request.type, result, "", "", transactionId});
    Log::Warning("Failed to commit. Result:" + TextOf(result));
    FailCommit(transactionId, ToStoreStatusCode(result));
  } catch (const std::exception&) {
    tracker.Track("PurchaseCommitFailed",
                  {"ExceptionWhenInitiatingCommit", request.type, CurrentError(), "", "", transactionId});
    Log::Warning("Failed to commit purchase");
    FailCommit(transactionId, StoreStatusCodeError);
  }
}

void StorePurchases::FailCommit(const std::string& transactionId, StoreStatusCode status) {
  const auto entry = commits.extract(transactionId);
  if (!entry) return Log::Error("Commit request not found in the map: " + transactionId);
  Complete(entry.mapped().request, PurchaseResponse::Failure(status, entry.mapped().request.content));
}

void StorePurchases::OnCommitted(const StoreBaseStatus& status, const std::string& transactionId) {
  const int64_t code = status.PlatformDetail.Code;
  const std::string message = MessageOf(status);
  Log::Info(fmt::format("Commit Callback-> status: {}, status code: {}, status msg: {}, corvelTransactionId: id: {}",
                        TextOf(status.Status), code, message, transactionId));
  const auto found = commits.find(transactionId);
  const std::string type = found == commits.end() ? "" : TextOf(found->second.request.type);
  if (status.Status != YSTRA_STORE_BASE_STATUS_CODE_SUCCESS) {
    tracker.Track("PurchaseCommitFailed",
                  {"ErrorReturnedFromStore", type, status.Status, code, message, transactionId});
    Log::Warning(
        fmt::format("Commit failed with status: {} for transactionId: {}", TextOf(status.Status), transactionId));
    // After a mere error the store may have committed all the same.
    if (status.Status == YSTRA_STORE_BASE_STATUS_CODE_REJECTED ||
        status.Status == YSTRA_STORE_BASE_STATUS_CODE_CANCELLED) {
      // Only these two answers take back the payment noted in OnPurchased. After an error the note
      // stays, and RestoreCommittedPurchases can still go by it if the store no longer lists the
      // purchase.
      Journal().Revoke(transactionId);
    }
    FailCommit(transactionId, ToStoreStatusCode(status.Status));
  } else if (found == commits.end()) {
    tracker.Track("PurchaseCommitFailed",
                  {"CommitRequestNotFoundInTheMap", status.Status, code, message, transactionId});
    Log::Error("Commit request not found in the map: " + transactionId);
  } else {
    tracker.Track("PurchaseCommitSucceeded", {type, status.Status, code, message, transactionId});
    // The extracted node lives until Conclude returns, so its reference to the commit holds, while
    // the map is already free of the transaction.
    Conclude(commits.extract(found).mapped(), transactionId);
  }
}

void StorePurchases::Conclude(const Commit& commit, const std::string& transactionId) {
  const Request& request = commit.request;
  const bool isPaid = commit.purchaseStatus == YSTRA_STORE_BASE_STATUS_CODE_SUCCESS;
  tracker.Track("SettingPurchaseResponse", {isPaid ? "PurchaseSucceeded" : "PurchaseFailed", transactionId});
  if (!isPaid)
    return Complete(request, PurchaseResponse::Failure(ToStoreStatusCode(commit.purchaseStatus), request.content));
  const auto response = PurchaseResponse::Success(request.content, transactionId);
  if (request.type != Standard && request.content) {
    // A restored or pre-registration request has no caller waiting, so the response goes out as an
    // event once Complete finishes the promise.
    request.promise.Finally([this, response](const auto&) { bus.PublishToAll(RestorePurchaseEvent{response}); });
  }
  Complete(request, response);
}

// An exception out of Finish ends here. Let through, it could reach the catch blocks of Begin and
// BeginCommit, which would track and fail the same request again, or the store's own callback.
void StorePurchases::Complete(const Request& request, PurchaseResponse response) {
  try {
    request.promise.Finish(std::move(response));
  } catch (const std::exception&) {
    Log::Error("Exception thrown finishing purchase!", std::current_exception());
  }
}

void StorePurchases::ResumeInterrupted() {
  // The flag is raised before the store is asked, since OnGetPurchases may run inside the call and
  // lower it. Raised afterwards, it would then block later resumes for good.
  if (std::exchange(isGetPurchasesInProgress, true)) {
    return Log::Info("YSTRAStoreService Skipping ResumeInterruptedPurchases call because it is already in progress");
  }
  Log::Info("YSTRAStoreService ResumeInterruptedPurchases called");
  tracker.Track("TryingToResumePurchases");
  try {
    const native::Result result = store.GetPurchases([this, life = std::weak_ptr(life)](const auto& response) {
      const native::StoreGetPurchasesResult nothing{{YSTRA_STORE_BASE_STATUS_CODE_ERROR}};
      if (!life.expired()) OnGetPurchases(response ? response->NativeResult : nothing);
    });
    if (result == YSTRA_RESULT_OK) return;
    tracker.Track("ResumePurchasesFailed", {"ErrorReturnedFromStore", result});
    Log::Warning("Failed to resume interrupted purchases. Result:" + TextOf(result));
  } catch (const std::exception&) {
    tracker.Track("ResumePurchasesFailed", {"ExceptionWhenResumingPurchases"});
    Log::Error("Failed to resume interrupted purchases", std::current_exception());
  }
  isGetPurchasesInProgress = false;
}

// The purchases themselves come through OnPurchased.
void StorePurchases::OnGetPurchases(const native::StoreGetPurchasesResult& result) {
  isGetPurchasesInProgress = false;
  const auto status = result.Status.Status;
  const int64_t code = result.Status.PlatformDetail.Code;
  const std::string message = MessageOf(result.Status);
  Log::Info(fmt::format("GetPurchases Status {} PlatformDetail code:{} message: {}", TextOf(status), code, message));
  if (status != YSTRA_STORE_BASE_STATUS_CODE_SUCCESS) {
    tracker.Track("ResumePurchasesFailed", {"ErrorReturnedFromStore", status, code, message});
    return Log::Warning("GetPurchases failed with status: " + TextOf(status));
  }
  tracker.Track("ResumePurchasesSucceeded");
  for (const StoreBasePurchase& purchase : result.Purchases) {
    const std::string transactionId = purchase.CorvelTransactionId.value_or("");
    Log::Info("GetPurchases corvelTransactionId: " + transactionId);
    tracker.Track("PendingPurchase", {status, code, message, transactionId});
  }
  RestoreCommittedPurchases(result.Purchases);
}

// The store has forgotten these: the game ended between their commit and their grant.
void StorePurchases::RestoreCommittedPurchases(const std::vector<StoreBasePurchase>& stillOpen) {
  for (const PurchaseResponse& owed : Journal().OwedPurchases()) {
    const bool isOpen = std::ranges::count(stillOpen, owed.TransactionId, &StoreBasePurchase::CorvelTransactionId) > 0;
    // Open purchases arrive through OnPurchased and those under commit through Conclude, so
    // publishing them here could announce them twice. If T1, T2 and T3 are owed, T1 is still open
    // and T2 is in commits, only T3 is published.
    if (!isOpen && !commits.contains(*owed.TransactionId)) bus.PublishToAll(RestorePurchaseEvent{owed});
  }
}

}  // namespace economy
