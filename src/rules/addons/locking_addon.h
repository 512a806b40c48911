#pragma once

#include "rules/addons/addon.h"

namespace rules {

// Shows a lock on its card, and changes no rule.
class LockingAddon final : public IAddon {
 public:
  AddonType Type() const override { return AddonType::Locking; }
  std::shared_ptr<IAddon> Clone() const override { return std::make_shared<LockingAddon>(); }
};

}  // namespace rules
