#pragma once

#include <vector>

#include "base/handlers.h"
#include "contracts/economy/catalog_group_id.h"
#include "contracts/economy/product.h"
#include "contracts/services.h"
#include "framework/context/game_service.h"

namespace economy {

ENUM(ProductsResolutionSource, NONE = 0, CACHE = 1, SERVER = 2);

// The one source of prices and rewards.
class ICatalogService : public virtual framework::IGameService {
 public:
  // Tells whether the products differ from those before, and where they came from.
  base::Handlers<bool, ProductsResolutionSource> ProductsResolved;

  // As resolved for this player: one price and the default deliverables. Empty while there are none.
  virtual std::vector<Product> GetProductGroup(CatalogGroupId group) const = 0;
  // As defined, with every candidate of deliverables.
  virtual std::vector<Product> GetProductGroupUnresolved(CatalogGroupId group) const = 0;
  virtual std::vector<StoreSku> GetAllStoreSkus() const = 0;
  virtual bool AreProductsAvailable() const = 0;
  virtual ProductsResolutionSource ResolutionSource() const = 0;
  virtual void ResolveAllProductsOnline() = 0;
};

}  // namespace economy

SERVICE_GETTER(Catalog, economy::ICatalogService)
