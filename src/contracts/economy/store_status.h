#pragma once

#include "base/object.h"

namespace economy {

class IStoreStatus : public virtual base::Object {
 public:
  // Whether the store's products were fetched since the program started.
  virtual bool UpdatedInThisSession() const = 0;
};

}  // namespace economy
