#include "player_data/sync/player_data_sync_service.h"

#include "engine/platform/app.h"
#include "engine_support/coroutines/waits.h"
#include "player_data/api/backend_api_provider.h"
#include "player_data/api/calls.h"
#include "player_data/saves/player_data_migration_service.h"
#include "sdk/host/identity_provider.h"

namespace player_data {

PlayerDataSyncService::PlayerDataSyncService(PlayerDataService& saves, IBackendAPIProvider& apis,
                                             sdk::IIdentityProvider& identity, framework::ICoroutineRunner& runner)
    : identity(identity), runner(runner), sender(saves, apis), fetcher(apis, saves) {}

base::Routine PlayerDataSyncService::Initialize() {
  co_yield engine_support::WaitForServices<IBackendAPIProvider, PlayerDataMigrationService, sdk::IIdentityProvider>();
  // A new account's record is empty, and fetching it would delete the saves that were here before it.
  if (identity.IsNewUser()) sender.MarkEverySaveAsDirty();
  if (identity.IsFirstStartAfterStrongAccountLogin()) {
    co_yield fetcher.BeSureToGetTheDataFromTheServer();
    identity.ResetIsFirstStartAfterStrongAccountLogin();
  } else if (IsReadyToSend()) {
    co_yield SendThenFetch();
  }
  isInitialized = true;
  routines += base::Subscription(runner.StartCoroutine(CheckForDataToSendLoop()));
}

bool PlayerDataSyncService::IsReadyToSend() const {
  return engine::App::Device().isReachable && identity.IsLoggedIn();
}

base::Routine PlayerDataSyncService::SendThenFetch() {
  const framework::AsyncCoroutineHandle sending = runner.StartCoroutineAsync(sender.SendDirtyDataToServer());
  routines += base::Subscription([sending] { sending.Stop(); });
  firstSend = sending;
  if (!firstSend.IsDone()) co_yield WaitForServer(firstSend);
  if (!sender.IsAnythingDirty()) co_yield fetcher.GetAndOverrideOrDeleteAllPlayerData();
}

base::Routine PlayerDataSyncService::CheckForDataToSendLoop() {
  while (true) {
    if (firstSend.IsDone() && IsReadyToSend() && sender.IsAnythingDirty()) co_yield sender.SendDirtyDataToServer();
    co_yield base::nextFrame;
  }
}

}  // namespace player_data
