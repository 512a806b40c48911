/*
 * Carries the player through one team event at a time, from joining it to ending it and starting
 * the next. A refresh fetches the team and its records, adopts progress that the server knows,
 * queues a finish that is due, and then ends or starts an event in that order. All steps share the
 * saved data, where event id 0 means no event, and the team's records, whose server time drives
 * the calendar. A server call that fails drops those records, and without them no event starts or
 * ends. Most steps wait for other work, so conditions are checked again afterwards, above all that
 * the player is still at home.
 */
#include "features/bubblegum/bubblegum_service.h"

#include <fmt/format.h>

#include <algorithm>

#include "base/time.h"
#include "contracts/features/feature_events.h"
#include "contracts/levels/level_progression_service.h"
#include "contracts/session/level_events.h"
#include "engine/core/frames.h"
#include "engine_support/coroutines/waits.h"
#include "features/bubblegum/bubblegum_settings.h"
#include "features/bubblegum/bubblegum_tracking.h"
#include "features/teams/team_service.h"
#include "framework/logging.h"
#include "kit/milestone_track.h"
#include "kit/server_call.h"
#include "kit/waits.h"
#include "player_data/sync/player_data_sync_service.h"
#include "rewards/win/win_rewards.h"
#include "sdk/host/device_info_service.h"
#include "sdk/host/ystra_service.h"
#include "sdk/ystra.h"

