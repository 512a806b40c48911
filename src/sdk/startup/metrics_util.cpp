/*
 * Subscribes to the instantiator between Begin and End, counting creations and registrations; End
 * reports the creations and the elapsed milliseconds.
 */
#include "sdk/startup/metrics_util.h"

namespace sdk {

void MetricsUtil::BeginStatsCollection(YstraInstantiator& instantiator) {
  // Only this count restarts; registrations add up over repeated collections.
  moduleInstantiationCount = 0;
  instantiator.InitializingTypeCompleted.Add(base::Bind<&MetricsUtil::CountInstantiation>(this));
  instantiator.RegisterTypeCompleted.Add(base::Bind<&MetricsUtil::CountRegistration>(this));
  begin = base::Clock::TimeSinceStartup();
  OnModuleInitializationBegin();
}

void MetricsUtil::EndStatsCollection(YstraInstantiator& instantiator) {
  // Taken before the end listeners run, so their time is not counted.
  const base::TimeSpan elapsed = base::Clock::TimeSinceStartup() - begin;
  OnModuleInitializationEnd(moduleInstantiationCount, static_cast<int32_t>(elapsed.TotalMilliseconds()));
  instantiator.InitializingTypeCompleted.RemoveLast(base::Bind<&MetricsUtil::CountInstantiation>(this));
  instantiator.RegisterTypeCompleted.RemoveLast(base::Bind<&MetricsUtil::CountRegistration>(this));
}

}  // namespace sdk
