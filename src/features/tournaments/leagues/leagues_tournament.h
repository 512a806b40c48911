#pragma once

#include <string>
#include <vector>

#include "features/tournaments/leagues/leagues_settings.h"
#include "features/tournaments/weekly_tournament.h"
#include "framework/persistence/persisted.h"
#include "kit/competition/bots.h"
#include "kit/competition/tournament.h"
#include "kit/flows.h"

namespace tournaments {

struct SerializedBotStanding {
  static void Describe(base::Describing<SerializedBotStanding>& type);

  int64_t Id = 0;
  std::string Name{};
  int32_t Score = 0;
};

struct PlayedWeek {
  static void Describe(base::Describing<PlayedWeek>& type);

  int64_t Id = 0;
  // In which it has ended first, or else was left.
  LeagueTier League = LeagueTier::Bronze;
  // Otherwise it goes on when its date comes.
  bool HasEndedInTime = false;
  int32_t RandomSeed = 0;
  int32_t Stars = 0;
  // 0 unless it has ended.
  int32_t PaidRank = 0;
  int64_t EndedAtSecond = 0;
};

struct LeaguesTournamentUserData {
  static void Describe(base::Describing<LeaguesTournamentUserData>& type);

  // A save with an unknown league is damaged. An end that a wrong date has moved away is put right.
  void Check();
  // Adds the current week to the last ones, before it is cleared.
  void RememberWeek(bool hasEndedInTime, int32_t paidRank);
  // In which the current week has ended before, or else is played.
  LeagueTier FirstLeague() const;
  // Null for a week that is not among the last ones.
  const PlayedWeek* Find(int64_t week) const;
  // One with stars that a wrong date has interrupted, and whose end it has hidden, so that nothing was paid. Or null.
  const PlayedWeek* FindOneThatEndedUnseen(int64_t now) const;

  // The Unix second of the week's end.
  int64_t Id = 0;
  int64_t StartSecond = 0;
  int64_t EndSecond = 0;
  int32_t RandomSeed = 0;
  kit::TournamentState TournamentState = kit::TournamentState::NotStarted;
  LeagueTier League = LeagueTier::Bronze;
  // Against what the bots will have at the end of the week.
  int32_t CurrentPlayerRank = 0;
  int32_t CurrentPlayerScore = 0;
  int64_t FinalizedElapsedSeconds = 0;
  // From the start of a week until its result has been shown and paid.
  bool HasPendingRewards = false;
  int64_t LastTournamentEndSecond = 0;
  std::vector<SerializedBotStanding> FinalBotStandings{};
  // Those that have been left last. On a wrong date they may be later ones than the current.
  std::vector<PlayedWeek> LastWeeks{};
};

struct LeagueTierChangedEvent {
  bool IsPromotion() const { return PreviousTier < NewTier; }
  bool IsDemotion() const { return NewTier < PreviousTier; }

  LeagueTier PreviousTier{};
  LeagueTier NewTier{};
  int32_t FinalRank = 0;
};

LeagueTier CalculateNewLeagueTier(int32_t rank, LeagueTier tier, const LeaguesTournamentSettings& rules);
economy::ChestType LeagueChestForPosition(int32_t rank);

// A week, from Thursday to Thursday, among the bots of the player's league. The first rise, and the last fall.
class LeaguesTournamentService final : public framework::StartingService,
                                       public framework::ITickable,
                                       public kit::ILeaderboard,
                                       private framework::ServiceWithPersistedData<LeaguesTournamentUserData> {
 public:
  LeaguesTournamentService(framework::Persisted<LeaguesTournamentUserData> data, LeaguesTournamentSettings& settings,
                           const base::ITimeProvider& clock);

  int64_t Id() const override { return Data().Id; }
  const kit::StoredTimedEvent& Time() const override { return time; }
  bool IsTournamentStarted() const override { return Data().TournamentState != kit::TournamentState::NotStarted; }
  const kit::ITournamentParticipants& Participants() const override { return participants; }
  bool CanShowLeaderboardWidget() const override { return IsTournamentStarted() && IsWithinTournamentPeriod(); }
  bool IsWithinTournamentPeriod() const override;
  // In the player's league.
  economy::RewardBundle GetRewardByRank(int32_t rank) const override;

  LeagueTier CurrentLeague() const { return Data().League; }
  bool IsFeatureEnabled() const { return settings.isFeatureEnabled; }
  // The first minutes after a week, in which the configuration is fetched again.
  bool IsInTransitionCooldown() const;

  // These three are for a week that is over, until its rewards are cleared.
  int32_t GetFinalPlayerRank() const { return Data().CurrentPlayerRank; }
  kit::Standings GetFinalStandings() const;
  rules::ItemTransactionContext CreateItemTransactionContext() const;
  bool HasPendingRewards() const { return Data().HasPendingRewards; }
  // Without what an earlier end, on a wrong date, has paid.
  economy::RewardBundle PendingReward() const;
  // Where that rank leads.
  LeagueTier NextLeague(int32_t rank) const;
  // Moves the player to their next league. It is the mark of the week's reward.
  void ClearPendingRewards();

  void StartTournament() override;
  void StopTournament() override { SetState(kit::TournamentState::NotStarted); }
  void UpdateTournament() override;
  void Tick() override { rewardFlow.Check(); }

 private:
  base::Routine Start() override;
  void OnArrivalAtHome();
  void StartNextWeek();
  bool IsFromAWrongDate() const;
  int32_t PaidRank() const;
  void InvalidateTournamentIfTimeTraveledBackward();
  bool CanStartTournament();
  bool IsOngoing() const;
  void CountStars(int64_t balance);
  void Finish();
  void SetState(kit::TournamentState state);

  kit::BotEntries GenerateBots() const;
  kit::Standings GetBotFinalParticipants() const;
  int32_t CalculateRankAgainstBots(int32_t score) const;

  void FetchConfigAndStart();
  base::Routine FetchThenStart();
  base::Routine FetchAfterADelay(float seconds);

  LeaguesTournamentSettings& settings;
  const base::ITimeProvider& clock;
  kit::BotsTime time;
  kit::GeneratedParticipantsProvider bots;
  kit::PlayerAndBotParticipants participants;
  kit::TournamentTurn turn{kit::TournamentPlace::Leagues, *this};
  kit::HomeFlow rewardFlow;
  bool isFetchingConfig = false;
  base::Subscription fetch;
  base::Subscription delayedFetch;
  framework::CompositeDisposable subscriptions;
};

}  // namespace tournaments

SERVICE_GETTER(LeaguesTournament, tournaments::LeaguesTournamentService)
