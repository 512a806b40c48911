#pragma once

#include "base/object.h"

namespace special_cards {

// The squatter's module, as the mystery card knows it: a player who taps through the reveal won't wait for it either.
class ISkippableClear : public virtual base::Object {
 public:
  virtual void SetSkipDelayedClear() = 0;
};

}  // namespace special_cards
