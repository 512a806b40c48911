/*
 * Runs the exchange of saves with the server, from the first sync to a loop that lasts. Initialize
 * waits for its services, settles whose saves these are, then either fetches the account's record
 * or sends local changes before fetching. After that the loop looks for unsent data once a frame.
 * Sender and fetcher are given the same FreshSaves, which is filled or released before either
 * runs.
 */
#include "player_data/sync/player_data_sync_service.h"

#include "contracts/devtools/cup_play_mode.h"
#include "engine_support/coroutines/waits.h"
#include "player_data/api/backend_api_provider.h"
#include "player_data/api/calls.h"
#include "player_data/saves/account_belongings.h"
#include "player_data/saves/player_data_migration_service.h"
#include "player_data/saves/player_data_service.h"
#include "sdk/host/device_info_service.h"
#include "sdk/host/identity_provider.h"

namespace player_data {
namespace {

// A new account's record is empty, and fetching it would delete the saves that were here before it. The run that made
// the account may have ended before it got here, so the owner is kept.
void HandSavesToNewAccount(const sdk::IIdentityProvider& identity, SendToBackendWorker& sender) {
  auto owner = Services::PlayerData().GetPersistedData<SavesOwnerData>();
  const std::optional<int64_t> last = owner.Value().coreUserId;
  const bool isOther = last != identity.GetCoreUserId();
  // If the last owner was 7 and the account is now 9, the saves are marked for sending, unless a
  // strong login brought the change: then the server's record is wanted instead. Without a known
  // owner, IsNewUser alone decides.
  const bool wasReplaced = last && isOther && !identity.IsFirstStartAfterStrongAccountLogin();
  if (identity.IsNewUser() || wasReplaced) sender.MarkEverySaveAsDirty();
  if (!isOther) return;
  owner.Value().coreUserId = identity.GetCoreUserId();
  // Stored after the marking, so if a replaced account's run ends in between, the next start marks
  // the saves again.
  owner.Save();
}

}  // namespace

PlayerDataSyncService::PlayerDataSyncService(PlayerDataService& saves, IBackendAPIProvider& apis,
                                             sdk::IIdentityProvider& identity, framework::ICoroutineRunner& runner)
    : identity(identity), runner(runner), fresh(saves), sender(saves, apis, fresh), fetcher(apis, saves, fresh) {}

base::Routine PlayerDataSyncService::Initialize() {
  co_yield engine_support::WaitForServices<IBackendAPIProvider, PlayerDataMigrationService, sdk::IIdentityProvider>();
  HandSavesToNewAccount(identity, sender);
  if (identity.IsFirstStartAfterStrongAccountLogin()) {
    fresh.Release();
    co_yield fetcher.BeSureToGetTheDataFromTheServer();
    // Reset last, because HandSavesToNewAccount and the branch above both read the flag, and the
    // fetch has to be through first.
    identity.ResetIsFirstStartAfterStrongAccountLogin();
  } else {
    // Must come before the first send, which would otherwise not know which saves to hold back. A
    // new account has no earlier record to wait for.
    if (!identity.IsNewUser()) fresh.NoteMissing();
    if (IsReadyToSend()) co_yield SendThenFetch();
  }
  isInitialized = true;
  routines += base::Subscription(runner.StartCoroutine(CheckForDataToSendLoop()));
}

// The embedded server needs no network, so the library is asked and not the machine.
bool PlayerDataSyncService::IsReadyToSend() const {
  return identity.IsLoggedIn() &&
         Services::DeviceInfoService().GetHasInternetAccess(sdk::InternetDetectionApproach::Ystra);
}

base::Routine PlayerDataSyncService::SendThenFetch() {
  const framework::AsyncCoroutineHandle sending = runner.StartCoroutineAsync(sender.SendDirtyDataToServer());
  // The send runs as a routine of its own, so it has to be stopped together with the service's
  // other routines.
  routines += base::Subscription([sending] { sending.Stop(); });
  firstSend = sending;
  if (!firstSend.IsDone()) co_yield WaitForServer(firstSend);
  if (devtools::UseRavUriroTournamentCustomPlayMode) co_return;
  // Fetching overrides or deletes local saves. If something is still unsent, it is skipped so that
  // those changes aren't lost.
  if (!sender.IsAnythingToSend()) co_yield fetcher.GetAndOverrideOrDeleteAllPlayerData();
}

base::Routine PlayerDataSyncService::CheckForDataToSendLoop() {
  while (true) {
    // The first send must be done, or two would run at once. Later ones can't overlap, as the loop
    // waits for each before it looks again.
    if (firstSend.IsDone() && sender.IsAnythingToSend() && IsReadyToSend()) co_yield sender.SendDirtyDataToServer();
    co_yield base::nextFrame;
  }
}

}  // namespace player_data
