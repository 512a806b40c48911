/*
 * Turns catalog events into log lines and, for some of them, tracking events. SimpleCatalogManager
 * decides what happened and calls the matching method; nothing is returned, and control goes
 * straight back to the operation. What is logged as an error here is also tracked, under a short
 * event name and with the values that went into the message. Warnings and infos are logged alone,
 * apart from the exhausted load retries and the final success, which are tracked too.
 */
#include "economy/catalog/catalog_tracking_handler.h"

#include <fmt/core.h>

#include "base/errors.h"

namespace economy {

using base::TextOf;

void CatalogTrackingHandler::OnCacheUninitialized() const {
  Error("Cache is uninitialized");
  Track("CacheUninitialized");
}

// Info rather than an error, since with the bundled catalog turned off an empty cache is an
// expected state. The load still ends as failed.
void CatalogTrackingHandler::OnNoCacheAvailable() const {
  Info("No cache available and bundled catalog disabled");
}

void CatalogTrackingHandler::OnBundledCatalogNotFound(const std::string& fileName) const {
  Error("Bundled catalog file not found: " + fileName);
  Track("BundledCatalogNotFound", {fileName});
}

void CatalogTrackingHandler::OnBundledCatalogPrepareFailed(const std::string& path,
                                                           const std::exception_ptr& error) const {
  // The exception's full text goes both to the log and into the event, next to the path, so the
  // event can be read without the log.
  Error(fmt::format("Failed to write bundled catalog to '{}': {}", path, base::FullText(error)));
  Track("BundledCatalogPrepareFailed", {path, base::FullText(error)});
}

// Covers a load that was refused at once. The manager then completes the load with a failed status
// itself, so OnBundledCatalogLoadFailed follows and one refusal yields two events.
void CatalogTrackingHandler::OnBundledCatalogStartFailed(native::CatalogLoadBundleResult result) const {
  Error("Failed to start bundled catalog load: " + TextOf(result));
  Track("BundledCatalogStartFailed", {result});
}

void CatalogTrackingHandler::OnBundledCatalogLoadFailed(native::CatalogLoadProductsStatus status) const {
  Error("Failed to load bundled catalog: " + TextOf(status));
  Track("BundledCatalogLoadFailed", {status});
}

// The attempt counts from 0: with maxRetries 3 the log runs from 0/3 to 3/3, four tries in all.
// Not tracked, since a later attempt may still succeed.
void CatalogTrackingHandler::OnLoadProductsFailed(native::CatalogLoadProductsStatus status, int32_t attempt,
                                                  int32_t maxRetries) const {
  Warning(fmt::format("LoadProducts failed with status: {} (attempt {}/{})", TextOf(status), attempt, maxRetries));
}

void CatalogTrackingHandler::OnLoadProductsNonRetryableFailure(native::CatalogLoadProductsStatus status) const {
  Error("LoadProducts failed with non-retryable status: " + TextOf(status));
  Track("LoadProductsNonRetryableFailure", {status});
}

// Comes after the last OnLoadProductsFailed, and is where a run of retryable failures turns into
// one tracked event.
void CatalogTrackingHandler::OnLoadProductsRetriesExhausted(int32_t maxRetries) const {
  Warning(fmt::format("Failed to load products after {} retries", maxRetries));
  Track("LoadProductsRetriesExhausted", {maxRetries});
}

void CatalogTrackingHandler::OnResolveProductGroupsFailed(native::CatalogResolveProductGroupsStatus status,
                                                          int32_t attempt, int32_t maxRetries) const {
  Warning(
      fmt::format("ResolveProductGroups failed with status: {} (attempt {}/{})", TextOf(status), attempt, maxRetries));
}

void CatalogTrackingHandler::OnResolveProductGroupsNonRetryableFailure(
    native::CatalogResolveProductGroupsStatus status) const {
  Error("ResolveProductGroups failed with non-retryable status: " + TextOf(status));
  Track("ResolveProductGroupsNonRetryableFailure", {status});
}

// For a group whose failure a further attempt may mend, hence no event. Other failures of a group
// go to OnProductGroupResolveNonRetryableFailure.
void CatalogTrackingHandler::OnProductGroupResolveFailed(const std::string& group,
                                                         native::CatalogResolvedProductGroupStatus status) const {
  Warning(fmt::format("Failed to resolve product group: {} ({})", group, TextOf(status)));
}

void CatalogTrackingHandler::OnProductGroupResolveNonRetryableFailure(
    const std::string& group, native::CatalogResolvedProductGroupStatus status) const {
  Error(fmt::format("Product group failed with non-retryable status: {} ({})", group, TextOf(status)));
  Track("ProductGroupResolveNonRetryableFailure", {group, status});
}

// Called whenever fewer groups were resolved than asked for, so also when a failure that no retry
// mends stopped the attempts early. With 4 of 6 groups the line reads "Resolved 4/6 product
// groups".
void CatalogTrackingHandler::OnResolveRetriesExhausted(size_t resolvedCount, size_t totalCount) const {
  Warning(fmt::format("Resolved {}/{} product groups", resolvedCount, totalCount));
}

// Where unresolved products are in use, the manager calls this only once their definitions are in
// place too, not merely when the resolved groups add up.
void CatalogTrackingHandler::OnProductsResolved(size_t totalCount) const {
  Info(fmt::format("All {} product groups resolved successfully", totalCount));
  Track("ProductsResolved", {totalCount});
}

void CatalogTrackingHandler::OnCachedProductGroupFailed(const std::string& group,
                                                        native::CatalogCachedResolvedProductGroupStatus status) const {
  Warning(fmt::format("Failed to get cached resolved product group: {} ({})", group, TextOf(status)));
}

void CatalogTrackingHandler::OnGetProductsFailed(const std::string& group,
                                                 native::CatalogGetProductsStatus status) const {
  Error(fmt::format("Failed to get products for group: {} ({})", group, TextOf(status)));
  Track("GetProductsFailed", {group, status});
}

void CatalogTrackingHandler::OnGetProductGroupFailed(const std::string& group,
                                                     native::CatalogGetProductGroupStatus status) const {
  Error(fmt::format("Failed to get product group: {} ({})", group, TextOf(status)));
  Track("GetProductGroupFailed", {group, status});
}

void CatalogTrackingHandler::OnClearCacheWhileBusy() const {
  Warning("ClearCache ignored while a catalog operation is in flight");
}

void CatalogTrackingHandler::OnResolvedProductGroupNotFound(const std::string& group) const {
  Error("Resolved product group not found: " + group);
  Track("ResolvedProductGroupNotFound", {group});
}

void CatalogTrackingHandler::OnUnresolvedProductsNotEnabled(const std::string& group) const {
  Error("Unresolved products not enabled, cannot get group: " + group);
  Track("UnresolvedProductsNotEnabled", {group});
}

void CatalogTrackingHandler::OnUnresolvedProductGroupNotFound(const std::string& group) const {
  Error("Unresolved product group not found: " + group);
  Track("UnresolvedProductGroupNotFound", {group});
}

}  // namespace economy
