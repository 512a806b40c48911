#pragma once

#include "base/routine.h"

namespace player_data {

struct AllPlayerDataDto;
class FreshSaves;
class IBackendAPIProvider;
class PlayerDataService;

// Makes the save files match the game server's record.
class RemoteDataFetcherWorker {
 public:
  RemoteDataFetcherWorker(IBackendAPIProvider& apis, PlayerDataService& saves, FreshSaves& fresh)
      : apis(apis), saves(saves), fresh(fresh) {}

  // Whether the last fetch applied a record.
  bool RemoteFetched() const { return remoteFetched; }
  // One fetch. An error changes nothing, nor does an answer that comes after the time limit.
  base::Routine GetAndOverrideOrDeleteAllPlayerData();
  base::Routine BeSureToGetTheDataFromTheServer();

  // A section that doesn't convert is logged, and its local record stays. So does a fresh save that is ahead.
  void OverrideOrDeleteLocalData(const AllPlayerDataDto& record);

 private:
  IBackendAPIProvider& apis;
  PlayerDataService& saves;
  FreshSaves& fresh;
  bool remoteFetched = false;
};

}  // namespace player_data
