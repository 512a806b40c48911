#pragma once

#include <string>

#include "base/culture.h"
#include "framework/collections/cache.h"
#include "framework/logging.h"

namespace framework {

class ICultureInfoProvider : public virtual base::Object {
 public:
  // For an unknown name, the culture that was current when it was first asked for.
  virtual const base::Culture& Get(const std::string& name) = 0;
};

class CultureInfoProvider final : public ICultureInfoProvider {
 public:
  const base::Culture& Get(const std::string& name) override { return *cultures.Get(name); }

 private:
  static const base::Culture* Create(const std::string& name) {
    if (const base::Culture* culture = base::Culture::Find(name)) return culture;
    Log::Warning("Culture name " + name + " is not supported.");
    return &base::Culture::Current();
  }

  Cache<std::string, const base::Culture*> cultures{Create};
};

}  // namespace framework
