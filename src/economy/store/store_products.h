#pragma once

#include <map>
#include <set>

#include "economy/store/store_service.h"
#include "economy/store/store_tracker.h"
#include "framework/persistence/persisted.h"

namespace sdk {
struct IStore;
}

namespace native {
struct StoreBaseProduct;
struct StoreBaseStatus;
}  // namespace native

namespace economy {

// The store's last answer, so that the shop has prices to show before the next.
struct StoreUserData : framework::IClientOnlyData {
  static void Describe(base::Describing<StoreUserData>& type);

  std::vector<StoreProduct> StoreProductsList;
};

// The store's products, fetched in the background and tried again until the store answers.
class StoreProducts {
 public:
  StoreProducts(sdk::IStore& store, framework::Persisted<StoreUserData> saved, StoreTracker& tracker);
  ~StoreProducts() { ending.Cancel(); }

  const StoreProduct* Find(const StoreSku& sku) const;
  size_t Count() const { return products.size(); }
  bool UpdatedInThisSession() const { return !fetchedInThisSession.empty(); }
  // Those that the store has not answered for in this run of the game.
  void Prefetch(const std::vector<StoreSku>& skus);

 private:
  base::Task<> FetchUntilQueueIsEmpty(base::CancelToken token);
  base::Task<bool> Fetch(const std::set<StoreSku>& skus);
  bool TakeAnswer(const std::set<StoreSku>& asked, const native::StoreBaseStatus& status,
                  const std::vector<native::StoreBaseProduct>& answered);
  void ReportMissing(std::set<StoreSku> asked, const std::vector<StoreProduct>& answered);

  sdk::IStore& store;
  framework::Persisted<StoreUserData> saved;
  StoreTracker& tracker;
  std::map<StoreSku, StoreProduct> products;
  std::set<StoreSku> fetchedInThisSession;
  std::set<StoreSku> queued;
  base::Task<> fetching;
  int32_t answerCount = 0;
  base::CancelSource ending;
};

}  // namespace economy
