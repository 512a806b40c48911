#include "player_data/sync/remote_data_fetcher_worker.h"

#include "engine_support/coroutines/waits.h"
#include "player_data/api/all_player_data_dto.h"
#include "player_data/api/backend_api_provider.h"
#include "player_data/api/player_apis.h"
#include "player_data/sync/fresh_saves.h"
#include "player_data/sync/server_sections.h"

namespace player_data {

using framework::Log;

constexpr double secondsBetweenAttempts = 1;

base::Routine RemoteDataFetcherWorker::GetAndOverrideOrDeleteAllPlayerData() {
  remoteFetched = false;
  const Answer<std::optional<AllPlayerDataDto>> answer;
  apis.Get<IOstrelAllPlayerDataApi>().GetAllPlayerData(answer.Accept(), answer.Refuse());
  co_yield WaitForServer(answer);

  if (answer.IsStillInProgress()) co_return;
  // Taken for an empty record, a "null" would delete every save.
  if (answer.IsFailure() || !answer.Result()) {
    Log::Warning("Failed to get backend data: " +
                 (answer.IsFailure() ? answer.Refusal().Message : "The answer is no record."));
    co_return;
  }
  OverrideOrDeleteLocalData(*answer.Result());
  remoteFetched = true;
}

base::Routine RemoteDataFetcherWorker::BeSureToGetTheDataFromTheServer() {
  co_yield GetAndOverrideOrDeleteAllPlayerData();
  while (!remoteFetched) {
    co_yield engine_support::WaitForTime(secondsBetweenAttempts);
    co_yield GetAndOverrideOrDeleteAllPlayerData();
  }
}

void RemoteDataFetcherWorker::OverrideOrDeleteLocalData(const AllPlayerDataDto& record) {
  for (const ServerSection* section : ServerSection::All()) {
    try {
      const bool isFresh = section->isAhead && fresh.Has(section->type().Name());
      if (!isFresh || !section->isAhead(saves, record)) section->apply(record, saves);
    } catch (...) {
      Log::Error("Failed to apply the server's " + section->type().Name(), std::current_exception());
    }
  }
  fresh.Release();
}

}  // namespace player_data
