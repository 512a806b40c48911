/*
 * Puts the cup's common tag before log messages; LogFlow goes through Log, so its lines carry both
 * tags.
 */
#pragma once

#include <string>

#include "framework/logging.h"

namespace cup {

inline void Log(const std::string& message) {
  framework::Log::Info("[RavUriroTournament] " + message);
}

inline void LogFlow(const std::string& message) {
  Log("[WidgetFlow] " + message);
}

inline void LogWarning(const std::string& message) {
  framework::Log::Warning("[RavUriroTournament] " + message);
}

}  // namespace cup
