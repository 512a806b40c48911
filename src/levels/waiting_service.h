#pragma once

#include <algorithm>
#include <vector>

#include "framework/context/game_service.h"

namespace levels {

// The services that must be ready first. They belong to the same context, and so live as long.
using Prerequisites = std::vector<const framework::IGameService*>;

// A service whose start is to wait for others.
class WaitingService : public virtual framework::IGameService {
 public:
  bool IsInitialized() const override { return isInitialized; }

  base::Routine Initialize() override {
    while (!std::ranges::all_of(prerequisites, &IGameService::IsInitialized)) co_yield base::nextFrame;
    OnPrerequisitesReady();
    isInitialized = true;
  }

 protected:
  explicit WaitingService(Prerequisites prerequisites) : prerequisites(std::move(prerequisites)) {}

  virtual void OnPrerequisitesReady() {}

 private:
  Prerequisites prerequisites;
  bool isInitialized = false;
};

}  // namespace levels
