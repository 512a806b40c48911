#pragma once

#include "engine_support/startup/configuration_provider.h"
#include "sdk/run_configuration.h"

namespace sdk {

// Which of the library's modules this run has.
inline YstraRunConfiguration& RunConfiguration() {
  return *engine_support::ConfigurationProvider::Instance()->GetConfiguration<YstraRunConfiguration>();
}

}  // namespace sdk
