/*
 * Declares the star tournament service with its settings and its saved state. The service keeps
 * little of its own: id, period, seed and state are read from StarTournamentUserData, so a restart
 * finds the tournament where it was. Its kit members work out the time, the bots and the ranking
 * from that data.
 */
#pragma once

#include <vector>

#include "base/random.h"
#include "features/tournaments/weekly_tournament.h"
#include "framework/persistence/persisted.h"
#include "kit/competition/bots.h"
#include "kit/competition/tournament.h"
#include "kit/late_prizes.h"
#include "kit/past_occurrences.h"
#include "player_data/settings/features/chest_for_rank.h"

namespace tournaments {

struct TournamentBotDataSettings {
  static void Describe(base::Describing<TournamentBotDataSettings>& type);

  // Those that the settings give, or else those of the file.
  kit::BotEntries Entries() const;

  std::string botDataFile;
  kit::BotEntries predefinedEntries;
};

struct StarTournamentSettings : virtual base::Object {
  static void Describe(base::Describing<StarTournamentSettings>& type);

  // Copied into the user data when a tournament begins. It also decides whether an earlier one is
  // still on.
  int64_t tournamentLengthSeconds = 0;
  TournamentBotDataSettings botData;
  std::vector<player_data::ChestForRank> chestSettings;
};

struct StarTournamentUserData {
  static void Describe(base::Describing<StarTournamentUserData>& type);

  // The Unix second of its start.
  int64_t tournamentId = 0;
  int64_t tournamentStartSecond = 0;
  // The length in force when this tournament began.
  int64_t tournamentLengthSeconds = 0;
  // Of the bots' names.
  base::SerializableRandomSeed randomSeed{};
  // Ongoing while it runs. Finished is only a step within Finish, on the way back to NotStarted.
  kit::TournamentState tournamentState = kit::TournamentState::NotStarted;
  // These two are for one that a wrong date has ended or interrupted, and that goes on. Only this device knows them.
  int32_t paidRank = 0;
  // Brought up to date when the tournament is interrupted or finishes, not with each win.
  int32_t stars = 0;
};

// The first competition that a player meets. One begins whenever they come home and none runs.
class StarTournament final : public framework::StartingService,
                             public framework::ITickable,
                             public kit::ILeaderboard,
                             private framework::ServiceWithPersistedData<StarTournamentUserData> {
 public:
  // Keeps references to settings and clock, so both must outlive the service.
  StarTournament(framework::Persisted<StarTournamentUserData> data, const StarTournamentSettings& settings,
                 const base::ITimeProvider& clock);

  int64_t Id() const override { return Data().tournamentId; }
  const framework::ITimedEvent& Time() const override { return time; }
  // True for Finished as well, not just for Ongoing.
  bool IsTournamentStarted() const override { return Data().tournamentState != kit::TournamentState::NotStarted; }
  const kit::ITournamentParticipants& Participants() const override { return participants; }
  bool CanShowLeaderboardWidget() const override { return IsTournamentStarted(); }
  economy::RewardBundle GetRewardByRank(int32_t rank) const override;

  void StartTournament() override;
  // Changes the state alone. It pays nothing and puts nothing aside, so callers see to that first.
  void StopTournament() override { SetState(kit::TournamentState::NotStarted); }
  void UpdateTournament() override;
  void Tick() override { latePrizes.Check(); }

 private:
  base::Routine Start() override;
  bool CanStartTournament() const;
  void BeginAnew();
  std::optional<int64_t> OneToGoOnWith() const;
  void GoOnWith(int64_t start);
  void Finish();
  void PublishTheResult() const;
  void SetState(kit::TournamentState state);

  const StarTournamentSettings& settings;
  const base::ITimeProvider& clock;
  // Members are built in the order declared here. participants takes bots and time, so it has to
  // stay below them.
  kit::PastOccurrences past;
  kit::BotsTime time;
  kit::GeneratedParticipantsProvider bots;
  kit::PlayerAndBotParticipants participants;
  kit::TournamentTurn turn{kit::TournamentPlace::Star, *this};
  kit::LatePrizes latePrizes;
  // Empty until Start has waited for the player.
  base::Subscription sceneChanges;
};

}  // namespace tournaments

SERVICE_GETTER(StarTournament, tournaments::StarTournament)
SETTINGS_GETTER(StarTournament, tournaments::StarTournamentSettings)
