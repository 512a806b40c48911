#pragma once

#include <string>
#include <vector>

#include "contracts/features/feature_events.h"
#include "contracts/services.h"
#include "framework/context/starting_service.h"
#include "framework/persistence/persisted.h"
#include "kit/competition/standings.h"

namespace tournaments {

struct LeaderboardEntry {
  static void Describe(base::Describing<LeaderboardEntry>& type);

  bool IsPlayer() const { return id == kit::playerId; }
  bool operator==(const LeaderboardEntry&) const = default;

  int64_t id = 0;
  std::string name{};
  int32_t starsCount = 0;
  int32_t rank = 0;
};

using LeaderboardEntries = std::vector<LeaderboardEntry>;

// The rows as they were made last, against which changes are noticed.
struct LocalLeaderboardUserData : framework::IClientOnlyData {
  static void Describe(base::Describing<LocalLeaderboardUserData>& type);

  LeaderboardEntries entries{};
};

// The rows have changed outside a level: the list on the home screen comes in anew.
struct LeaderboardRefreshedEvent {
  bool GainedFocus = false;
};

// The standing of the active tournament as the player was shown it last.
class ILocalLeaderboardService : public virtual framework::IGameService {
 public:
  virtual bool TournamentStarted() const = 0;
  // Makes the rows anew, and announces what has changed.
  virtual void GenerateEntries(int32_t addedStars) = 0;
  // The best first. None without a tournament.
  virtual const LeaderboardEntries& Entries() const = 0;
  // -1 without a row.
  virtual int32_t GetPlayerRank() const = 0;
};

class LocalLeaderboardService final : public ILocalLeaderboardService,
                                      public framework::StartingService,
                                      private framework::ServiceWithPersistedData<LocalLeaderboardUserData> {
 public:
  explicit LocalLeaderboardService(framework::Persisted<LocalLeaderboardUserData> data)
      : ServiceWithPersistedData(data) {}

  bool TournamentStarted() const override;
  void GenerateEntries(int32_t addedStars) override;
  const LeaderboardEntries& Entries() const override { return entries; }
  int32_t GetPlayerRank() const override;

 private:
  base::Routine Start() override;
  void OnTournamentStarted();
  void Refresh(bool gainedFocus);
  void Report(int32_t oldRank, int32_t stars, RankUpdateReason reason) const;

  LeaderboardEntries entries;
  framework::CompositeDisposable subscriptions;
};

}  // namespace tournaments

SERVICE_GETTER(LocalLeaderboard, tournaments::ILocalLeaderboardService)
