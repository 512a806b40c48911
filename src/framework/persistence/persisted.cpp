/*
 * Checks stored values on their way in and out of the persister.
 */
#include "framework/persistence/persisted.h"

#include "base/errors.h"

namespace framework {

void IPersisted::UnboxAndUpdate(const DataType& valueType, std::shared_ptr<void> value) const {
  // Comparing addresses is enough, as each type has a single DataType. An absent value passes
  // under any type.
  if (value && &valueType != type) {
    throw base::InvalidCastError("A " + valueType.Name() + " cannot be stored as " + type->Name() + ".");
  }
  persister->Write(*type, std::move(value));
}

std::shared_ptr<void> IPersisted::GetPresent() const {
  std::shared_ptr<void> value = GetBoxed();
  if (!value) throw base::NullReferenceError("No " + type->Name() + " is stored.");
  return value;
}

}  // namespace framework
