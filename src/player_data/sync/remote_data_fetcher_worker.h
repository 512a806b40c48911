#pragma once

#include "base/routine.h"

namespace player_data {

struct AllPlayerDataDto;
class IBackendAPIProvider;
class PlayerDataService;

// Makes the save files match the game server's record.
class RemoteDataFetcherWorker {
 public:
  RemoteDataFetcherWorker(IBackendAPIProvider& apis, PlayerDataService& saves) : apis(apis), saves(saves) {}

  // Whether the last fetch applied a record.
  bool RemoteFetched() const { return remoteFetched; }
  // One fetch. An error changes nothing, nor does an answer that comes after the time limit.
  base::Routine GetAndOverrideOrDeleteAllPlayerData();
  base::Routine BeSureToGetTheDataFromTheServer();

  // A section that doesn't convert is logged, and its local record stays.
  void OverrideOrDeleteLocalData(const AllPlayerDataDto& record);

 private:
  IBackendAPIProvider& apis;
  PlayerDataService& saves;
  bool remoteFetched = false;
};

}  // namespace player_data
