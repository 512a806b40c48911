#pragma once

#include <memory>
#include <typeindex>
#include <unordered_map>
#include <vector>

#include "base/object.h"

namespace framework {

class IServiceCollection : public virtual base::Object {
 public:
  // One element for each key, in the order of registering: a service occurs as often as it has keys.
  virtual std::vector<base::Object*> GetAllServices() const = 0;

  // Those of them that are a T.
  template <class T>
  std::vector<T*> GetAll() const {
    std::vector<T*> found;
    for (base::Object* service : GetAllServices()) {
      if (T* typed = dynamic_cast<T*>(service)) found.push_back(typed);
    }
    return found;
  }
};

// Holds the services by type. They are let go in the reverse order of registering.
class ServiceCollection final : public IServiceCollection {
 public:
  ServiceCollection() = default;
  ServiceCollection(const ServiceCollection&) = delete;
  ~ServiceCollection() override { Clear(); }

  // Under the type and under the service's own class.
  void Register(const std::shared_ptr<base::Object>& service, std::type_index type);
  base::Object& GetService(std::type_index type) const;
  base::Object* TryGetService(std::type_index type) const;
  std::vector<base::Object*> GetAllServices() const override;

  // A service that is being destroyed still finds those that were registered before it.
  void Clear();

  [[noreturn]] static void FailMissing(std::type_index type);

 private:
  void RegisterUnder(const std::shared_ptr<base::Object>& service, std::type_index type);

  std::vector<std::type_index> keys;
  std::unordered_map<std::type_index, std::shared_ptr<base::Object>, base::TypeKeyHash> services;
};

}  // namespace framework
