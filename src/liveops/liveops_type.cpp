/*
 * Finds a type by its exact name among all that are registered.
 */
#include "liveops/liveops_type.h"

namespace liveops {

const LiveopsType* LiveopsType::Find(const std::string& name) {
  for (const LiveopsType* type : All()) {
    if (type->name == name) return type;
  }
  return nullptr;
}

}  // namespace liveops
