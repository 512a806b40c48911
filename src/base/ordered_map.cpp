#include "base/ordered_map.h"

#include "base/errors.h"

namespace base::detail {

void ThrowDuplicateKey() {
  throw DuplicateKeyError("key", "An item with the same key has already been added.");
}

void ThrowKeyNotFound() {
  throw KeyNotFoundError("The given key was not present.");
}

}  // namespace base::detail
