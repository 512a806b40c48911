/*
 * Stands in for the service with fixed answers, so that screens can be shown without a running
 * tournament. Yes-or-no questions get yes, numbers are 0 apart from a rank of 1, and rewards are
 * empty. Only the time and the participants can be set, through With functions that return the
 * mock itself for chaining.
 */
#pragma once

#include "features/end_of_content/end_of_content.h"
#include "framework/testing/timed_event_mocks.h"
#include "kit/competition/testing/mocks.h"

namespace end_of_content {

// A tournament that is ending. It keeps nothing and changes nothing.
class MockEndOfContentService final : public IEndOfContentService {
 public:
  MockEndOfContentService& WithRemainingTime(base::TimeSpan remaining) {
    time.WithRemainingTime(remaining);
    return *this;
  }
  // The player alone.
  MockEndOfContentService& WithParticipants() {
    // The value 0 agrees with PlayerRank() and PlayerValue() below: alone, the player is first
    // with nothing.
    participants.WithParticipants({{kit::playerId, "YOU", 0}});
    return *this;
  }

  bool IsInitialized() const override { return true; }
  base::Routine Initialize() override { return {}; }

  bool IsEndOfContent() const override { return true; }
  bool IsEndOfContentEnding() const override { return true; }
  bool HasReachedEndOfContent() const override { return true; }
  int32_t CurrentRound() const override { return 0; }
  bool CanShowStartPopup() const override { return true; }
  bool CanShowEndOfContentCompleted() const override { return true; }
  // Seeing a popup leaves no mark, so CanShowEndOfContentCompleted() stays true and the popup may
  // be shown again.
  void MarkLevelsCompletedPopupAsSeen() override {}
  void MarkStartPopupAsSeen() override {}
  int32_t GetWinCrowns(levels::FinishedGameReasonType) const override { return 0; }
  int32_t GetQuitCrowns(levels::FinishedGameReasonType) const override { return 0; }

  int64_t Id() const override { return 0; }
  const framework::ITimedEvent& Time() const override { return time; }
  bool IsTournamentStarted() const override { return true; }
  const kit::ITournamentParticipants& Participants() const override { return participants; }
  int32_t PlayerRank() const override { return 1; }
  int32_t PlayerValue() const override { return 0; }
  bool CanShowLeaderboardWidget() const override { return true; }
  economy::RewardBundle GetRewardByRank(int32_t) const override { return {}; }

 private:
  framework::TimedEventMock time;
  kit::TournamentParticipantsMock participants;
};

}  // namespace end_of_content
