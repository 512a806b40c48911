#pragma once

#include "devtools/console/command_history.h"
#include "devtools/console/commands_manager.h"
#include "devtools/console/console_log.h"

namespace devtools {

// The console without its screen. It outlives a restart in place.
struct CMD {
  static CMD& Instance();

  CommandHistory history;
  LogManager logManager;
  CommandsManager commandsManager{logManager};
};

inline CommandsManager& Commands() {
  return CMD::Instance().commandsManager;
}

}  // namespace devtools
