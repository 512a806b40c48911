/*
 * Brings in the catalog from the cache, the bundled file or the backend, and keeps its product
 * groups for lookup. The three operations go through Share, which joins callers to a run already
 * under way and has a new run wait for the others, so their bodies don't overlap. UpdateCatalog
 * renews just the library's catalog; the groups held here change when ResolveProducts or
 * LoadCachedProducts runs after it. The getters read those groups and report what they lack.
 * Dispose cancels the waits, and later calls to the operations and getters throw.
 */
#include "economy/catalog/simple_catalog_manager.h"

#include "engine/core/frames.h"
#include "engine/platform/files.h"
#include "native/commerce/catalog_files.h"
#include "sdk/commerce/catalog.h"
#include "sdk/modules/identity.h"

namespace economy {
namespace {

using namespace native;
using base::Task;
using engine::Files;
using enum CatalogCacheSource;
using enum CatalogLoadProductsStatus;
using enum CatalogResolveProductGroupsStatus;

const std::string bundledFileName = "bundle_catalog.txt";

// The callback holds its own copy of the source, which completes the same task, so it may come
// after the code that started the load has moved on. With TrySetResult a second completion is
// ignored.
sdk::CatalogLoadProductsCallback Ending(base::TaskSource<CatalogLoadProductsStatus> loaded) {
  return [loaded](CatalogLoadProductsStatus status, const CatalogCacheInfo&) { loaded.TrySetResult(status); };
}

struct Resolution {
  CatalogResolveProductGroupsStatus status;
  CatalogProductGroupsHolder groups;
};

Task<Resolution> Resolve(sdk::ICatalog& catalog, const std::vector<std::string>& ids) {
  const base::TaskSource<Resolution> resolved;
  catalog.ResolveProductGroups(ids, [resolved](CatalogResolveProductGroupsStatus status, const auto& holder) {
    // A missing holder becomes an empty one, which reads as no groups resolved and none failed.
    resolved.TrySetResult(Resolution{status, holder.value_or(CatalogProductGroupsHolder())});
  });
  return resolved.GetTask();
}

}  // namespace

SimpleCatalogManager::SimpleCatalogManager(sdk::ICatalog& catalog, sdk::ISessionKeyProvider& session,
                                           CatalogManagerOptions options, CatalogTrackingHandler reports)
    : catalog(catalog), session(session), options(std::move(options)), reports(std::move(reports)) {
  // The parameter has been moved from by now, so the check has to name the member. An empty list
  // is refused; otherwise 0 groups resolved out of 0 would pass for complete.
  if (this->options.ProductGroupIds.empty()) throw base::ArgumentNullError("ProductGroupIds");
}

SimpleCatalogManager::Operation SimpleCatalogManager::LoadCachedProducts(base::CancelToken token) {
  return Share(&loadingCache, &SimpleCatalogManager::LoadCachedProductsCore, token);
}

SimpleCatalogManager::Operation SimpleCatalogManager::UpdateCatalog(base::CancelToken token) {
  return Share(&updating, &SimpleCatalogManager::LoadProductsWithRetries, token);
}

SimpleCatalogManager::Operation SimpleCatalogManager::ResolveProducts(base::CancelToken token) {
  return Share(&resolving, &SimpleCatalogManager::ResolveProductGroupsWithRetries, token);
}

// Joins the run in the slot or starts one. The token ends just this caller's wait: it isn't handed
// to the body, so the run goes on for the others and is cancelled by disposal alone.
SimpleCatalogManager::Operation SimpleCatalogManager::Share(Slot* slot, Body body, base::CancelToken token) {
  ThrowIfDisposed();
  if (*slot) co_return co_await (*slot)->WithCancellation(token);
  const base::TaskSource<CatalogOperationResult> outcome;
  // Gathered before the slot is filled, or the run would wait for itself. The slot in turn is
  // filled before the run starts, since a run that ends at once would otherwise empty it too early
  // and leave a finished task there for good.
  std::vector<Operation> predecessors = OperationsUnderWay();
  *slot = outcome.GetTask();
  RunShared(slot, body, std::move(predecessors), outcome).Forget();
  co_return co_await outcome.GetTask().WithCancellation(token);
}

// The slot is free again before the callers go on, so that they may start the next run.
Task<> SimpleCatalogManager::RunShared(Slot* slot, Body body, std::vector<Operation> predecessors,
                                       base::TaskSource<CatalogOperationResult> outcome) {
  // If LoadCachedProducts, UpdateCatalog and ResolveProducts are called in a row, the second waits
  // for the first and the third for both. A run waits only for earlier ones, so no two can wait
  // for each other.
  for (const Operation& predecessor : predecessors) {
    try {
      co_await predecessor;
    } catch (const std::exception&) {
      // That is for its own callers to hear of.
    }
  }
  try {
    // Disposal may have come while the predecessors were awaited. The body is then not begun, and
    // the callers get the error.
    disposal.Token().ThrowIfCancelled();
    const bool succeeded = co_await (this->*body)();
    slot->reset();
    outcome.TrySetResult(succeeded ? CatalogOperationResult::Success : CatalogOperationResult::Error);
  } catch (...) {
    slot->reset();
    outcome.TrySetError(std::current_exception());
  }
}

std::vector<SimpleCatalogManager::Operation> SimpleCatalogManager::OperationsUnderWay() const {
  std::vector<Operation> operations;
  for (const Slot& slot : {loadingCache, updating, resolving}) {
    if (slot) operations.push_back(*slot);
  }
  return operations;
}

Task<bool> SimpleCatalogManager::LoadCachedProductsCore() {
  // Read once, before a bundle is loaded. The source stays NONE after a bundle load, so resolved
  // groups are looked for just where the cache came from the backend.
  const CatalogCacheSource source = catalog.GetCacheInfo().Source;
  if (source == YSTRA_CATALOG_CACHE_SOURCE_UNINITIALIZED) {
    reports.OnCacheUninitialized();
    co_return false;
  }
  if (source == YSTRA_CATALOG_CACHE_SOURCE_NONE) {
    if (!options.UseBundledCatalog) {
      reports.OnNoCacheAvailable();
      co_return false;
    }
    const bool isLoaded = co_await LoadBundledCatalog();
    if (!isLoaded) co_return false;
  }
  // Two statements rather than one condition, so that the resolved groups are read even if a
  // definition failed.
  const bool hasDefinitions = PopulateUnresolvedProducts();
  const bool hasResolutions = source != YSTRA_CATALOG_CACHE_SOURCE_BACKEND || ResolveProductGroupsFromCache();
  const bool isComplete = hasDefinitions && hasResolutions;
  co_return isComplete;
}

Task<bool> SimpleCatalogManager::LoadBundledCatalog() {
  if (!PrepareBundledCatalogFile()) co_return false;
  const base::TaskSource<CatalogLoadProductsStatus> loaded;
  const CatalogLoadBundleResult start = catalog.LoadBundledProducts(bundledFileName, Ending(loaded));
  if (start != CatalogLoadBundleResult::YSTRA_CATALOG_LOAD_BUNDLE_SUCCESS) {
    reports.OnBundledCatalogStartFailed(start);
    // A load that didn't start may bring no callback, and the wait below would then last until
    // disposal.
    loaded.TrySetResult(YSTRA_CATALOG_LOAD_PRODUCTS_FAILED);
  }
  const CatalogLoadProductsStatus status = co_await loaded.GetTask().WithCancellation(disposal.Token());
  if (status != YSTRA_CATALOG_LOAD_PRODUCTS_OK) reports.OnBundledCatalogLoadFailed(status);
  co_return status == YSTRA_CATALOG_LOAD_PRODUCTS_OK;
}

// The library reads bundles from its own folder only.
bool SimpleCatalogManager::PrepareBundledCatalogFile() const {
  const Files::Path target = Files::Data() / options.CustomDataFolder / "nonSynced" / bundledFileName;
  try {
    if (Files::Exists(Files::Shipped() / "catalog" / bundledFileName)) {
      // Written on each call, not just when the file is absent, so that a changed bundle takes
      // effect.
      Files::Replace(target, CatalogFiles::Read(Files::Shipped() / "catalog").Joined());
      return true;
    }
    reports.OnBundledCatalogNotFound(bundledFileName);
  } catch (const base::IoError&) {
    reports.OnBundledCatalogPrepareFailed(target.string(), std::current_exception());
  }
  return false;
}

// The first attempt, number 0, starts without a delay. Each attempt then waits frame by frame for
// a session key, with no time limit; disposal ends either wait.
Task<> SimpleCatalogManager::BeforeAttempt(int32_t attempt) {
  if (attempt > 0)
    co_await engine::Frames::Delay(RetryDelaySeconds(options.InitialRetryDelaySeconds, attempt), disposal.Token());
  while (!session.HasSessionKey()) co_await engine::Frames::Next(disposal.Token());
}

Task<bool> SimpleCatalogManager::LoadProductsWithRetries() {
  // MaxRetries leaves out the first try, so 2 allows attempts 0, 1 and 2, and 0 still allows one.
  for (int32_t attempt = 0; attempt <= options.MaxRetries; ++attempt) {
    co_await BeforeAttempt(attempt);
    const base::TaskSource<CatalogLoadProductsStatus> loaded;
    catalog.LoadProducts(Ending(loaded));
    const CatalogLoadProductsStatus status = co_await loaded.GetTask().WithCancellation(disposal.Token());
    if (status == YSTRA_CATALOG_LOAD_PRODUCTS_OK) co_return true;
    // Just these two statuses are worth another try; a different one ends the run at once.
    if (status != YSTRA_CATALOG_LOAD_PRODUCTS_FALLBACK_TO_CACHE && status != YSTRA_CATALOG_LOAD_PRODUCTS_FAILED) {
      reports.OnLoadProductsNonRetryableFailure(status);
      co_return false;
    }
    reports.OnLoadProductsFailed(status, attempt, options.MaxRetries);
  }
  reports.OnLoadProductsRetriesExhausted(options.MaxRetries);
  co_return false;
}

// Collects groups over several attempts in a local map, so readers see the old groups until the
// end and a cancelled run leaves them alone. With three ids, an attempt that brings two and a
// later one that brings the third add up to 3. The total counts entries of the list while the map
// counts distinct ids, so the ids must not repeat.
Task<bool> SimpleCatalogManager::ResolveProductGroupsWithRetries() {
  ResolvedGroups groups;
  for (int32_t attempt = 0; attempt <= options.MaxRetries; ++attempt) {
    co_await BeforeAttempt(attempt);
    const bool mayBringMore = co_await AttemptToResolve(attempt, &groups);
    if (!mayBringMore) break;
  }
  const size_t total = options.ProductGroupIds.size();
  if (groups.size() < total) reports.OnResolveRetriesExhausted(groups.size(), total);
  // Replaces the old groups as a whole, so pointers that GetResolvedProductGroup gave out earlier
  // must not be used after this.
  resolvedProductGroups = std::move(groups);
  // The call comes first in the condition, so the definitions are refreshed even when groups are
  // missing.
  const bool isComplete = PopulateUnresolvedProducts() && resolvedProductGroups.size() == total;
  SetProductsAvailable(isComplete);
  if (isComplete) reports.OnProductsResolved(total);
  co_return isComplete;
}

// Returns whether another attempt may bring more, not whether this one succeeded: false covers
// both a full answer and a failure that no retry mends. Each attempt asks for the whole list of
// ids again, and a group that comes twice overwrites its earlier copy.
Task<bool> SimpleCatalogManager::AttemptToResolve(int32_t attempt, ResolvedGroups* groups) {
  const Resolution resolution = co_await Resolve(catalog, options.ProductGroupIds).WithCancellation(disposal.Token());
  if (resolution.status == YSTRA_CATALOG_RESOLVE_PRODUCT_GROUPS_STATUS_SERVER_COMMUNICATION_ERROR) {
    reports.OnResolveProductGroupsFailed(resolution.status, attempt, options.MaxRetries);
    co_return true;
  }
  if (resolution.status != YSTRA_CATALOG_RESOLVE_PRODUCT_GROUPS_STATUS_OK) {
    reports.OnResolveProductGroupsNonRetryableFailure(resolution.status);
    co_return false;
  }
  for (const auto& group : resolution.groups.SuccessProductGroups) (*groups)[group.ProductGroupId.value_or("")] = group;
  // Server hook failures leave this true, but one group with a different failure turns it false,
  // even beside groups that could be retried.
  bool mayBringMore = !resolution.groups.FailedProductGroups.empty();
  for (const auto& group : resolution.groups.FailedProductGroups) {
    const auto status = group.ProductGroupStatus;
    if (status == CatalogResolvedProductGroupStatus::YSTRA_CATALOG_RESOLVED_PRODUCT_GROUP_STATUS_SERVER_HOOK_FAILURE) {
      reports.OnProductGroupResolveFailed(group.ProductGroupId.value_or(""), status);
    } else {
      reports.OnProductGroupResolveNonRetryableFailure(group.ProductGroupId.value_or(""), status);
      mayBringMore = false;
    }
  }
  co_return mayBringMore;
}

// Stores what the cache gives whatever its status, so an id can have an entry without a group. It
// goes on after a failure, so that each bad group is reported. Availability here depends on the
// resolved groups alone, not on the definitions.
bool SimpleCatalogManager::ResolveProductGroupsFromCache() {
  bool isComplete = true;
  for (const std::string& id : options.ProductGroupIds) {
    auto cached = catalog.GetCachedResolvedProductGroup(id).value();
    resolvedProductGroups[id] = std::move(cached.ResolvedProductGroup);
    if (cached.Status !=
        CatalogCachedResolvedProductGroupStatus::YSTRA_CATALOG_CACHED_RESOLVED_PRODUCT_GROUP_STATUS_OK) {
      reports.OnCachedProductGroupFailed(id, cached.Status);
      isComplete = false;
    }
  }
  SetProductsAvailable(isComplete);
  return isComplete;
}

// With unresolved products turned off there is nothing to miss, hence true. Otherwise both answers
// are stored even on failure, so callers of GetUnresolvedProductGroup must look at the statuses in
// them.
bool SimpleCatalogManager::PopulateUnresolvedProducts() {
  if (!options.UseUnresolvedProducts) return true;
  bool isComplete = true;
  for (const std::string& id : options.ProductGroupIds) {
    auto& [group, products] = unresolvedProductGroups[id];
    products = catalog.GetProducts(id).value();
    group = catalog.GetProductGroup(id).value();
    if (products.Status != CatalogGetProductsStatus::YSTRA_CATALOG_GET_PRODUCTS_OK) {
      reports.OnGetProductsFailed(id, products.Status);
      isComplete = false;
    }
    if (group.Status != CatalogGetProductGroupStatus::YSTRA_CATALOG_GET_PRODUCT_GROUP_OK) {
      reports.OnGetProductGroupFailed(id, group.Status);
      isComplete = false;
    }
  }
  return isComplete;
}

// Signals just the step from unavailable to available: a second success in a row is silent, and a
// failure in between lets the next success signal again.
void SimpleCatalogManager::SetProductsAvailable(bool available) {
  const bool wasAvailable = std::exchange(areProductsAvailable, available);
  if (available && !wasAvailable) ProductsAvailable();
}

// While an operation is in flight the call is dropped, not put off, so the cache isn't cleared in
// the middle of it. The groups held in memory stay even when the library's cache is cleared.
void SimpleCatalogManager::ClearCache() {
  ThrowIfDisposed();
  if (!OperationsUnderWay().empty()) return reports.OnClearCacheWhileBusy();
  catalog.ClearCache();
}

const CatalogResolvedProductGroup* SimpleCatalogManager::GetResolvedProductGroup(const std::string& id) const {
  ThrowIfDisposed();
  const auto found = resolvedProductGroups.find(id);
  // An entry may lack its group after a failed cache read, which was reported at the time; hence
  // null without a second report.
  if (found != resolvedProductGroups.end()) return found->second ? &*found->second : nullptr;
  reports.OnResolvedProductGroupNotFound(id);
  return nullptr;
}

const UnresolvedProductGroup* SimpleCatalogManager::GetUnresolvedProductGroup(const std::string& id) const {
  ThrowIfDisposed();
  if (!options.UseUnresolvedProducts) reports.OnUnresolvedProductsNotEnabled(id);
  const auto found = unresolvedProductGroups.find(id);
  if (found != unresolvedProductGroups.end()) return &found->second;
  reports.OnUnresolvedProductGroupNotFound(id);
  return nullptr;
}

std::optional<CatalogGetExternalPricesResult> SimpleCatalogManager::GetExternalPrices() const {
  ThrowIfDisposed();
  return catalog.GetExternalPrices();
}

// Cancels the waits but doesn't await the runs, which still touch their slots as they end, so the
// object has to outlive them. Their callers get the cancellation as an error.
void SimpleCatalogManager::Dispose() {
  disposal.Cancel();
}

void SimpleCatalogManager::ThrowIfDisposed() const {
  if (disposal.IsCancelled()) throw base::ObjectDisposedError("SimpleCatalogManager");
}

}  // namespace economy
