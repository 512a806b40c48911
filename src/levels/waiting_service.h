#pragma once

#include <algorithm>
#include <functional>
#include <vector>

#include "framework/context/game_service.h"

namespace levels {

// A service that must be ready first. It belongs to the same context, and so lives as long.
struct Prerequisite {
  Prerequisite(const framework::IGameService* service) : find([service] { return service; }) {}
  // For one that is registered later than the service that waits for it.
  explicit Prerequisite(std::function<const framework::IGameService*()> find) : find(std::move(find)) {}

  bool IsReady() const { return find()->IsInitialized(); }

  std::function<const framework::IGameService*()> find;
};
using Prerequisites = std::vector<Prerequisite>;

// For the services below the kit, which are told whom to wait for because some of those stand above them.
// A feature's service is a framework::StartingService.
class WaitingService : public virtual framework::IGameService {
 public:
  bool IsInitialized() const override { return isInitialized; }

  base::Routine Initialize() override {
    while (!std::ranges::all_of(prerequisites, &Prerequisite::IsReady)) co_yield base::nextFrame;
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
