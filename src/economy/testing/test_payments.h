#pragma once

#include "contracts/economy/inventory_service.h"
#include "framework/context/context.h"

namespace economy {

// Lets payments.h work over an inventory that is ready, with its records in memory. `Grant` also needs a rewards
// service.
void AddPayments(framework::GameContext& context, IInventoryService& inventory);

}  // namespace economy
