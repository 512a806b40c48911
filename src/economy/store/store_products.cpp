/*
 * Fetches product data from the store in the background and keeps it for lookups. Prefetch queues
 * SKUs and starts a single loop, which asks for all that are queued, waits for the answer and
 * tries again after a failure. TakeAnswer turns a good answer into entries, marks them as fetched
 * in this session and saves them. At the next start the constructor loads the saved entries, so
 * prices exist before the first answer.
 */
#include "economy/store/store_products.h"

#include <fmt/core.h>

#include "base/type.h"
#include "engine/core/frames.h"
#include "framework/logging.h"
#include "sdk/commerce/store.h"

namespace economy {
namespace {

using base::TextOf;
using engine::Frames;
using framework::Log;

constexpr float secondsBeforeFetching = 2;
constexpr float secondsAfterSuccess = 1;
constexpr float secondsAfterFailure = 10;

// Fields that the store leaves out become empty strings. The cast of the type needs both
// enumerations to number their values alike.
StoreProduct ToStoreProduct(const native::StoreBaseProduct& product) {
  return {{product.ProductId.value_or("")},
          static_cast<StoreProductType>(product.Type),
          product.Title.value_or(""),
          product.Price.value_or(""),
          product.PriceInCents,
          product.Currency.value_or("")};
}

}  // namespace

DESCRIBE(StoreProduct) {
  type.FIELD(storeSku).FIELD(type).FIELD(title).FIELD(price).FIELD(priceInCents).FIELD(currency);
}

std::string StoreProduct::ToString() const {
  return fmt::format("Id: {}Type: {}Title: {}Price: {}PriceInCents: {}Currency: {}", storeSku.id, TextOf(type), title,
                     price, priceInCents, currency);
}

DESCRIBE(StoreUserData) {
  type.FIELD(StoreProductsList);
}

StoreProducts::StoreProducts(sdk::IStore& store, framework::Persisted<StoreUserData> saved, StoreTracker& tracker)
    : store(store), saved(saved), tracker(tracker) {
  // Saved products are not marked as fetched, so UpdatedInThisSession remains false until the
  // store itself answers.
  for (const StoreProduct& product : saved.Value().StoreProductsList) products[product.storeSku] = product;
}

// Entries are overwritten in place and never erased, so the pointer lasts as long as this object,
// though a later answer may change what it points to.
const StoreProduct* StoreProducts::Find(const StoreSku& sku) const {
  const auto found = products.find(sku);
  return found == products.end() ? nullptr : &found->second;
}

void StoreProducts::Prefetch(const std::vector<StoreSku>& skus) {
  const size_t queuedBefore = queued.size();
  for (const StoreSku& sku : skus) {
    if (!fetchedInThisSession.contains(sku)) queued.insert(sku);
  }
  // A set ignores SKUs that are already queued, so an unchanged size means that nothing was added.
  if (queued.size() == queuedBefore) return Log::Info("Nothing new to prefetch!");
  tracker.Track("TryingSetupProducts", {queued.size() - queuedBefore});
  // A running loop reads the queue again in each round and will find the new SKUs, so a second
  // loop must not start.
  if (!fetching.IsDone()) return;
  fetching = FetchUntilQueueIsEmpty(ending.Token());
  fetching.Forget();
}

base::Task<> StoreProducts::FetchUntilQueueIsEmpty(base::CancelToken token) {
  co_await Frames::Delay(secondsBeforeFetching, token);
  while (!queued.empty()) {
    // A copy, because Prefetch may add SKUs during the wait. Only those asked for are removed
    // afterwards, and the others get the next round.
    const std::set<StoreSku> asked = queued;
    Log::Info(fmt::format("TryToFetchProductsFromStore productsToPreFetch count: {}", asked.size()));
    const bool succeeded = co_await Fetch(asked).WithCancellation(token);
    if (succeeded) {
      Log::Info("Shop Service SetupProducts succeeded");
      tracker.Track("SetupProductsSucceeded", {answerCount});
      // SKUs missing from the answer leave the queue too, so they do not keep the loop going. They
      // are not marked as fetched, and a later Prefetch can queue them again.
      for (const StoreSku& sku : asked) queued.erase(sku);
    } else {
      Log::Warning("Shop Service SetupProducts ERROR Retrying in 10 seconds");
    }
    co_await Frames::Delay(succeeded ? secondsAfterSuccess : secondsAfterFailure, token);
  }
}

// A refused call, an exception and an unusable answer all give false, which the loop takes as a
// reason to retry.
base::Task<bool> StoreProducts::Fetch(const std::set<StoreSku>& skus) {
  std::vector<native::StoreBaseProductSelector> selectors;
  for (const StoreSku& sku : skus) selectors.push_back({sku.id});
  const base::TaskSource<bool> outcome;
  try {
    const native::Result result = store.SetupProducts(
        selectors, [this, skus, outcome, token = ending.Token()](const auto& status, const auto& answered) {
          // The destructor cancels the token, so an answer that comes after it does not touch the
          // destroyed object. TrySetResult lets a repeated answer pass without disturbing the
          // first result.
          if (!token.IsCancelled()) outcome.TrySetResult(TakeAnswer(skus, status, answered));
        });
    if (result == native::Result::YSTRA_RESULT_OK) {
      Log::Info("SetupProducts result " + TextOf(result));
      return outcome.GetTask();
    }
    Log::Error("Failed to setup products. Result:" + TextOf(result));
  } catch (const std::exception&) {
    Log::Error("Exception thrown during product setup!", std::current_exception());
  }
  return base::FromResult(false);
}

bool StoreProducts::TakeAnswer(const std::set<StoreSku>& asked, const native::StoreBaseStatus& status,
                               const std::vector<native::StoreBaseProduct>& answered) {
  ++answerCount;
  if (status.Status != native::StoreBaseStatusCode::YSTRA_STORE_BASE_STATUS_CODE_SUCCESS) {
    Log::Warning(
        fmt::format("SetupResponse failed with statusResponse: {} PlatformDetail Code: {} PlatformDetail Msg: {}",
                    TextOf(status.Status), status.PlatformDetail.Code, status.PlatformDetail.Msg.value_or("")));
    return false;
  }
  Log::Info("SetGetProductsCb status: " + TextOf(status.Status));
  Log::Info(fmt::format("SetGetProductsCb products count: {}", answered.size()));
  // An empty answer counts as a failure even with a success status; otherwise the SKUs would leave
  // the queue without any product.
  if (answered.empty()) {
    Log::Info("SetGetProductsCb products count is 0. Failing to be able to retry");
    return false;
  }
  std::vector<StoreProduct> converted;
  for (const auto& product : answered) converted.push_back(ToStoreProduct(product));
  if (converted.size() != asked.size()) ReportMissing(asked, converted);
  for (const StoreProduct& product : converted) {
    products[product.storeSku] = product;
    fetchedInThisSession.insert(product.storeSku);
  }
  saved.Modify([&](StoreUserData& data) { data.StoreProductsList = converted; });
  return true;
}

// Takes the asked SKUs by value because it strikes out the answered ones. With a, b and c asked
// and a and c answered, it reports a count of 2 and b as missing.
void StoreProducts::ReportMissing(std::set<StoreSku> asked, const std::vector<StoreProduct>& answered) {
  for (const StoreProduct& product : answered) asked.erase(product.storeSku);
  std::vector<std::string> ids;
  for (const StoreSku& sku : asked) ids.push_back(sku.id);
  const std::string missing = base::Join(ids, ", ");
  Log::Info("HandleSetupProductsResponse Products count mismatch! Missing products: " + missing);
  tracker.Track("ProductsCountMismatch", {answered.size(), missing});
}

}  // namespace economy
