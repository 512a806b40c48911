#pragma once

#include <optional>
#include <span>
#include <vector>

#include "base/task.h"
#include "contracts/economy/reward_bundle.h"
#include "contracts/services.h"
#include "features/bubblegum/bubblegum_calls.h"
#include "features/bubblegum/bubblegum_records.h"
#include "features/teams/team.h"
#include "framework/calendar/event_schedule.h"
#include "framework/context/starting_service.h"
#include "framework/disposables.h"
#include "framework/persistence/persisted.h"
#include "kit/flows.h"

namespace sdk {
class IYstraService;
}

namespace bubblegum {

struct BubblegumEventSettings;

inline constexpr int32_t rewardedRanks = 3;

struct BubblegumEventTeamMemberRank {
  teams::TeamMember TeamMember;
  int32_t BubblegumCount = 0;
  // From 1.
  int32_t Rank = 0;
};

// As they are granted. Milestones count from 0 and ranks from 1.
economy::RewardBundle MilestoneReward(int32_t milestone);
economy::RewardBundle RankReward(int32_t rank);

// The player's record, the team's records, and what follows from both. Its clock is the server's. Without one it
// follows the device, and no event starts or ends.
class BubblegumEventService final : public framework::StartingService,
                                    public virtual base::IDisposable,
                                    private framework::ServiceWithPersistedData<BubblegumEventUserData> {
 public:
  BubblegumEventService(framework::Persisted<BubblegumEventUserData> data, const BubblegumEventSettings& settings,
                        const base::ITimeProvider& time, sdk::IYstraService& ystra);

  // Asks the server for the team and its records, and brings the event in line with them. For each visit to the home
  // screen, and for the internet's return. It never fails.
  base::Task<> Refresh();
  // Without asking: what has been claimed may have ended the event, and the next may be on.
  base::Task<> EndOrStartEvent();

  // The calendar.
  bool IsEventAvailable() const;
  bool IsEventActive() const { return Schedule().IsActiveNow(); }
  base::TimeSpan RemainingTime() const;
  // -1 while the window is open, and without the server's time.
  int32_t DaysSinceEventEnded() const;
  base::DateTime NextActivation() const { return Schedule().NextActivation(); }
  base::DateTime NextDeactivation() const { return Schedule().NextDeactivation(); }

  // The player.
  // Whether there is a team or none: one that merely couldn't be fetched looks like none.
  bool IsTeamKnown() const { return isTeamKnown; }
  int64_t EventId() const { return Data().currentEventId; }
  int64_t GuildIdAtStartOfEvent() const { return Data().guildId; }
  bool IsEventOngoing() const { return IsEventActive() && EventId() > 0; }
  // It is over, and ends here as soon as the server has the gum of the last win.
  bool IsAwaitingGum() const { return isAwaitingGum; }
  // A win brings gum, however late it comes in a level that began in time.
  bool IsPlayerEligibleForEvent() const;
  bool HasSwitchedTeams() const;
  // Online, in the event's team, and with its records at hand.
  bool CanTakePart() const;
  int32_t PlayerBubblegumCount() const { return Data().bubblegumCount; }
  bool PlayerHasProgress() const { return PlayerBubblegumCount() > 0; }
  // Up to the last threshold.
  void AddBubblegum(int32_t count);
  bool EventButtonClickedInCurrentEvent() const { return Data().eventButtonClickedInCurrentEvent; }
  void MarkEventButtonClicked();

  // The team.
  std::span<const int32_t> Milestones() const;
  // With the player's own count in place of the one that they have uploaded.
  int32_t TeamBubblegumCount() const;
  int32_t PreviousTeamBubblegumCount() const { return Data().previousTeamBubblegumCount; }
  void RememberTeamBubblegumCount();
  int32_t ReachedMilestones() const { return MilestonesReachedBy(TeamBubblegumCount()); }
  bool AllMilestonesReached() const { return TeamBubblegumCount() >= LastThreshold(); }
  // By the uploaded counts alone.
  bool TeamFinishedCurrentEvent() const { return TeamFinishedEvent(WindowId()); }
  // Of equals the player comes first.
  std::vector<BubblegumEventTeamMemberRank> GetTeamMemberRanks() const;
  // 0 without a record.
  int32_t GetCurrentPlayerRank() const;

  // Prizes. Each task ends when its last popup has hidden.
  bool IsMilestoneClaimed(int32_t milestone) const { return Data().IsClaimed(EventId(), milestone); }
  bool AllRewardsClaimed() const;
  bool ReachedMilestonesClaimed() const { return UnclaimedMilestones(EventId(), TeamBubblegumCount()).empty(); }
  // Does nothing unless it is reached and unclaimed, and the player has gum.
  base::Task<> ClaimReward(int32_t milestone);
  // The current event's finish, by the counts that the screens show.
  base::Task<> ClaimUnclaimedRewardsOnFinishedEvent();
  // The pending claim, by the server's counts, and with a celebration if the team has won the last chest.
  base::Task<> ClaimPendingFinish(base::CancelToken token);

  void MergeFinishRewardsClaimed(std::vector<int64_t> eventIds);
  void CheatResetTeamLock();

  void Dispose() override {
    life.Cancel();
    subscriptions.Dispose();
  }

  // One of the player's records on the server, for a device that has no progress. The next refresh decides on it.
  std::optional<PlayerRecord> BackendUserData;
  bool ShowInfoWhenOpeningPopup = false;
  // Only for the tracking.
  bool ExclamationBadgeEnabled = false;

 private:
  // How an event has gone for the player.
  struct Outcome {
    int64_t eventId = 0;
    int32_t playerCount = 0;
    int32_t teamCount = 0;
    // 0 without gum.
    int32_t rank = 0;
  };

  base::Routine Start() override;

  // The steps of a refresh, in their order. The calls answer whether they went through, and never fail.
  // Without anything open there is no event to join, to play or to be paid for.
  bool IsAnythingOpen() const { return IsEventAvailable() || EventId() > 0 || Data().pendingClaimEventId > 0; }
  base::Task<bool> FetchTeam();
  base::Task<> RefreshRecords();
  void UpdateTeamMembership();
  base::Task<bool> FetchBubblegumEventPlayerData();
  // The event is over, and the gum of its last win has yet to be booked or to reach the server.
  bool IsLastGumUnderWay() const;
  // It waits for that, but some seconds at most.
  base::Task<bool> FetchWithTheLastGum();
  void AdoptServerProgress();
  void QueueFinishClaim();
  void TryEndEvent();
  base::Task<bool> TryStartEvent();

  framework::EventSchedule Schedule() const;
  // Of the window that is open, or else was last.
  int64_t WindowId() const;
  // Or it was when the records were fetched: those say nothing about its end.
  bool IsCurrentOngoingEvent(int64_t eventId) const;
  int64_t PlayerId() const;
  int32_t LastThreshold() const;
  int32_t MilestonesReachedBy(int32_t teamCount) const;
  bool TeamFinishedEvent(int64_t eventId) const { return teamRecords.CountOf(eventId) >= LastThreshold(); }

  // Only after a fetch.
  bool HasBegun(int64_t eventId) const { return eventId <= teamRecords.ServerNow().ToUnixSeconds(); }
  bool ShouldStartEvent() const;
  bool HasEndedHere(int64_t eventId) const;
  bool IsFinishedForGood(int64_t eventId) const;
  base::Task<bool> RegisterTeam(int64_t eventId);
  bool ShouldEndEvent() const;
  void EndEvent();
  void AdoptCandidate(const PlayerRecord& candidate);
  void TryLoadCurrentEventProgress();

  std::vector<int32_t> UnclaimedMilestones(int64_t eventId, int32_t teamCount) const;
  bool FinishedEventRewardsAvailable(int64_t eventId) const;
  Outcome CurrentOutcome() const;
  Outcome UploadedOutcome(int64_t eventId) const;
  void LogWhatIsOwed(int64_t eventId) const;
  base::Task<> ClaimFinish(Outcome outcome);
  base::Task<> ClaimRewards(const Outcome& outcome, const std::vector<int32_t>& milestones, bool isFinish);

  const BubblegumEventSettings& settings;
  const base::ITimeProvider& time;
  sdk::IYstraService& ystra;
  std::optional<OstrelBubbleGumApi> api;
  TeamRecords teamRecords;
  // The one that was on for the player when the latest level began.
  int64_t eventOfTheLevel = 0;
  bool isTeamKnown = false;
  bool isStarting = false;
  bool isAwaitingGum = false;
  framework::CompositeDisposable subscriptions;
  kit::HomeFlow finishFlow;
  base::CancelSource life;
};

inline BubblegumEventService& Event() {
  return Services::GetService<BubblegumEventService>();
}

}  // namespace bubblegum

SERVICE_GETTER(BubblegumEvent, bubblegum::BubblegumEventService)