namespace bubblegum {
namespace {

using base::Task;
using framework::Log;
using UserData = BubblegumEventUserData;

// So long the event's end waits for the gum of its last win.
constexpr double longestWaitForGumSeconds = 10;

// Only hands over to the service. Whether it may run is decided by the condition that the
// constructor gives to finishFlow.
class BubblegumEventFinishFlow final : public framework::ActionFlow {
  Task<> Execute(base::CancelToken token) override { return Services::BubblegumEvent().ClaimPendingFinish(token); }
};

int64_t CurrentTeamId() {
  const teams::TeamPtr team = Services::Teams().CurrentPlayerTeam();
  return team ? team->Id.Value : 0;
}

// An event's id is the start of its window in Unix seconds: a start at 1700000000000 ms gives
// 1700000000. That is why HasBegun can compare an id with the clock, and why a greater id is a
// later event. The -1 matches neither a real event nor the 0 for none.
int64_t IdOfLatestWindow(const framework::EventSchedule& schedule) {
  return schedule.HasActivations() ? schedule.PrevActivation().ToUnixMilliseconds() / 1000 : -1;
}

}  // namespace

BubblegumEventService::BubblegumEventService(framework::Persisted<UserData> data,
                                             const BubblegumEventSettings& settings, const base::ITimeProvider& time,
                                             sdk::IYstraService& ystra)
    : ServiceWithPersistedData(data),
      settings(settings),
      time(time),
      ystra(ystra),
      teamRecords(time),
      finishFlow(
          "BubblegumEventFinish",
          [this] {
            // While the last gum is awaited, the records at hand may lack it, and a claim would be
            // settled by counts that are too low.
            return !isAwaitingGum && FinishedEventRewardsAvailable(Data().pendingClaimEventId) && CanTakePart();
          },
          [] { return std::make_shared<BubblegumEventFinishFlow>(); }) {}

base::Routine BubblegumEventService::Start() {
  co_yield kit::WaitForThePlayer();
  co_yield engine_support::WaitForServices<teams::ITeamService, sdk::IYstraService>();
  // Needs the service that was waited for above. Until this line has run, a fetch of the records
  // gives up with a warning.
  api.emplace(ystra.Sdk().JsonRpc(), ystra.ServerUrl());
  // Goes straight to the records, without fetching the team first.
  subscriptions += Services::EventBus().Listen<teams::TeamMembershipChangedEvent>([this] { RefreshRecords(); });
  // Noted at the start of a level, so that a window which closes during play doesn't cost the
  // player the gum of that level.
  subscriptions += Services::EventBus().Listen<session::GameStartEvent>(
      [this] { eventOfTheLevel = IsEventOngoing() ? EventId() : 0; });
}

// Without a team there are no records to ask for, but both ways lead to EndOrStartEvent.
Task<> BubblegumEventService::Refresh() {
  if (!IsAnythingOpen()) co_return;
  const bool isInATeam = co_await FetchTeam();
  if (isInATeam) {
    co_await RefreshRecords();
  } else {
    co_await EndOrStartEvent();
  }
}

Task<bool> BubblegumEventService::FetchTeam() {
  isTeamKnown = false;
  try {
    const teams::TeamPtr team = co_await Services::Teams().FetchCurrentPlayerTeam().WithCancellation(life.Token());
    // Set even when the answer is that there is no team. After an error it stays false, which
    // tells the two cases apart, though both return false.
    isTeamKnown = true;
    co_return team != nullptr;
  } catch (const base::CancelledError&) {
    throw;
  } catch (const base::Error&) {
    // The team service has logged it.
  }
  co_return false;
}

Task<> BubblegumEventService::RefreshRecords() {
  // Comes before the fetch, since the saved team id decides in CanTakePart whether the records may
  // be used.
  UpdateTeamMembership();
  bool isFetched = co_await FetchBubblegumEventPlayerData();
  // A late answer finds the player in a level, which nothing may disturb.
  co_await engine::Frames::Until(kit::IsAtHome, life.Token());
  // If the event is over but its last win isn't on the server yet, the records just fetched are
  // too old, and they are fetched once more after a wait.
  if (isFetched && IsLastGumUnderWay()) isFetched = co_await FetchWithTheLastGum();
  // The second fetch takes time as well, so the player may have entered a level by now. Adopting
  // comes before queueing because it can change which event is the current one.
  if (isFetched && kit::IsAtHome()) {
    AdoptServerProgress();
    QueueFinishClaim();
  }
  co_await EndOrStartEvent();
}

Task<bool> BubblegumEventService::FetchWithTheLastGum() {
  isAwaitingGum = true;
  // Measured from the start of the app, so that a change of the device's date can neither stretch
  // nor cut the wait.
  const base::TimeSpan latest = time.TimeSinceStartup() + base::TimeSpan::FromSeconds(longestWaitForGumSeconds);
  const auto mayGoOn = [this, latest] { return !IsLastGumUnderWay() || time.TimeSinceStartup() >= latest; };
  co_await engine::Frames::Until(mayGoOn, life.Token());
  const bool isFetched = co_await FetchBubblegumEventPlayerData();
  // Cleared only after the fetch, since until then the finish flow would still see the old
  // records.
  isAwaitingGum = false;
  co_return isFetched;
}

Task<> BubblegumEventService::EndOrStartEvent() {
  if (!kit::IsAtHome()) co_return;
  // Ending comes first because an event starts only when there is no current one. One call can
  // thus close the old event and open the next.
  TryEndEvent();
  co_await TryStartEvent();
  if (teamRecords.FetchedAt() && IsEventOngoing())
    ModifyData([this](UserData& data) { data.lastActive = teamRecords.ServerNow(); });
}

bool BubblegumEventService::IsLastGumUnderWay() const {
  // Over means that the window has closed or that the team has reached the last threshold by the
  // uploaded counts.
  const bool isOver = !IsEventActive() || TeamFinishedCurrentEvent();
  // With the window closed, WindowId still names the one that was last. An event from an earlier
  // window isn't waited for.
  if (!isOver || EventId() != WindowId()) return false;
  // The gum is under way while its win is yet to be booked, and then until the changed data has
  // been uploaded.
  return rewards::IsAWinRewardOwed() || Services::PlayerDataSync().IsDirty("BubblegumEventUserData");
}

framework::EventSchedule BubblegumEventService::Schedule() const {
  if (teamRecords.FetchedAt()) return {settings.schedule, teamRecords.ServerNow()};
  return {settings.schedule, time};
}

int64_t BubblegumEventService::WindowId() const {
  return IdOfLatestWindow(Schedule());
}

bool BubblegumEventService::IsCurrentOngoingEvent(int64_t eventId) const {
  // Judges by the time of the fetch and not by now. With records from 9:59 and a window that
  // closes at 10:00, the event still counts as ongoing at 10:01, because those records can't hold
  // its final counts.
  const framework::EventSchedule atTheFetch(settings.schedule, teamRecords.FetchedAt().value_or(time.UtcNow()));
  return atTheFetch.IsActiveNow() && eventId == IdOfLatestWindow(atTheFetch);
}

bool BubblegumEventService::IsEventAvailable() const {
  // A list of milestones with another length than chestCount switches the event off, and
  // ShouldEndEvent then ends one that is running.
  return settings.featureEnabled && std::ssize(settings.milestones) == chestCount &&
         Services::LevelProgression().LevelOrdinal() >= settings.availableFromLevel &&
         Services::Teams().FeatureEnabled();
}

base::TimeSpan BubblegumEventService::RemainingTime() const {
  return IsEventActive() ? Schedule().TimeToNextDeactivation() : base::TimeSpan::Zero();
}

int32_t BubblegumEventService::DaysSinceEventEnded() const {
  if (IsEventActive() || !teamRecords.FetchedAt()) return -1;
  // Counts whole days, so 36 hours after the end it gives 1.
  return static_cast<int32_t>((teamRecords.ServerNow() - Schedule().PrevDeactivation()).TotalDays());
}

// Falls back to the id in the saved data while the team service has none. The result can still be
// 0, and ShouldStartEvent refuses that.
int64_t BubblegumEventService::PlayerId() const {
  const int64_t id = Services::Teams().CurrentPlayer().Id.Value;
  return id != 0 ? id : Data().coreUserId;
}

bool BubblegumEventService::IsPlayerEligibleForEvent() const {
  const bool isInItsLevel = !kit::IsAtHome() && EventId() > 0 && eventOfTheLevel == EventId();
  return (IsEventOngoing() || isInItsLevel) && GuildIdAtStartOfEvent() > 0 && !HasSwitchedTeams();
}

// Leaving the team counts as a switch too, since the current id is then 0. Before a team has been
// noted there is nothing to switch from.
bool BubblegumEventService::HasSwitchedTeams() const {
  return GuildIdAtStartOfEvent() > 0 && GuildIdAtStartOfEvent() != CurrentTeamId();
}

bool BubblegumEventService::CanTakePart() const {
  return teamRecords.FetchedAt() && !teamRecords.AreEmpty() && CurrentTeamId() != 0 && !HasSwitchedTeams() &&
         Services::DeviceInfoService().GetHasInternetAccess();
}

void BubblegumEventService::AddBubblegum(int32_t count) {
  // The event may have ended while the gum was on its way home. It must not count for the next.
  if (EventId() == 0) return;
  // Added in 64 bits so that the sum can't overflow before it is capped. With a last threshold of
  // 500, 480 and 50 more make 500. The cap fits 32 bits, which makes the cast below exact.
  const int64_t sum = std::min<int64_t>(int64_t{PlayerBubblegumCount()} + count, LastThreshold());
  ModifyData([sum](UserData& data) { data.bubblegumCount = static_cast<int32_t>(sum); });
}

void BubblegumEventService::MarkEventButtonClicked() {
  // Without an event the mark would hide the next one's badge.
  if (EventId() > 0) ModifyData([](UserData& data) { data.eventButtonClickedInCurrentEvent = true; });
}

std::span<const int32_t> BubblegumEventService::Milestones() const {
  return settings.milestones;
}

int32_t BubblegumEventService::LastThreshold() const {
  // Without milestones the threshold is out of practical reach, so that a team with a count of 0
  // doesn't pass for finished.
  return settings.milestones.empty() ? INT32_MAX : settings.milestones.back();
}

int32_t BubblegumEventService::MilestonesReachedBy(int32_t teamCount) const {
  return kit::MilestoneTrack::OfGoals(settings.milestones).ReachedCount(teamCount);
}

int32_t BubblegumEventService::TeamBubblegumCount() const {
  return teamRecords.CountOf(EventId(), Data().coreUserId, PlayerBubblegumCount());
}

void BubblegumEventService::RememberTeamBubblegumCount() {
  ModifyData([count = TeamBubblegumCount()](UserData& data) { data.previousTeamBubblegumCount = count; });
}

// Fills in the team only where none is noted. Overwriting it would hide a switch of teams from
// HasSwitchedTeams.
void BubblegumEventService::UpdateTeamMembership() {
  if (!IsEventOngoing() || GuildIdAtStartOfEvent() != 0) return;
  ModifyData([](UserData& data) { data.guildId = CurrentTeamId(); });
}

void BubblegumEventService::CheatResetTeamLock() {
  ModifyData([](UserData& data) { data.guildId = CurrentTeamId(); });
}

Task<bool> BubblegumEventService::FetchBubblegumEventPlayerData() {
  // Gives up before asking, and so keeps the records from an earlier fetch. Only a failed call
  // forgets them.
  if (CurrentTeamId() == 0 || !api) {
    Log::Warning("[Bubblegum] Team has not been fetched, or failed to fetch, from TeamService");
    co_return false;
  }
  const auto send = [this](auto onResponse, auto onError) {
    api->GetBubbleGumDataByGuildId({CurrentTeamId()}, onResponse, onError);
  };
  try {
    const auto answer = co_await kit::ServerCall<BubbleGumEventsDto>(send, life.Token());
    // A time of 1970 would end the running event.
    if (answer.serverTime <= 0) throw base::Error("The answer has no time.");
    // An answer without a list counts as a team without records, and its time is still taken.
    teamRecords.Take(answer.teamMembersEvents.value_or(std::vector<PlayerRecord>()),
                     base::DateTime::FromUnixMilliseconds(answer.serverTime));
    teamRecords.Log(PlayerId());
    co_return true;
  } catch (const base::CancelledError&) {
    throw;
  } catch (const base::Error& error) {
    Log::Warning(fmt::format("[Bubblegum] GetBubbleGumDataByGuildId failed: {}", error.what()));
  }
  teamRecords.Forget();
  co_return false;
}

bool BubblegumEventService::ShouldStartEvent() const {
  // The check for a fetch stands first because HasEndedHere, further down, reads the server's
  // time.
  if (!teamRecords.FetchedAt() || !IsEventAvailable() || !IsEventActive() || EventId() != 0) return false;
  return !IsFinishedForGood(WindowId()) && !HasEndedHere(WindowId()) && !TeamFinishedCurrentEvent() && PlayerId() != 0;
}

// At another time it was a wrong date that has ended it, and it goes on.
bool BubblegumEventService::HasEndedHere(int64_t eventId) const {
  const BubblegumEndedEvent* ended = Data().FindEnded(eventId);
  if (!ended) return false;
  const base::DateTime end = ended->endedAt;
  // The noted end counts only if it lies between the start of the window and now. An end noted
  // while the device's date was a month ahead lies in the future, so the event may go on.
  return end >= Schedule().PrevActivation() && end <= teamRecords.ServerNow();
}

// While an event runs, only a whole team's finish is claimed, or one that a wrong date has brought about. That leaves
// the chests which weren't reached by then.
bool BubblegumEventService::IsFinishedForGood(int64_t eventId) const {
  if (!Data().IsFinishRewardsClaimed(eventId)) return false;
  // Asks up to the last threshold, so chests that the team can still reach count as left.
  const bool isAChestLeft = Data().FindEnded(eventId) && !UnclaimedMilestones(eventId, LastThreshold()).empty();
  return !isAChestLeft || !IsCurrentOngoingEvent(eventId) || TeamFinishedEvent(eventId);
}

// The record is written last: a kill before the server's answer must not leave an event that the server doesn't know.
Task<bool> BubblegumEventService::TryStartEvent() {
  // Two refreshes can overlap, as a change of teams sets off its own. The flag keeps the second
  // from registering the team again while the first waits for the answer.
  if (isStarting || !ShouldStartEvent()) co_return false;
  // Event and team are fixed before the wait, so that what is saved afterwards is what was
  // registered.
  const int64_t eventId = WindowId();
  const int64_t teamId = CurrentTeamId();
  isStarting = true;
  const bool isRegistered = co_await RegisterTeam(eventId);
  isStarting = false;
  // Another refresh may have adopted an event during the wait, and that one must not be
  // overwritten.
  if (!isRegistered || EventId() != 0) co_return false;
  ModifyData([&](UserData& data) {
    data.Restore({.coreUserId = PlayerId(),
                  .eventId = eventId,
                  .guildId = teamId,
                  .lastActive = teamRecords.ServerNow().ToUnixMilliseconds()});
  });
  BubblegumEventTracking::TrackEventStarted();
  // The records at hand are from before the registration, so they are fetched anew.
  co_return co_await FetchBubblegumEventPlayerData();
}

// Sends the ids of all the team's members and not just the player's own.
Task<bool> BubblegumEventService::RegisterTeam(int64_t eventId) {
  const teams::TeamPtr team = Services::Teams().CurrentPlayerTeam();
  if (!team) {
    Log::Warning("[Bubblegum] teamMembers null: True, teamId null: True, eventId zero: False");
    co_return false;
  }
  BubbleGumEventDto event{.eventId = eventId, .guildId = team->Id.Value};
  for (const teams::TeamMember& member : team->Members) event.teamIds->push_back(member.Id.Value);
  const auto send = [&](auto onResponse, auto onError) { api->SetBubbleGumEvent(event, onResponse, onError); };
  try {
    co_await kit::ServerCall<player_data::VoidResult>(send, life.Token());
    co_return true;
  } catch (const kit::ServerError& error) {
    Log::Warning(fmt::format("[Bubblegum] SetBubbleGumEven failed: {}", error.what()));
  }
  co_return false;
}

bool BubblegumEventService::ShouldEndEvent() const {
  // Any of these ends the event at once, even with its window open. The last one catches an id
  // from the future, which a wrong date can have produced.
  if (AllRewardsClaimed() || !IsEventAvailable() || TeamFinishedCurrentEvent() || !HasBegun(EventId())) return true;
  // In an open window only an event of another window ends. In a closed one the event stays as
  // long as a player with gum has a reached chest to claim.
  return IsEventActive() ? EventId() != WindowId() : ReachedMilestonesClaimed() || !PlayerHasProgress();
}

void BubblegumEventService::TryEndEvent() {
  // The gum of a win that flies home must find its event there.
  if (teamRecords.FetchedAt() && EventId() > 0 && !rewards::IsAWinRewardOwed() && ShouldEndEvent()) EndEvent();
}

// The tracking goes first, while the event's data is still in place.
void BubblegumEventService::EndEvent() {
  BubblegumEventTracking::TrackEventEnded();
  ModifyData([this](UserData& data) { data.EndEvent(teamRecords.ServerNow()); });
}

void BubblegumEventService::AdoptServerProgress() {
  // Taken out whatever follows, so a record from the server is considered once and never again at
  // a later refresh.
  const std::optional<PlayerRecord> candidate = std::exchange(BackendUserData, std::nullopt);
  if (PlayerHasProgress()) {
    Log::Info(fmt::format("[Bubblegum] Player has progressed in event {}, ignoring backend data.", EventId()));
  } else if (candidate && CanTakePart()) {
    AdoptCandidate(*candidate);
  }
  // If there is still no event, the team's own records may show that the player has already played
  // in the running one.
  if (CanTakePart() && EventId() == 0 && IsEventActive()) TryLoadCurrentEventProgress();
}

// A finished event that still pays takes over from a current one without gum, an ongoing one is
// carried on, and any other is ignored with the saved data left as it is.
void BubblegumEventService::AdoptCandidate(const PlayerRecord& candidate) {
  const int64_t id = candidate.eventId;
  // One without gum would pay nothing, and must not push the running event aside.
  if (candidate.score > 0 && FinishedEventRewardsAvailable(id)) {
    if (EventId() > 0) {
      Log::Info(fmt::format(
          "[Bubblegum] Ending current event (with no progress) {} to claim rewards from old event {}.", EventId(), id));
      // It begins again after the old one, so its end isn't noted.
      BubblegumEventTracking::TrackEventEnded();
      ModifyData([](UserData& data) { data.ClearEvent(); });
    }
    Log::Info(fmt::format("[Bubblegum] Using finished event {} from backend with claimable rewards.", id));
  } else if (IsCurrentOngoingEvent(id) && !IsFinishedForGood(id)) {
    Log::Info(fmt::format("[Bubblegum] Using ongoing event {} from backend.", id));
  } else {
    Log::Info(fmt::format("[Bubblegum] Backend event {} is not ongoing and has no claimable rewards, ignoring.", id));
    return;
  }
  ModifyData([&candidate](UserData& data) { data.Restore(candidate); });
}

void BubblegumEventService::TryLoadCurrentEventProgress() {
  const int64_t id = WindowId();
  if (IsFinishedForGood(id)) {
    Log::Info(fmt::format("[Bubblegum] Not restoring event {}, finish rewards already claimed.", id));
    return;
  }
  const std::optional<PlayerRecord> own = teamRecords.Of(id, PlayerId());
  // A record without gum has no progress to bring back, and the event is left to TryStartEvent.
  if (!own || own->score == 0) return;
  Log::Info(fmt::format("[Bubblegum] Loading current event {} progress (Score={}) from team data.", id, own->score));
  ModifyData([&own](UserData& data) { data.Restore(*own); });
}

// Works on a copy and saves it only if the list of ids has changed, so a sync that brings nothing
// new causes no write. Sorting adds the ids from the oldest event to the latest.
void BubblegumEventService::MergeFinishRewardsClaimed(std::vector<int64_t> eventIds) {
  UserData merged = Data();
  std::ranges::sort(eventIds);
  for (const int64_t id : eventIds) merged.AddFinishRewardsClaimed(id);
  if (merged.GetFinishRewardsClaimedEventIds() != Data().GetFinishRewardsClaimedEventIds()) UpdatePersistedData(merged);
}

}  // namespace bubblegum
