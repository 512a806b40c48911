#pragma once

#include <string_view>

#include "framework/context/game_service.h"

namespace device {

// Tracks once a run where the game was installed from, and on request that something was done that shouldn't be.
class AppDiagnosticsService final : public framework::IGameService {
 public:
  bool IsInitialized() const override { return isInitialized; }
  base::Routine Initialize() override;

  void LogInteraction(std::string_view source, std::string_view action) const;

 private:
  bool isInitialized = false;
};

}  // namespace device
