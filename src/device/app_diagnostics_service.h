#pragma once

#include <string_view>

#include "framework/context/starting_service.h"

namespace device {

// Tracks once a run where the game was installed from, and on request that something was done that shouldn't be.
class AppDiagnosticsService final : public framework::StartingService {
 public:
  void LogInteraction(std::string_view source, std::string_view action) const;

 private:
  base::Routine Start() override;
};

}  // namespace device
