#pragma once

#include <string>

#include "base/routine.h"
#include "base/signal.h"
#include "engine/assets/assets.h"

namespace engine_support {

// Brings up one part of the platform. The Bootstrapper runs its list of them in order.
class StartupInitializer : public engine::DataAsset {
 public:
  virtual base::Routine Init() = 0;
  // Runs in place of Init after a failure. By default it waits a frame.
  virtual base::Routine Retry();
  // The teardown; Destroy is the engine's.
  virtual void OnTeardown() {}

  bool IsInitialized() const { return isInitialized; }
  // Stays true after a successful retry, until the teardown.
  bool HasFailedToInitialize() const { return hasFailed; }

  base::Signal<> OnInitialized;
  base::Signal<const std::string&> OnInitializationError;
  base::Signal<> OnWillBeDestroyed;
  base::Signal<> OnDestroyed;

 protected:
  // Counts only while the routine runs.
  void NotifyInitializationError(const std::string& errorMessage);

 private:
  friend class Bootstrapper;

  void InitializedInstance();
  void TearDownInstance();

  bool isInitialized = false;
  bool hasFailed = false;
};

}  // namespace engine_support
