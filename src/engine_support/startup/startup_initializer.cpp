#include "engine_support/startup/startup_initializer.h"

namespace engine_support {

base::Routine StartupInitializer::Retry() {
  co_yield base::nextFrame;
}

void StartupInitializer::NotifyInitializationError(const std::string& errorMessage) {
  hasFailed = true;
  OnInitializationError.Emit(errorMessage);
}

void StartupInitializer::InitializedInstance() {
  isInitialized = true;
  OnInitialized.Emit();
}

void StartupInitializer::TearDownInstance() {
  if (!isInitialized && !hasFailed) return;
  OnWillBeDestroyed.Emit();
  isInitialized = false;
  hasFailed = false;
  OnTeardown();
  OnDestroyed.Emit();
}

}  // namespace engine_support
