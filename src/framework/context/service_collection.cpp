/*
 * Maps each type key to a shared service and keeps the keys in a separate list, because the map
 * has no order. Listing follows that list forwards and clearing follows it backwards, so both
 * containers must change together.
 */
#include "framework/context/service_collection.h"

#include "base/errors.h"
#include "framework/guards.h"

namespace framework {

void ServiceCollection::Register(const std::shared_ptr<base::Object>& service, std::type_index type) {
  const base::Object& object = *Guard::Against.Null(service, "service");
  RegisterUnder(service, type);
  // The class is the object's dynamic one, whatever pointer type it came by.
  RegisterUnder(service, typeid(object));
}

void ServiceCollection::RegisterUnder(const std::shared_ptr<base::Object>& service, std::type_index type) {
  // An existing entry is left as it is. The same object under the same key passes, as when a
  // service's key is its own class; another object fails.
  const auto [entry, isNew] = services.emplace(type, service);
  if (isNew) keys.push_back(type);
  if (entry->second != service) {
    throw base::InvalidOperationError("Service already registered: " + base::FullNameOf(type));
  }
}

base::Object& ServiceCollection::GetService(std::type_index type) const {
  base::Object* service = TryGetService(type);
  if (!service) FailMissing(type);
  return *service;
}

base::Object* ServiceCollection::TryGetService(std::type_index type) const {
  const auto found = services.find(type);
  return found == services.end() ? nullptr : found->second.get();
}

std::vector<base::Object*> ServiceCollection::GetAllServices() const {
  std::vector<base::Object*> all;
  for (const std::type_index key : keys) all.push_back(TryGetService(key));
  return all;
}

void ServiceCollection::Clear() {
  while (!keys.empty()) {
    // The entry is taken out before its pointer is released at the end of the round, so a
    // destructor that looks up services meets a consistent map.
    const auto last = services.extract(keys.back());
    keys.pop_back();
  }
}

void ServiceCollection::FailMissing(std::type_index type) {
  throw base::InvalidOperationError("Cannot find Service of type: " + base::FullNameOf(type));
}

}  // namespace framework
