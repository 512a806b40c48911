#pragma once

#include <map>
#include <optional>

#include "base/handlers.h"
#include "base/task.h"
#include "economy/catalog/catalog_tracking_handler.h"

namespace sdk {
struct ICatalog;
struct ISessionKeyProvider;
}  // namespace sdk

namespace economy {

struct CatalogManagerOptions {
  std::vector<std::string> ProductGroupIds{};
  // Where the SDK keeps its data, within the game's data folder.
  std::string CustomDataFolder{};
  // Falls back on the shipped catalog while the SDK has no cache.
  bool UseBundledCatalog = false;
  bool UseUnresolvedProducts = false;
  int32_t MaxRetries = 3;
  float InitialRetryDelaySeconds = 5;
};

enum class CatalogOperationResult { Success, Error };

struct UnresolvedProductGroup {
  native::CatalogGetProductGroupResult GroupResult;
  native::CatalogGetProductsResult ProductsResult;
};

// The SDK's catalog with retries, and with its groups at hand. The three operations run one after the other, in the
// order of starting. Who starts one that is under way joins it, and a token ends only its own caller's wait.
class SimpleCatalogManager final : public virtual base::IDisposable {
 public:
  using Operation = base::Task<CatalogOperationResult>;

  base::Handlers<> ProductsAvailable;

  SimpleCatalogManager(sdk::ICatalog& catalog, sdk::ISessionKeyProvider& session, CatalogManagerOptions options,
                       CatalogTrackingHandler reports);
  ~SimpleCatalogManager() override { Dispose(); }

  // Every group is resolved.
  bool AreProductsAvailable() const { return areProductsAvailable; }

  Operation LoadCachedProducts(base::CancelToken token = {});
  // Only refreshes the SDK's cache; ResolveProducts follows it.
  Operation UpdateCatalog(base::CancelToken token = {});
  Operation ResolveProducts(base::CancelToken token = {});
  // Does nothing while an operation is under way.
  void ClearCache();

  // Null when there is none. The group lasts until the next operation.
  const native::CatalogResolvedProductGroup* GetResolvedProductGroup(const std::string& id) const;
  const UnresolvedProductGroup* GetUnresolvedProductGroup(const std::string& id) const;
  std::optional<native::CatalogGetExternalPricesResult> GetExternalPrices() const;

  void Dispose() override;

 private:
  using Slot = std::optional<Operation>;
  using Body = base::Task<bool> (SimpleCatalogManager::*)();
  using ResolvedGroups = std::map<std::string, std::optional<native::CatalogResolvedProductGroup>>;

  Operation Share(Slot* slot, Body body, base::CancelToken token);
  base::Task<> RunShared(Slot* slot, Body body, std::vector<Operation> predecessors,
                         base::TaskSource<CatalogOperationResult> outcome);
  std::vector<Operation> OperationsUnderWay() const;

  base::Task<bool> LoadCachedProductsCore();
  base::Task<bool> LoadBundledCatalog();
  bool PrepareBundledCatalogFile() const;
  base::Task<bool> LoadProductsWithRetries();
  base::Task<bool> ResolveProductGroupsWithRetries();
  // Answers whether another attempt may bring more.
  base::Task<bool> AttemptToResolve(int32_t attempt, ResolvedGroups* groups);
  base::Task<> BeforeAttempt(int32_t attempt);

  // Both answer whether every group could be read.
  bool ResolveProductGroupsFromCache();
  bool PopulateUnresolvedProducts();
  void SetProductsAvailable(bool available);
  void ThrowIfDisposed() const;

  sdk::ICatalog& catalog;
  sdk::ISessionKeyProvider& session;
  CatalogManagerOptions options;
  CatalogTrackingHandler reports;
  ResolvedGroups resolvedProductGroups;
  std::map<std::string, UnresolvedProductGroup> unresolvedProductGroups;
  Slot loadingCache;
  Slot updating;
  Slot resolving;
  base::CancelSource disposal;
  bool areProductsAvailable = false;
};

}  // namespace economy
