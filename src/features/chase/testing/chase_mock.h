/*
 * Stands in for the chase's service with answers worked out from one status and a few values set
 * beforehand. The With functions return the mock itself, so they can be chained, and nothing moves
 * on by itself: joining and leaving have no effect.
 */
#pragma once

#include "features/chase/chase.h"
#include "framework/testing/timed_event_mocks.h"
#include "kit/competition/testing/mocks.h"

namespace chase {

// For code that runs without the chase's service, such as in the solver's MockAppContext. Its status says all else.
class MockEpisodeChaseService final : public IEpisodeChaseService {
 public:
  using Mock = MockEpisodeChaseService;

  Mock& WithStatus(EpisodeChaseStatus value) { return Set(status, value); }
  Mock& WithRandom(const base::Random& value) { return Set(random, value); }
  Mock& WithRemainingTime(base::TimeSpan value) { return Set(time.remaining, value); }
  Mock& WithCurrentEpisodeChaseData(const CurrentEpisodeChaseData& value) { return Set(chase, value); }
  // The participants are generated at once from the present random, so WithRandom has to come
  // before this call to make a difference.
  Mock& WithParticipants(int32_t count) {
    participants.WithParticipants(kit::GenerateMockParticipants(count, 10, random));
    return *this;
  }

  bool IsInitialized() const override { return true; }
  // Waits a frame although there is nothing to do, so callers go through a real wait.
  base::Routine Initialize() override { co_yield base::nextFrame; }
  bool FeatureEnabled() const override { return status != EpisodeChaseStatus::EventNotAvailable; }
  base::Id EventId() const override { return {123456}; }
  base::Id ChaseId() const override { return {}; }
  // Relies on the order of the enum: the statuses before EventNotJoined count as locked, those
  // from it on as unlocked.
  bool Unlocked() const override { return status >= EpisodeChaseStatus::EventNotJoined; }
  bool IsEventAvailable() const override { return Unlocked(); }
  EpisodeChaseStatus Status() const override { return status; }
  const framework::ITimedEvent& Time() const override { return time; }
  // Far enough ahead that a countdown to it doesn't run out.
  base::DateTime NextActivation() const override { return base::DateTime::Utc(2100, 1, 1); }
  base::DateTime NextDeactivation() const override { return NextActivation(); }
  // A won chase still counts as joined, until the status is changed.
  bool HasJoinedChase() const override { return status == EpisodeChaseStatus::ChaseOngoing || PlayerFinishedChase(); }
  bool PlayerFinishedChase() const override { return status == EpisodeChaseStatus::ChaseWon; }
  CurrentEpisodeChaseData CurrentChase() const override { return {chase.StartLevelOrdinal, chase.EndLevelOrdinal}; }
  const kit::ITournamentParticipants& Participants() const override { return participants; }
  void JoinChase() override {}
  void LeaveChase() override {}

 private:
  template <class T>
  Mock& Set(T& field, const T& value) {
    field = value;
    return *this;
  }

  // The fixed seed gives the same participants on every run.
  base::Random random{123456};
  kit::TournamentParticipantsMock participants;
  framework::TimedEventMock time;
  EpisodeChaseStatus status = EpisodeChaseStatus::ChaseOngoing;
  CurrentEpisodeChaseData chase;
};

}  // namespace chase
