// The service's second half: ranks, and what the gum is worth.

#include <fmt/format.h>

#include <algorithm>

#include "contracts/features/feature_events.h"
#include "economy/inventory/transaction_contexts.h"
#include "economy/settings/economy_settings.h"
#include "features/bubblegum/bubblegum_service.h"
#include "features/bubblegum/bubblegum_tracking.h"
#include "features/teams/team_service.h"
#include "framework/logging.h"
#include "kit/celebration/celebration_popup.h"
#include "rewards/popup/claim_and_show.h"

namespace bubblegum {
namespace {

using base::Task;
using economy::RewardBundle;
using UserData = BubblegumEventUserData;

constexpr auto feature = economy::GameFeature::BubblegumEvent;

void Append(RewardBundle& bundle, const RewardBundle& more) {
  std::ranges::copy(more.Rewards, std::back_inserter(bundle.Rewards));
}

}  // namespace

// Callers count milestones from 0 and the settings count from 1, so milestone 0 asks for the
// reward numbered 1.
RewardBundle MilestoneReward(int32_t milestone) {
  return RewardBundle::CreateItemBundle(
      economy::ToItemList(Settings::Economy().GetBubblegumEventMilestoneReward(milestone + 1)));
}

// Rank 0, which stands for a player without gum, and places past the last rewarded one yield an
// empty bundle. ClaimRewards can therefore append the result without a check.
RewardBundle RankReward(int32_t rank) {
  if (rank < 1 || rank > rewardedRanks) return {};
  return RewardBundle::CreateItemBundle(economy::ToItemList(Settings::Economy().GetBubblegumEventRankReward(rank)));
}

// Goes through the team's present members and looks up the record of each, so somebody who has
// left the team drops out, and a member without a record for this event gets no row. The player's
// own row takes the local count, which may be ahead of the uploaded one.
std::vector<BubblegumEventTeamMemberRank> BubblegumEventService::GetTeamMemberRanks() const {
  const teams::TeamPtr team = Services::Teams().CurrentPlayerTeam();
  if (!team) return {};
  const int64_t player = PlayerId();
  const std::vector<PlayerRecord> records = teamRecords.Of(EventId());
  std::vector<BubblegumEventTeamMemberRank> ranks;
  for (const teams::TeamMember& member : team->Members) {
    const auto record = std::ranges::find(records, member.Id.Value, &PlayerRecord::coreUserId);
    if (record == records.end()) continue;
    ranks.push_back({member, member.Id.Value == player ? PlayerBubblegumCount() : record->score});
  }
  // The pair sorts by count first, and among equals true is greater than false, which puts the
  // player on top. With 50 for another member, 50 for the player and 30 for a third, the player
  // gets rank 1, the other member 2 and the third 3. Ranks are never shared.
  std::ranges::stable_sort(ranks, std::greater(), [player](const BubblegumEventTeamMemberRank& entry) {
    return std::pair(entry.BubblegumCount, entry.TeamMember.Id.Value == player);
  });
  int32_t place = 0;
  for (BubblegumEventTeamMemberRank& entry : ranks) entry.Rank = ++place;
  return ranks;
}

int32_t BubblegumEventService::GetCurrentPlayerRank() const {
  const int64_t player = PlayerId();
  for (const BubblegumEventTeamMemberRank& entry : GetTeamMemberRanks()) {
    if (entry.TeamMember.Id.Value == player) return entry.Rank;
  }
  return 0;
}

// The list ranks a player with a count of 0 too, so the rank is forced to 0 here. Otherwise a
// small team would pay a rank gift to somebody who brought nothing.
BubblegumEventService::Outcome BubblegumEventService::CurrentOutcome() const {
  return {EventId(), PlayerBubblegumCount(), TeamBubblegumCount(), PlayerHasProgress() ? GetCurrentPlayerRank() : 0};
}

// Equals keep the server's order.
BubblegumEventService::Outcome BubblegumEventService::UploadedOutcome(int64_t eventId) const {
  Outcome outcome{.eventId = eventId, .teamCount = teamRecords.CountOf(eventId)};
  std::vector<PlayerRecord> records = teamRecords.Of(eventId);
  // Here the player gets no precedence over equals, unlike in GetTeamMemberRanks. Uploaded scores
  // of 30, 50 and 50, with the last one the player's, sort to 50, 50, 30 and give the player rank
  // 2.
  std::ranges::stable_sort(records, std::greater(), &PlayerRecord::score);
  const auto own = std::ranges::find(records, PlayerId(), &PlayerRecord::coreUserId);
  if (own != records.end() && own->score > 0) {
    outcome.playerCount = own->score;
    outcome.rank = static_cast<int32_t>(own - records.begin()) + 1;
  }
  // The last win may not have reached the server in time.
  if (eventId == EventId()) {
    // Only the counts are raised to the local ones. The rank stays as the uploaded scores gave it.
    outcome.playerCount = std::max(outcome.playerCount, PlayerBubblegumCount());
    outcome.teamCount = std::max(outcome.teamCount, TeamBubblegumCount());
  }
  return outcome;
}

// Answers with indices from 0 in rising order. If three chests are reached and the one at index 1
// is claimed, the result is 0 and 2.
std::vector<int32_t> BubblegumEventService::UnclaimedMilestones(int64_t eventId, int32_t teamCount) const {
  std::vector<int32_t> unclaimed;
  for (int32_t milestone = 0; milestone < MilestonesReachedBy(teamCount); ++milestone) {
    if (!Data().IsClaimed(eventId, milestone)) unclaimed.push_back(milestone);
  }
  return unclaimed;
}

// Asks as if the team had reached the last threshold, so a chest that is still out of reach counts
// as unclaimed too.
bool BubblegumEventService::AllRewardsClaimed() const {
  return UnclaimedMilestones(EventId(), LastThreshold()).empty();
}

// Decides whether an event's finish has something to pay, and is asked again by the finish flow
// right before it runs.
bool BubblegumEventService::FinishedEventRewardsAvailable(int64_t eventId) const {
  // An id below 1 means that no claim is pending. The look at the records comes before HasBegun,
  // which reads the server's time and so needs a fetch.
  if (eventId < 1 || teamRecords.Of(eventId).empty() || !HasBegun(eventId)) return false;
  // A running event pays its finish early only when the team has reached the last threshold by the
  // uploaded counts.
  if (IsCurrentOngoingEvent(eventId) && !TeamFinishedEvent(eventId)) return false;
  if (!teamRecords.HasAnyOf(PlayerId())) return false;
  const Outcome outcome = UploadedOutcome(eventId);
  const bool isAChestDue = !UnclaimedMilestones(eventId, outcome.teamCount).empty();
  if (!Data().IsFinishRewardsClaimed(eventId)) return outcome.rank > 0 || isAChestDue;
  // It is an end that came too early which leaves chests.
  return isAChestDue && outcome.playerCount > 0 && Data().FindEnded(eventId);
}

// Writes out the conditions behind FinishedEventRewardsAvailable one by one, so that a log shows
// which of them held a claim back.
void BubblegumEventService::LogWhatIsOwed(int64_t eventId) const {
  const Outcome outcome = UploadedOutcome(eventId);
  framework::Log::Info(
      fmt::format("[Bubblegum] FinishedEventRewardsAvailable({}): notCurrentEvent={}, finishedCurrentEvent={}, "
                  "eventStillAvailable={}, coreUserId={}, playerInTeamDuringEvent={}, teamScore={}, playerScore={}, "
                  "allReachableClaimed={}, finishRewardsAlreadyClaimed={}",
                  eventId, !IsCurrentOngoingEvent(eventId), eventId == WindowId() && TeamFinishedEvent(eventId),
                  !teamRecords.Of(eventId).empty(), PlayerId(), teamRecords.HasAnyOf(PlayerId()), outcome.teamCount,
                  outcome.playerCount, UnclaimedMilestones(eventId, outcome.teamCount).empty(),
                  Data().IsFinishRewardsClaimed(eventId)));
}

// Runs after each successful refresh at home, also while the event is still on. That does no harm,
// since the finish flow's own condition turns the claim down until something is due.
void BubblegumEventService::QueueFinishClaim() {
  if (!CanTakePart()) return;
  const int64_t pending = Data().pendingClaimEventId;
  // An older event that still owes something keeps its place.
  if (EventId() != 0 && pending != EventId() && !FinishedEventRewardsAvailable(pending)) {
    ModifyData([](UserData& data) { data.NotePendingClaim(); });
  }
  if (Data().pendingClaimEventId > 0) LogWhatIsOwed(Data().pendingClaimEventId);
  finishFlow.Check();
}

// Looking the milestone up among the unclaimed ones also turns away an index that is out of range
// or not yet reached. A claim that isn't due gives an empty task.
Task<> BubblegumEventService::ClaimReward(int32_t milestone) {
  const Outcome outcome = CurrentOutcome();
  const bool isDue = std::ranges::count(UnclaimedMilestones(EventId(), outcome.teamCount), milestone) > 0;
  return isDue && PlayerHasProgress() ? ClaimRewards(outcome, {milestone}, false) : Task<>();
}

Task<> BubblegumEventService::ClaimUnclaimedRewardsOnFinishedEvent() {
  // Without the team's records it would be settled for nothing.
  return teamRecords.Of(EventId()).empty() ? Task<>() : ClaimFinish(CurrentOutcome());
}

Task<> BubblegumEventService::ClaimPendingFinish(base::CancelToken token) {
  // Taken first: a fetch that fails during the celebration forgets the records.
  const Outcome outcome = UploadedOutcome(Data().pendingClaimEventId);
  // A finish that came only because the time ran out goes straight to the rewards.
  if (TeamFinishedEvent(outcome.eventId)) {
    co_await kit::CelebrationPopup::Open(feature)->HideCompletion().WithCancellation(token);
  }
  co_await ClaimFinish(outcome).WithCancellation(token);
  // Once its window has closed, an event stays until its reached chests are claimed. The claim may
  // just have settled them, so the event can end now and make room for the next.
  EndOrStartEvent();
}

// Takes the outcome by value because the rank may be struck from it below.
Task<> BubblegumEventService::ClaimFinish(Outcome outcome) {
  std::vector<int32_t> milestones;
  // Without any gum of their own, a player gets none of the team's chests.
  if (outcome.playerCount > 0) milestones = UnclaimedMilestones(outcome.eventId, outcome.teamCount);
  if (Data().IsFinishRewardsClaimed(outcome.eventId)) {
    if (milestones.empty()) {
      framework::Log::Info(
          fmt::format("[Bubblegum] Finish rewards for event {} already claimed, skipping.", outcome.eventId));
      return {};
    }
    // A wrong date had ended it, and brought the gift.
    outcome.rank = 0;
  }
  // This is reached even with no chest and no rank, so that the finish still gets its mark and
  // stops being pending.
  return ClaimRewards(outcome, milestones, true);
}

// A plain function and not a coroutine, which matters: ClaimReward passes a temporary list and a
// local outcome by reference, and both are gone once the call has returned its task.
Task<> BubblegumEventService::ClaimRewards(const Outcome& outcome, const std::vector<int32_t>& milestones,
                                           bool isFinish) {
  RewardBundle bundle;
  for (const int32_t milestone : milestones) Append(bundle, MilestoneReward(milestone));
  if (isFinish) Append(bundle, RankReward(outcome.rank));

  const int64_t eventId = outcome.eventId;
  // Sets all the marks in a single change of the data. It holds references to locals, so it must
  // have run before this function returns.
  const auto mark = [&](UserData& data) {
    for (const int32_t milestone : milestones) data.MarkClaimed(eventId, milestone);
    if (!isFinish) return;
    data.AddFinishRewardsClaimed(eventId);
    // A finish claimed for one event leaves a pending claim for another one alone.
    if (data.pendingClaimEventId == eventId) data.ClearPendingClaim();
  };
  // Doubled braces print as single ones, so event 200 gives the context {200}.
  const auto context = economy::TransactionContext::CreateContext(feature, fmt::format("{{{}}}", eventId));
  const char* title = isFinish ? "Meta.TeamEvent.Finished.Title" : "Meta.TeamEvent.StageCompleted";
  const rewards::ShownReward shown =
      rewards::ClaimAndShow(feature, bundle, context, [&] { ModifyData(mark); }, {.customTitleKey = title});

  // Listeners hear of each chest singly, also when several are paid together at the finish.
  for (const int32_t milestone : milestones) {
    Services::EventBus().PublishToAll(BubblegumEventMilestoneCompletedEvent{milestone});
  }
  if (shown.popup) {
    BubblegumEventTracking::TrackRewardPopupShown(milestones, isFinish, outcome.playerCount, outcome.teamCount);
  }
  return shown.Closed();
}

}  // namespace bubblegum
