#pragma once

#include "base/object.h"
#include "contracts/economy/product.h"

namespace economy {

// Lets the DynamicRewardsSettings replace or extend what the catalog gives for a product.
class DynamicRewardsService final : public virtual base::Object {
 public:
  // Without a candidate, all items of an override count.
  std::vector<CatalogItem> ModifyRewards(const std::string& productId, std::vector<CatalogItem> rewards,
                                         std::string_view candidate = {}) const;
};

}  // namespace economy
