/*
 * Answers as a leaderboard whose tournament has always started, with fixed rows ranked 1 to 10
 * that no call changes.
 */
#pragma once

#include "features/tournaments/local_leaderboard.h"
#include "kit/competition/mocks.h"

namespace tournaments {

// Ten rows without stars, for a context that runs no tournament.
class MockLeaderboardService final : public ILocalLeaderboardService {
 public:
  MockLeaderboardService() {
    for (int32_t id = 0; id < 10; ++id) {
      entries.push_back({id, kit::MockPlayerNameGenerator::GetNameForIndex(id), 0, id + 1});
    }
  }

  bool IsInitialized() const override { return true; }
  base::Routine Initialize() override { return {}; }
  bool TournamentStarted() const override { return true; }
  void GenerateEntries(int32_t /*addedStars*/) override {}
  const LeaderboardEntries& Entries() const override { return entries; }
  // A constant that isn't looked up by kit::playerId. Rank 5 belongs to the row with id 4.
  int32_t GetPlayerRank() const override { return 5; }

 private:
  LeaderboardEntries entries;
};

}  // namespace tournaments
