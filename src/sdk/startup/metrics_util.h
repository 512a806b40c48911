#pragma once

#include "base/clock.h"
#include "sdk/startup/instantiator.h"

namespace sdk {

// Counts and times the creation of modules.
class MetricsUtil {
 public:
  base::Handlers<> OnModuleInitializationBegin;
  // With the number of modules created and the milliseconds that passed.
  base::Handlers<int32_t, int32_t> OnModuleInitializationEnd;

  void BeginStatsCollection(YstraInstantiator& instantiator);
  void EndStatsCollection(YstraInstantiator& instantiator);
  int32_t ModuleRegistrationCount() const { return moduleRegistrationCount; }

 private:
  void CountInstantiation() { ++moduleInstantiationCount; }
  void CountRegistration() { ++moduleRegistrationCount; }

  int32_t moduleInstantiationCount = 0;
  int32_t moduleRegistrationCount = 0;
  base::TimeSpan begin;
};

}  // namespace sdk
