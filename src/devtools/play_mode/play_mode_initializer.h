#pragma once
// `-playMode FILE` starts a developer's build from a preset. See docs/developer_tools.md.

#include "base/routine.h"
#include "contracts/services.h"

namespace devtools {

class ICustomPlayModeInitializer : public virtual base::Object {
 public:
  // Once all services are ready. While the game has to restart first, it doesn't end.
  virtual base::Routine InitializePlayMode() = 0;
};

// Sets UseCustomPlayModeInitializer by the command line, and answers it. Before any service is made.
bool SwitchPlayModeByCommandLine();

}  // namespace devtools

SERVICE_GETTER(CustomPlayModeInitializer, devtools::ICustomPlayModeInitializer)
