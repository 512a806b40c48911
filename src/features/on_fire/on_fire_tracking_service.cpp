/*
 * Listens to the event's and the level's events on the bus, keeps a persisted win streak with the
 * figures of one event, and reports from them. A level's start stores the streak before it, and
 * its end works out the new streak, reports both and then stores the new one. The figures belong
 * to a single event id, and FiguresOf starts them afresh when another id comes up. Apart from
 * that, a summary of the present state is registered for the level info.
 */
#include "features/on_fire/on_fire_tracking_service.h"

#include <algorithm>

#include "base/json_value.h"
#include "base/type.h"
#include "contracts/session/end_game_data.h"
#include "contracts/session/level_events.h"
#include "features/stake/betup_service.h"
#include "telemetry/tracking_rows.h"

namespace on_fire {
namespace {

using base::JsonValue;

constexpr size_t positionInLevelInfo = 11;

// One entry a unit.
std::vector<rules::ItemType> BoostersOf(int32_t stage) {
  std::vector<rules::ItemType> types;
  for (const rules::InventoryItem& booster : Settings::OnFire().GetBoostersForStage(stage)) {
    // An amount of 2 of one type and 1 of another gives three entries. A negative amount counts as
    // 0, since the cast to size_t would make it a huge count.
    types.insert(types.end(), static_cast<size_t>(std::max<int64_t>(booster.Amount, 0)), booster.Type);
  }
  return types;
}

JsonValue CurrentTier() {
  JsonValue tier = JsonValue::Object();
  tier.Set("multiplier", int64_t{Services::Betup().Tier().multiplier});
  return tier;
}

std::string Summary() {
  // Everything here is read from the live services at the time of the call, and not from the
  // persisted figures below.
  const OnFireStanding standing = Services::OnFire().Standing();
  JsonValue boosters = JsonValue::Array();
  for (const rules::InventoryItem& booster : Services::OnFire().Boosters()) boosters.Append(booster.ToString());
  JsonValue summary = JsonValue::Object();
  summary.Set("event_ON", Services::OnFire().Unlocked());
  summary.Set("current_tier", CurrentTier());
  summary.Set("num_tier", int64_t{standing.stages});
  summary.Set("current_winstreak", int64_t{standing.stage});
  summary.Set("required_bet", int64_t{standing.requiredMultiplier});
  summary.Set("current_boosters", boosters);
  return summary.ToString();
}

// Takes the function and not a text, as the services that Summary reads are not there yet when
// statics are constructed.
const telemetry::LevelInfoValue levelInfo(positionInLevelInfo, &Summary);

}  // namespace

DESCRIBE(OnFireTrackingEventData) {
  type.FIELD(eventId).FIELD(currentWinStreak).FIELD(highestWinStreak).FIELD(maxStageBoosters).FIELD(trackedStart);
}

DESCRIBE(OnFireTrackingUserData) {
  type.FIELD(winStreak).FIELD(eventData);
}

void OnFireTrackingEventData::SetCurrentWinStreak(int32_t wins) {
  currentWinStreak = wins;
  // The highest only rises within an event: after 1, 2, 0, 1 the current streak is 1 and the
  // highest is still 2.
  highestWinStreak = std::max(highestWinStreak, wins);
}

OnFireTrackingService::OnFireTrackingService(framework::Persisted<OnFireTrackingUserData> data,
                                             const IOnFireService& onFire, framework::IEventBus& bus)
    : ServiceWithPersistedData(data), onFire(onFire) {
  subscriptions += bus.Listen<&OnFireTrackingService::OnStarted>(this);
  subscriptions += bus.Listen<&OnFireTrackingService::OnEnded>(this);
  subscriptions += bus.Listen<&OnFireTrackingService::OnLost>(this);
  subscriptions += bus.Listen<&OnFireTrackingService::OnGameStart>(this);
  subscriptions += bus.Listen<&OnFireTrackingService::OnGameEnd>(this);
}

// Returns a reference into the persisted data, so a later call with another id overwrites what the
// reference shows. It doesn't save; a caller that changes the figures has to.
OnFireTrackingEventData& OnFireTrackingService::FiguresOf(int64_t eventId) {
  if (Data().eventData.eventId != eventId) {
    // The fields that are not named go back to their defaults: both streaks to 0 and trackedStart
    // to false. The top stage's boosters are stored now, so that the end reports the same ones as
    // the start even if the settings change in between.
    Data().eventData = {.eventId = eventId, .maxStageBoosters = BoostersOf(Settings::OnFire().numberOfStages)};
  }
  return Data().eventData;
}

OnFireStanding OnFireTrackingService::StandingIn(int64_t eventId, int32_t stage) const {
  OnFireStanding standing = onFire.Standing();
  // The service knows only the time left of its own event, which says nothing about another one.
  // The required multiplier and the number of stages are still those of the service.
  if (standing.eventId != eventId) standing.remaining = {};
  standing.eventId = eventId;
  standing.stage = stage;
  return standing;
}

void OnFireTrackingService::OnStarted(const OnFireStartedEvent& event) {
  // Sets the flag and looks at its old value in one step. A second start with the same id, such as
  // one after a restart, finds true and leaves before anything is reset or reported.
  if (std::exchange(FiguresOf(event.EventId).trackedStart, true)) return;
  // Wins from before the start don't carry over into the event.
  Data().winStreak = 0;
  SavePersistedData();
  TrackOnFireStarted(Services::Tracking(), StandingIn(event.EventId, 0), Data().eventData.maxStageBoosters);
}

void OnFireTrackingService::OnEnded(const OnFireEndedEvent& event) {
  // If the stored figures belong to another event they are replaced here, the streak is 0, and no
  // lost streak is reported below.
  const OnFireTrackingEventData& figures = FiguresOf(event.EventId);
  const OnFireStanding standing = StandingIn(event.EventId, figures.currentWinStreak);
  // A streak that is still alive is lost with the event, and this is reported before the end
  // itself. At 0 there is nothing to lose.
  if (standing.stage > 0) {
    TrackOnFireLost(Services::Tracking(), standing, Services::Betup().Tier().multiplier, BoostersOf(standing.stage),
                    OnFireLostReason::EventEnd);
  }
  TrackOnFireEnded(Services::Tracking(), standing, figures.highestWinStreak, figures.maxStageBoosters);
  // The event's own figures stay, and trackedStart with them, so a late start event for the same
  // id is still ignored.
  Data().winStreak = 0;
  SavePersistedData();
}

void OnFireTrackingService::OnLost(const OnFireLostEvent& event) {
  // Goes by the stage and the multiplier that the event carries, and leaves the streak alone:
  // OnGameEnd and OnEnded set that back.
  TrackOnFireLost(Services::Tracking(), StandingIn(event.EventId, event.Stage), event.BetupMultiplier,
                  BoostersOf(event.Stage), event.Reason);
}

void OnFireTrackingService::OnGameStart(const session::GameStartEvent& event) {
  // Kept in memory for OnGameEnd, which judges the win by the stake at which the level began.
  betupMultiplier = event.Multiplier;
  // Stores the streak before the level. If the event is new since the last level, its fresh
  // figures take over the running streak here.
  FiguresOf(onFire.EventId()).SetCurrentWinStreak(Data().winStreak);
  SavePersistedData();
}

void OnFireTrackingService::OnGameEnd(const session::GameEndEvent& event) {
  const session::EndGameData& game = *event.Data;
  const bool counts = game.Reason == session::FinishedGameReasonType::Win &&
                      betupMultiplier >= Settings::OnFire().requiredBetupMultiplier;
  // With a required multiplier of 2 and a streak of 3, a win at 2 makes it 4. A win at 1 makes it
  // 0, just as a defeat does.
  Data().winStreak = counts ? Data().winStreak + 1 : 0;
  OnFireTrackingEventData& figures = FiguresOf(onFire.EventId());
  // The standing has the new streak while figures still hold the old one, which becomes
  // previousStage. A counted win after two others reports stage 3 and previous stage 2.
  TrackOnFireGameEnd(Services::Tracking(), StandingIn(onFire.EventId(), Data().winStreak),
                     {.levelOrdinal = game.LevelOrdinal,
                      .gameRoundId = game.GameRoundId,
                      .endReason = base::TextOf(game.ToGameEndReason()),
                      .isEventLive = onFire.Unlocked(),
                      .previousStage = figures.currentWinStreak,
                      .boosters = BoostersOf(onFire.Stage()),
                      .stakeMultiplier = betupMultiplier});
  // Has to come after the report, or the streaks before and after the level would be the same.
  figures.SetCurrentWinStreak(Data().winStreak);
  SavePersistedData();
}

}  // namespace on_fire
