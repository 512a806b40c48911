#include "kit/competition/tournament.h"

#include "contracts/economy/inventory_service.h"
#include "engine_support/coroutines/waits.h"
#include "kit/home/home_screen.h"
#include "kit/views/leaderboard.h"
#include "sdk/host/device_info_service.h"

namespace kit {

std::vector<RankEntry> RankEntriesOf(const Standings& standings) {
  std::vector<RankEntry> entries;
  for (const TournamentParticipant& participant : standings) {
    entries.push_back({.rank = static_cast<int>(entries.size()) + 1,
                       .name = participant.name,
                       .score = participant.value,
                       .isPlayer = participant.IsPlayer()});
  }
  return entries;
}

std::vector<RankEntry> RankEntriesOf(const ILeaderboard& leaderboard) {
  if (!leaderboard.CanShowLeaderboardWidget()) return {};
  std::vector<RankEntry> entries = RankEntriesOf(leaderboard.Participants().OrderedByValue());
  for (RankEntry& entry : entries) entry.prize = leaderboard.GetRewardByRank(entry.rank);
  return entries;
}

base::TimeSpan StoredTimedEvent::Duration() const {
  return base::TimeSpan::FromSeconds(static_cast<double>(EndSecond()) - static_cast<double>(StartSecond()));
}

base::Routine TournamentService::Start() {
  co_yield engine_support::WaitForServices<economy::IInventoryService, sdk::IDeviceInfoService>();
}

void TournamentService::Tick() {
  if (!IsInitialized() || !IsIdleAtHome()) return;
  TournamentTurn::TellEach([](TournamentTurn& turn) { turn.tournament.UpdateTournament(); });
}

}  // namespace kit
