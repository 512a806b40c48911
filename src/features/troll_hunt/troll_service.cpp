/*
 * Runs the weekly event and the single hunt it may hold at a time. A win may start a hunt, later
 * wins count it down, and Tick fails it when the deadline passes. The outcome stays stored until a
 * popup has shown it or the event's end turns a won chest into a debt, and only then can another
 * hunt begin. What happens is written to the persisted data, and the state is read through
 * CurrentHuntState, which also takes the event into account.
 */
#include "features/troll_hunt/troll_service.h"

#include <fmt/core.h>

#include "base/random.h"
#include "contracts/levels/level_progression_service.h"
#include "contracts/tutorials/tutorial_service.h"
#include "economy/payments/payments.h"
#include "features/troll_hunt/troll_tracking.h"
#include "framework/events/event_bus.h"
#include "framework/logging.h"
#include "kit/waits.h"
#include "levels/progression/level_progression_settings.h"
#include "player_data/api/all_player_data_dto.h"
#include "player_data/sync/server_sections.h"

namespace troll_hunt {
namespace {

using base::DateTime;
using base::TimeSpan;
using framework::Log;
using player_data::CatchTheTrollUserDataDto;

// SameMembers copies what has the same name on both sides, including the nested hunt that is then
// filled in here. The remaining count travels as levelAtActivation and the times as whole Unix
// seconds, so this and FromDto must change together.
std::optional<CatchTheTrollUserDataDto> ToDto(const CatchTheTrollUserData& data) {
  auto section = player_data::SameMembers<CatchTheTrollUserDataDto>(data);
  if (const auto& hunt = data.currentHuntUserData) {
    section.currentHuntUserData->levelAtActivation = hunt->targetDistanceLeft;
    section.currentHuntUserData->activationDateTimeSeconds = hunt->activationDateTime.Value().ToUnixSeconds();
    section.currentHuntUserData->deactivationDateTimeSeconds = hunt->deactivationDateTime.Value().ToUnixSeconds();
  }
  return section;
}

// The section replaces the local data, which is not consulted.
CatchTheTrollUserData FromDto(const CatchTheTrollUserDataDto& section, CatchTheTrollUserData /*local*/) {
  auto data = player_data::SameMembers<CatchTheTrollUserData>(section);
  if (const auto& hunt = section.currentHuntUserData) {
    data.currentHuntUserData->targetDistanceLeft = hunt->levelAtActivation;
    data.currentHuntUserData->activationDateTime = DateTime::FromUnixSeconds(hunt->activationDateTimeSeconds);
    data.currentHuntUserData->deactivationDateTime = DateTime::FromUnixSeconds(hunt->deactivationDateTimeSeconds);
  }
  return data;
}

const player_data::ServerSectionOf section(&player_data::AllPlayerDataDto::catchTheTrollUserDataDto, &ToDto, &FromDto);

bool AreEnoughLevelsLeftFor(int32_t distance) {
  const levels::ILevelProgressionService& progression = Services::CurrentLevelProgression();
  return progression.ProgressionType() != levels::LevelProgressionType::Main ||
         progression.LevelOrdinal() + distance + 1 <= Settings::LevelProgression().LevelsCount();
}

}  // namespace

DESCRIBE(CatchTheTrollHuntUserData) {
  type.FIELD(currentId).FIELD(targetDistance).FIELD(targetDistanceLeft).FIELD(activationDateTime);
  type.FIELD(deactivationDateTime).FIELD(hasSeenActivation).FIELD(currentState);
}

DESCRIBE(CatchTheTrollUserData) {
  type.FIELD(currentEventId).FIELD(hasPublishedEndedEvent).FIELD(totalHunts).FIELD(currentHuntUserData);
}

CatchTheTrollService::CatchTheTrollService(framework::Persisted<CatchTheTrollUserData> data,
                                           const CatchTheTrollSettings& settings, const base::ITimeProvider& time)
    : WeeklyEvent(settings.schedule, time, kit::PastOccurrences(data)),
      ServiceWithPersistedData(data),
      settings(settings),
      time(time) {}

base::Routine CatchTheTrollService::Start() {
  co_yield kit::WaitForThePlayer();
  framework::IEventBus& bus = Services::EventBus();
  // Wins in the main levels and in those after the end of content count alike.
  mainWins = bus.Listen<levels::LevelProgressionUpdatedEvent>([this] { CountAWin(); });
  endOfContentWins = bus.Listen<levels::EndOfContentLevelProgressionUpdatedEvent>([this] { CountAWin(); });
}

void CatchTheTrollService::Tick() {
  if (!IsInitialized()) return;
  // Goes first, so that a hunt whose event ends in this tick is no longer seen as running and does
  // not fail as well.
  WeeklyEvent::Tick();
  if (IsHunting() && CurrentHuntRemainingTime() == TimeSpan::Zero()) {
    tracking::HuntEvent("hunt_lost");
    SetHuntState(HuntState::Failed);
  }
}

bool CatchTheTrollService::IsUnlocked() const {
  return settings.isFeatureEnabled && Services::LevelProgression().LevelOrdinal() >= settings.unlockLevel;
}

kit::WeeklyEvent::Participation CatchTheTrollService::Stored() const {
  // An id of 0 means that no event was ever joined. One whose end was published is remembered, but
  // no longer taken part in.
  return {CurrentEventId(), CurrentEventId() != 0 && !Data().hasPublishedEndedEvent};
}

void CatchTheTrollService::StartEvent(int64_t eventId) {
  Log::Info(fmt::format(
      "[CatchTheTrollService.OnEventActivation] isPlayerInActiveEvent: False, currentEventId: {}, eventId: {}",
      CurrentEventId(), eventId));
  // Replaces everything, so the last event's hunt and its number of hunts are gone from here on.
  UpdatePersistedData(CatchTheTrollUserData{.currentEventId = eventId});
  tracking::HuntEvent("event_starts");
}

void CatchTheTrollService::EndEvent(int64_t rememberedId) {
  Log::Info(fmt::format("[CatchTheTrollService.OnEventDeactivation] currentEventId: {}, eventId: {}", CurrentEventId(),
                        Schedule().Id()));
  // Tracked before the change below, because the row carries the current event id, which may
  // become another one.
  tracking::HuntEvent("event_end");
  ModifyData([rememberedId](CatchTheTrollUserData& data) {
    data.currentEventId = rememberedId;
    data.hasPublishedEndedEvent = true;
  });
  // Published after the data is written, so listeners already find the event ended.
  Services::EventBus().PublishToAll(CatchTheTrollEndedEvent{});
}

void CatchTheTrollService::OweThePrizes() {
  // Reads the stored state, since CurrentHuntState answers Cooldown as soon as the event is
  // inactive. The callback then moves the hunt to Cooldown, so that the same chest is not owed
  // again.
  if (Hunt().currentState != HuntState::Succeeded) return;
  economy::Owe({owedChest, Chest(), tracking::ChestContext()}, [this] { SetHuntState(HuntState::Cooldown); });
}

void CatchTheTrollService::ForgetEvent() {
  ForgetThisOne();
  UpdatePersistedData(CatchTheTrollUserData());
}

HuntState CatchTheTrollService::CurrentHuntState() const {
  const HuntState stored = Hunt().currentState;
  const bool isUnderWay = stored == HuntState::Active || stored == HuntState::Succeeded || stored == HuntState::Failed;
  // The stored state is left as it is. Outside the event it is merely hidden, which also stops
  // wins from counting.
  return isUnderWay && IsEventActive() ? stored : HuntState::Cooldown;
}

TimeSpan CatchTheTrollService::CurrentHuntRemainingTime() const {
  return IsEventActive() && Data().currentHuntUserData ? WaitBeyondTheDeadline({}).Left() : TimeSpan::Zero();
}

TimeSpan CatchTheTrollService::TimeFor(int32_t distance) const {
  return TimeSpan::FromSeconds(settings.timerMultiplierInSeconds) * distance;
}

// Needs a stored hunt, because save writes into it; both callers check this first. The method is
// const, yet save changes the persisted data.
framework::Wait CatchTheTrollService::WaitBeyondTheDeadline(TimeSpan span) const {
  const auto save = [&](DateTime end) {
    // Takes the span off again, so the deadline does not drift. With a span of 5 minutes and a
    // deadline of 12:08, the wait ends at 12:13, and saving that end stores 12:08.
    ModifyData([&](CatchTheTrollUserData& data) { data.currentHuntUserData->deactivationDateTime = end - span; });
  };
  const DateTime end = Hunt().deactivationDateTime.Value() + span;
  return framework::Wait::Until(end, CurrentHuntTotalTime() + span, time.UtcNow(), save);
}

economy::RewardBundle CatchTheTrollService::Chest() const {
  // Goes by the full distance, not by what is left, so the chest stays the same during the hunt.
  const CatchTheTrollTierSettings* tier = settings.TierFor(Hunt().targetDistance);
  if (!tier) return {};
  return economy::RewardBundle::CreateBundle(economy::ChestType::CatchTheTrollChest, tier->rewards);
}

bool CatchTheTrollService::CanTriggerRewardsPopupController() const {
  return CurrentHuntState() != HuntState::Cooldown && !CanShowHuntActivationAsSeen();
}

bool CatchTheTrollService::TryNewHuntActivation() {
  if (!IsEventActive() || CurrentHuntState() != HuntState::Cooldown) return false;
  // The draw is from 0 to 99, so a chance of 0 never passes and one of 100 always does.
  const bool isLucky = base::SharedRandom().Next(100) < settings.randomSpawnChancePercentage;
  const bool hasPlayedAWhile = time.TimeSinceStartup() >= TimeSpan::FromMinutes(settings.sessionInitialTimeInMinutes);
  if (!isLucky || !hasPlayedAWhile || !HasCooledDown()) return false;

  const std::optional<int32_t> distance = DrawDistance();
  if (!distance || !AreEnoughLevelsLeftFor(*distance)) return false;
  const DateTime now = time.UtcNow();
  const DateTime deadline = now + TimeFor(*distance);
  // The whole hunt has to fit into the event, or the player could lose it before the deadline.
  if (deadline >= Schedule().NextDeactivation()) return false;

  ModifyData([&](CatchTheTrollUserData& data) {
    ++data.totalHunts;
    // The values follow the order of the struct's members. For a distance of 4, the hunt starts
    // with 5 left and the win now being handled makes that 4; at 130 seconds a level the deadline
    // is 520 seconds away.
    data.currentHuntUserData = {now.ToUnixSeconds(), *distance, *distance + 1, now, deadline, false, HuntState::Active};
  });
  // The lesson marks itself as completed when it starts, so without this it would play at the
  // first hunt only.
  Services::Tutorials().UnmarkTutorialAsFinished(tutorialId);
  tracking::HuntEvent("chest_uncovered");
  return true;
}

bool CatchTheTrollService::HasCooledDown() const {
  const auto rest = TimeSpan::FromMinutes(settings.cooldownTimeInMinutes);
  // Counts from the deadline even if the hunt was won early. A hunt of 4 lasts up to 8m40s, so
  // with a rest of 5 minutes the next can begin 13m40s after its start. The first hunt counts from
  // the start of the event.
  return Data().currentHuntUserData ? WaitBeyondTheDeadline(rest).IsOver() : Schedule().Elapsed() >= rest;
}

std::optional<int32_t> CatchTheTrollService::DrawDistance() const {
  const auto& tiers = settings.tierSettingsList;
  if (!tiers.empty() && tiers.front().minDistance <= tiers.back().maxDistance) {
    // The upper bound is exclusive, hence the 1: tiers from 4 to 11 draw from 4 to 11. The ends of
    // the list give the range only because the tiers are sorted. A draw that falls into a gap is
    // not repeated, but logged, and no hunt begins.
    const int32_t distance = base::SharedRandom().Next(tiers.front().minDistance, tiers.back().maxDistance + 1);
    if (distance > 0 && settings.TierFor(distance)) return distance;
  }
  Log::Error("The troll's tiers are missing, or have a gap.");
  return {};
}

void CatchTheTrollService::CountAWin() {
  if (!IsHunting()) return;
  // Changed in place, so each path must save: directly while levels are left, or through
  // SetHuntState at 0. The check above keeps the count from going below that.
  --Data().currentHuntUserData->targetDistanceLeft;
  if (Hunt().targetDistanceLeft > 0) return SavePersistedData();
  tracking::HuntEvent("hunt_won");
  SetHuntState(HuntState::Succeeded);
}

void CatchTheTrollService::MarkHuntActivationAsSeen() {
  if (!IsHunting()) return;
  tracking::RewardsPopupShown("chest_found");
  ModifyData([](CatchTheTrollUserData& data) { data.currentHuntUserData->hasSeenActivation = true; });
}

void CatchTheTrollService::MarkHuntStateAsCooldown() {
  // Must look before the state changes. GrantTheChest also comes through here, and a success is
  // not reported as lost.
  if (CurrentHuntState() == HuntState::Failed) tracking::RewardsPopupShown("chest_lost");
  SetHuntState(HuntState::Cooldown);
}

economy::Granted CatchTheTrollService::GrantTheChest() {
  // After the grant the state is Cooldown, so a second call returns nothing.
  if (CurrentHuntState() != HuntState::Succeeded) return {};
  return economy::GrantToShow(Chest(), tracking::ChestContext(), [this] { MarkHuntStateAsCooldown(); });
}

void CatchTheTrollService::SetHuntState(HuntState state) {
  // Throws if there has been no hunt, so callers must know that one is stored.
  ModifyData([state](CatchTheTrollUserData& data) { data.currentHuntUserData.value().currentState = state; });
}

}  // namespace troll_hunt
