#pragma once

#include "framework/events/bus_decorators.h"
#include "framework/logging.h"

namespace framework {

// For a look at what travels on a bus: WithPostProcessor(bus, std::make_shared<DebuggingEventIBusPreProcessor>()).
class DebuggingEventIBusPreProcessor final : public IBusPostProcessor {
 public:
  void PostProcess(AnyEvent event) override { ConsoleLog::Info("Event type: " + base::FullNameOf(event.type.Key())); }
};

}  // namespace framework
