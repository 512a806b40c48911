/*
 * Throws the map's key errors out of line, so its header needn't include base/errors.h.
 */
#include "base/ordered_map.h"

#include "base/errors.h"

namespace base::detail {

void ThrowDuplicateKey() {
  throw DuplicateKeyError("key");
}

void ThrowKeyNotFound() {
  throw KeyNotFoundError("The given key was not present.");
}

}  // namespace base::detail
