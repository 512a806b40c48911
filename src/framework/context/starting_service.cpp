/*
 * Wraps Start so that success and failure alike reach the line that makes the service ready.
 */
#include "framework/context/starting_service.h"

#include "framework/logging.h"

namespace framework {

base::Routine StartingService::Initialize() {
  try {
    co_yield Start();
  } catch (...) {
    Log::Error(std::current_exception());
  }
  isInitialized = true;
}

}  // namespace framework
