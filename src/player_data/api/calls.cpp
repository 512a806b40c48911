/*
 * Ends a wait with whichever comes first, the operation's end or the time limit; the caller must
 * then look at the operation to learn which.
 */
#include "player_data/api/calls.h"

#include "contracts/player_data/application_settings.h"
#include "engine_support/coroutines/waits.h"

namespace player_data {

base::Routine WaitForServer(framework::IAsync<> operation) {
  using namespace engine_support;
  return WaitForAny(AsyncOperationCoroutine(std::move(operation)),
                    Timeout(Settings::Application().RemoteSettingsTimeout()));
}

}  // namespace player_data
