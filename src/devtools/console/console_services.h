#pragma once

#include "framework/context/game_service.h"
#include "framework/disposables.h"

namespace devtools {

// Hands the console the command sets of the scene that is showing. A release build doesn't have it.
class CorvelConsoleService final : public framework::IGameService, public virtual base::IDisposable {
 public:
  bool IsInitialized() const override { return isInitialized; }
  base::Routine Initialize() override;
  void Dispose() override;

 private:
  framework::CompositeDisposable subscriptions;
  bool isInitialized = false;
};

// Puts the console's screen into the world, outside release builds.
class InGameConsoleService final : public framework::IGameService {
 public:
  bool IsInitialized() const override { return isInitialized; }
  base::Routine Initialize() override;

 private:
  bool isInitialized = false;
};

}  // namespace devtools
