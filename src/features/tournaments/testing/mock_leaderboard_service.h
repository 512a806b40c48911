/*
 * Serves a leaderboard that stays as its constructor filled it: the rows are built once, and later
 * calls read them or answer with a constant.
 */
#pragma once

#include "features/tournaments/local_leaderboard.h"

namespace tournaments {

struct DemoData {
  static constexpr const char* Names[] = {"Ada",  "Bruno", "Cleo", "Dario", "Edith",
                                          "Finn", "Greta", "Hugo", "Ida",   "Player"};
};

// Ten rows without stars, for a context that runs no tournament.
class MockLeaderboardService final : public ILocalLeaderboardService {
 public:
  MockLeaderboardService() {
    // Ids count from 0 and the last number from 1, so Ada gets 0 and 1.
    for (int32_t id = 0; id < std::ssize(DemoData::Names); ++id)
      entries.push_back({id, DemoData::Names[id], 0, id + 1});
  }

  bool IsInitialized() const override { return true; }
  base::Routine Initialize() override { return {}; }
  bool TournamentStarted() const override { return true; }
  // Ignores the stars, so the rows keep their zeros whoever asks for a refresh.
  void GenerateEntries(int32_t /*addedStars*/) override {}
  const LeaderboardEntries& Entries() const override { return entries; }
  int32_t GetPlayerRank() const override { return 5; }

 private:
  LeaderboardEntries entries;
};

}  // namespace tournaments
