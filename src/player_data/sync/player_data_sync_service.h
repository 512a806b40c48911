#pragma once

#include "contracts/services.h"
#include "framework/context/game_service.h"
#include "framework/disposables.h"
#include "player_data/sync/fresh_saves.h"
#include "player_data/sync/remote_data_fetcher_worker.h"
#include "player_data/sync/send_to_backend_worker.h"

namespace sdk {
class IIdentityProvider;
}

namespace player_data {

// Keeps the saves and the game server's record in step: at the start it sends what is dirty and then takes the server's
// record, and from then on it only sends. A service whose record the server keeps waits for this one before it reads.
class PlayerDataSyncService final : public framework::IGameService, public virtual base::IDisposable {
 public:
  PlayerDataSyncService(PlayerDataService& saves, IBackendAPIProvider& apis, sdk::IIdentityProvider& identity,
                        framework::ICoroutineRunner& runner);

  bool IsAnythingDirty() const { return sender.IsAnythingDirty(); }
  // Whether the server has yet to confirm the last change of that record.
  bool IsDirty(const std::string& typeName) const { return sender.IsDirty(typeName); }
  bool DataFetchedFromTheServerDuringInit() const { return fetcher.RemoteFetched(); }

  bool IsInitialized() const override { return isInitialized; }
  base::Routine Initialize() override;
  void Dispose() override { routines.Dispose(); }

 private:
  bool IsReadyToSend() const;
  base::Routine SendThenFetch();
  base::Routine CheckForDataToSendLoop();

  sdk::IIdentityProvider& identity;
  framework::ICoroutineRunner& runner;
  FreshSaves fresh;
  SendToBackendWorker sender;
  RemoteDataFetcherWorker fetcher;
  // It goes on when the start stops waiting for it, so that its answer still counts.
  framework::IAsync<> firstSend = framework::Async<>::Finished();
  framework::CompositeDisposable routines;
  bool isInitialized = false;
};

}  // namespace player_data

SERVICE_GETTER(PlayerDataSync, player_data::PlayerDataSyncService)
