/*
 * Describes Id as a record with one member, "id".
 */
#include "base/id.h"

#include "base/type.h"

namespace base {

DESCRIBE(Id) {
  type.Add<&Id::Value>("id");
}

}  // namespace base
