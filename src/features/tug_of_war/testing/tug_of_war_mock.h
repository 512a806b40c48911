#pragma once

#include "features/tug_of_war/tug_of_war.h"
#include "framework/testing/timed_event_mocks.h"
#include "kit/competition/testing/mocks.h"

namespace tug_of_war {

struct MockTugOfWarServiceExtensions {
  static kit::TournamentParticipantsMock GenerateTeamParticipants(int32_t count, int32_t largestValue,
                                                                  base::IRandom& random) {
    return kit::TournamentParticipantsMock().WithParticipants(
        kit::GenerateMockParticipants(count, largestValue, random));
  }
};

// For code that runs without the war's service: a battle without end, in which every card counts.
class MockTugOfWarService final : public ITugOfWarService {
 public:
  MockTugOfWarService& WithRemainingTime(base::TimeSpan remaining) {
    time.remaining = remaining;
    return *this;
  }
  MockTugOfWarService& WithTeam(TeamType value) {
    team = value;
    return *this;
  }
  MockTugOfWarService& WithTeamParticipants(const kit::ITournamentParticipants& members) {
    participants.WithParticipants(members.Gather());
    return *this;
  }

  int64_t Id() const override { return 0; }
  const framework::ITimedEvent& Time() const override { return time; }
  bool IsTournamentStarted() const override { return true; }
  const kit::ITournamentParticipants& Participants() const override { return participants; }
  int32_t PlayerValue() const override { return 100; }
  bool Unlocked() const override { return true; }
  bool IsEventAvailable() const override { return true; }
  bool IsBattleOngoing() const override { return true; }
  base::DateTime NextActivation() const override { return base::DateTime::Utc(2100, 1, 1); }
  base::DateTime NextDeactivation() const override { return NextActivation(); }
  TeamType Team() const override { return team; }
  WarStanding Standing() const override { return {.team = team, .position = 1}; }
  bool IsPlayerTeamRank(rules::CardRank /*rank*/) const override { return true; }
  void JoinTournament() override {}
  void AddPlayerScore(int32_t /*points*/) override {}
  bool InfoPopupShownOnce() const override { return false; }
  void SetInfoPopupShownOnce() override {}

 private:
  kit::TournamentParticipantsMock participants;
  framework::TimedEventMock time;
  TeamType team = TeamType::TeamJack;
};

}  // namespace tug_of_war
