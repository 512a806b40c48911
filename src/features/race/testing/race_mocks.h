/*
 * Replacements for the race's event and tournament services that answer from plain fields. The
 * With and As methods set those fields and return the mock, so calls can be chained. Joining,
 * starting and changing tiers write to the same fields, so code under test sees the effect of its
 * own calls. Initialize and FinishIfWon do nothing.
 */
#pragma once
// For code that runs without the race's services.

#include "features/race/race.h"
#include "framework/testing/timed_event_mocks.h"
#include "kit/competition/testing/mocks.h"

namespace race {

class EpisodeRaceEventMock final : public IEpisodeRaceEventService {
 public:
  // One flag answers both Unlocked and IsEventAvailable, so this mock can't be unlocked and yet
  // unavailable.
  EpisodeRaceEventMock& AsAvailable(bool value) {
    isAvailable = value;
    return *this;
  }
  EpisodeRaceEventMock& WithRemainingTime(base::TimeSpan remaining) {
    time.remaining = remaining;
    return *this;
  }
  EpisodeRaceEventMock& WithPlayerJoinedEvent(bool value) {
    hasJoined = value;
    return *this;
  }

  bool IsInitialized() const override { return true; }
  base::Routine Initialize() override { co_return; }
  int64_t Id() const override { return 0; }
  const framework::ITimedEvent& Time() const override { return time; }
  bool Unlocked() const override { return isAvailable; }
  bool IsEventAvailable() const override { return isAvailable; }
  bool HasPlayerJoinedEvent() const override { return hasJoined; }
  // Sets the same flag as WithPlayerJoinedEvent, which can also take it back.
  void JoinEvent() override { hasJoined = true; }

 private:
  framework::TimedEventMock time;
  bool isAvailable = false;
  bool hasJoined = false;
};

class EpisodeRaceTournamentMock final : public IEpisodeRaceTournament {
 public:
  using Mock = EpisodeRaceTournamentMock;

  // Has to come before WithParticipants(count) in a chain, since the participants are generated
  // during that call.
  Mock& WithRandom(const base::Random& value) { return Set(random, value); }
  Mock& WithParticipants(kit::Standings standings) {
    participants.WithParticipants(std::move(standings));
    return *this;
  }
  Mock& WithParticipants(int32_t count) { return WithParticipants(kit::GenerateMockParticipants(count, 4, random)); }
  Mock& WithTierSettings(const EpisodeRaceTierSettingsData& value) { return Set(tier, value); }
  Mock& WithNextTierSettings(const EpisodeRaceTierSettingsData& value) { return Set(nextTier, value); }
  Mock& WithRemainingTime(base::TimeSpan value) { return Set(time.remaining, value); }
  Mock& AsEnabled(bool value) { return Set(isEnabled, value); }
  // Independent of AsEnabled: a race set as started here isn't enabled by it. StartTournament sets
  // both.
  Mock& AsStarted(bool value) { return Set(isStarted, value); }

  bool IsTournamentEnabled() const { return isEnabled; }
  // Stops at the last tier: from 2 it goes to 3, and from 3 it stays at 3.
  void IncrementTier() { tier.tier = std::min(tier.tier + 1, NumberOfTiers()); }

  int64_t Id() const override { return 123456; }
  const framework::ITimedEvent& Time() const override { return time; }
  bool IsTournamentStarted() const override { return isStarted; }
  const kit::ITournamentParticipants& Participants() const override { return participants; }
  // Without participants there is no player to look up, so the rank is simply 1.
  int32_t PlayerRank() const override { return participants.Count() == 0 ? 1 : participants.Rank(kit::playerId); }
  void StartTournament() override { AsEnabled(true).AsStarted(true); }
  int32_t NumberOfTiers() const override { return 3; }
  // Tells only whether a race is on. Starting several in a row still gives 1.
  int32_t NumberOfRacesStarted() const override { return isStarted ? 1 : 0; }
  const EpisodeRaceTierSettingsData& TierSettings() const override { return tier; }
  const EpisodeRaceTierSettingsData& NextOrLastTierSettings() const override { return nextTier; }
  void StartNextTier() override {
    // Only the tier's number goes up. The other settings of the tier, and those of the next one,
    // stay as the test has set them.
    IncrementTier();
    StartTournament();
  }
  void ResetTier() override { tier.tier = 1; }
  void FinishIfWon() override {}

 private:
  // T is deduced from both arguments, so the value must have exactly the field's type, or the call
  // doesn't compile.
  template <class T>
  Mock& Set(T& field, const T& value) {
    field = value;
    return *this;
  }

  // The fixed seed makes generated participants the same from run to run.
  base::Random random{123456};
  kit::TournamentParticipantsMock participants;
  framework::TimedEventMock time;
  EpisodeRaceTierSettingsData tier;
  EpisodeRaceTierSettingsData nextTier;
  bool isEnabled = false;
  bool isStarted = false;
};

}  // namespace race
