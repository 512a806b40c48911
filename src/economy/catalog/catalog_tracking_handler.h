/*
 * Declares the reports on the catalog's events, so that the wording, the severity and the choice
 * to track stay out of the manager's control flow. The base is inherited privately: callers can
 * reach the named reports but not the general logging and tracking calls underneath. The methods
 * are const, which lets the manager's const getters report a failed lookup.
 */
#pragma once

#include <exception>

#include "economy/manager_reporter.h"
#include "native/commerce/catalog.h"

namespace economy {

// Logs what happens to the catalog, and tracks what no retry will mend as "YSTRACatalogError".
class CatalogTrackingHandler : private ManagerReporter {
 public:
  // The log prefix and the name to track under are fixed here, once for all reports, so the
  // methods pass just their own event name and values.
  explicit CatalogTrackingHandler(sdk::ITracking* tracking)
      : ManagerReporter(tracking, "[CatalogManager]", "YSTRACatalogError") {}

  void OnCacheUninitialized() const;
  void OnNoCacheAvailable() const;
  void OnBundledCatalogNotFound(const std::string& fileName) const;
  void OnBundledCatalogPrepareFailed(const std::string& path, const std::exception_ptr& error) const;
  void OnBundledCatalogStartFailed(native::CatalogLoadBundleResult result) const;
  void OnBundledCatalogLoadFailed(native::CatalogLoadProductsStatus status) const;
  // The attempt is zero-based and maxRetries leaves out the first try, so the two are equal on the
  // last one.
  void OnLoadProductsFailed(native::CatalogLoadProductsStatus status, int32_t attempt, int32_t maxRetries) const;
  void OnLoadProductsNonRetryableFailure(native::CatalogLoadProductsStatus status) const;
  void OnLoadProductsRetriesExhausted(int32_t maxRetries) const;
  void OnResolveProductGroupsFailed(native::CatalogResolveProductGroupsStatus status, int32_t attempt,
                                    int32_t maxRetries) const;
  void OnResolveProductGroupsNonRetryableFailure(native::CatalogResolveProductGroupsStatus status) const;
  void OnProductGroupResolveFailed(const std::string& group, native::CatalogResolvedProductGroupStatus status) const;
  void OnProductGroupResolveNonRetryableFailure(const std::string& group,
                                                native::CatalogResolvedProductGroupStatus status) const;
  // Both counts are of groups, not of attempts, and resolvedCount is the smaller.
  void OnResolveRetriesExhausted(size_t resolvedCount, size_t totalCount) const;
  void OnProductsResolved(size_t totalCount) const;
  void OnCachedProductGroupFailed(const std::string& group,
                                  native::CatalogCachedResolvedProductGroupStatus status) const;
  void OnGetProductsFailed(const std::string& group, native::CatalogGetProductsStatus status) const;
  void OnGetProductGroupFailed(const std::string& group, native::CatalogGetProductGroupStatus status) const;
  void OnClearCacheWhileBusy() const;
  void OnResolvedProductGroupNotFound(const std::string& group) const;
  void OnUnresolvedProductsNotEnabled(const std::string& group) const;
  void OnUnresolvedProductGroupNotFound(const std::string& group) const;
};

}  // namespace economy
