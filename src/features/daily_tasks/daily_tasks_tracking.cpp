/*
 * Sends the analytics of the daily tasks: generic events with numbered columns, and records of
 * what the interface shows and which buttons are tapped. Event fills the columns that the generic
 * events share, EventOfDeck and TrackStage add those of one deck, and the public functions set the
 * rest and send the result. The records of the interface carry a small JSON text instead, which
 * ends with the same event id. Nothing is stored here: phase, progress and counts are read from
 * the services at the call, so it matters whether a caller reports before or after it changes the
 * cycle.
 */
#include "features/daily_tasks/daily_tasks_tracking.h"

#include <array>
#include <cctype>

#include "base/json_text.h"
#include "contracts/levels/level_progression_service.h"
#include "features/daily_tasks/daily_tasks_service.h"
#include "telemetry/generic_tracking.h"
#include "telemetry/gui_tracking.h"

namespace daily_tasks::tracking {
namespace {

using base::JsonObjectBuilder;
using telemetry::Generic;
using telemetry::GuiElement;
using telemetry::GuiPlace;

// The numbers here have to agree with the values of Column, or a value lands under the wrong name.
// The level is the one column that is not set through At: Event hands it to With, right behind
// this list.
constexpr char columnList[] =
    "{2:'level_ordinal',3:'task_slot',4:'event_phase',5:'task_stage_index',6:'task_type',7:'task_stage_requirement',"
    "8:'task_stage_progress',9:'task_stage_increment',10:'task_tokens_rewarded',11:'tasks_completed_count',"
    "12:'rewards_unlocked_count',13:'event_completed',14:'total_event_progress',15:'event_id'}";

// Counts on from 2, so Slot is 3 and Id is 15. An entry put in the middle shifts all that follow
// it, and columnList must shift with them.
enum Column : size_t {
  Level = 2,
  Slot,
  EventPhase,
  Stage,
  Type,
  Requirement,
  Progress,
  Increment,
  TokensRewarded,
  TasksCompleted,
  RewardsUnlocked,
  EventCompleted,
  TotalProgress,
  Id
};

const DailyTaskCycleData& Cycle() {
  return Services::DailyTasks().ActiveCycle().value();
}

const char* Phase() {
  return Services::DailyTasks().IsGoldTierUnlocked() ? "gold" : "basic";
}

// The start of the cycle in Unix seconds serves as its id, so events of one cycle can be grouped
// as long as its start time stays the same.
std::string EventId() {
  return base::TextOf(Cycle().startTime.ToUnixSeconds());
}

// Decks are indexed from 0 and slots are reported from 1, so deck 0 is slot 1.
int64_t SlotOf(size_t deckIndex) {
  return static_cast<int64_t>(deckIndex) + 1;
}

// PlayLevels is play_levels.
std::string ToTrackingName(TaskVariant variant) {
  std::string name;
  for (const char letter : base::TextOf(variant)) {
    // The test for an empty name keeps the first capital from getting an underscore. In PlayLevels
    // nothing stands before the P, but at the L the name is already "play", which gives "play_l".
    if (std::isupper(letter) && !name.empty()) name += '_';
    name += static_cast<char>(std::tolower(letter));
  }
  return name;
}

// Callers set some of these columns a second time, as Claimed does with the 0 tokens, and count on
// the later value to replace this one.
Generic Event(std::string_view trigger) {
  Generic event("daily_tasks", trigger);
  event.With({columnList, Services::LevelProgression().LevelOrdinal()}).At(EventPhase, Phase()).At(TokensRewarded, 0);
  return event.At(TotalProgress, Cycle().tokensCollected).At(Id, EventId());
}

// The stage comes from the caller: TrackStage works it out from the deck as it is now, while
// Claimed passes on the one it was given.
Generic EventOfDeck(std::string_view trigger, size_t deckIndex, int32_t stageIndex) {
  const std::string type = ToTrackingName(Cycle().decks.at(deckIndex).variant);
  return Event(trigger).At(Slot, SlotOf(deckIndex)).At(Stage, stageIndex).At(Type, type);
}

void TrackStage(std::string_view trigger, size_t deckIndex, int64_t increment) {
  const TaskDeckData& deck = Cycle().decks.at(deckIndex);
  Generic event = EventOfDeck(trigger, deckIndex, StageIndexOf(deckIndex));
  event.At(Requirement, Cycle().TargetOf(deck)).At(Progress, deck.cumulativeProgress).At(Increment, increment);
  event.Track(Services::Tracking());
}

// Takes the builder by value, so the id is added to a copy and the caller's own builder stays as
// it was.
std::string WithEventId(JsonObjectBuilder details) {
  return details.Add("event_id", EventId()).ToString();
}

void TrackTap(GuiElement element, const std::string& details) {
  telemetry::TrackGuiInteraction(Services::Tracking(), GuiPlace::DailyTasksPopup, element, details);
}

void TrackTapOnDeck(const std::array<GuiElement, 3>& elements, size_t deckIndex) {
  JsonObjectBuilder details;
  details.Add("task_slot", SlotOf(deckIndex)).Add("phase", Phase());
  // Here the type goes out under its enum name, such as PlayLevels, and not as play_levels like in
  // the generic events.
  details.Add("task_type", base::TextOf(Cycle().decks.at(deckIndex).variant));
  // There are elements for three decks. A deck with index 3 would be reported as the first
  // element, but its task_slot would still say 4.
  TrackTap(elements[deckIndex < elements.size() ? deckIndex : 0], WithEventId(details));
}

}  // namespace

int32_t StageIndexOf(size_t deckIndex) {
  // Both tiers count their levels from 0, so the gold tier adds the levels of the basic one. With
  // three levels per tier, currentLevel 1 is stage 2 in basic and 3 + 1 + 1 = 5 in gold.
  const int32_t before = Services::DailyTasks().IsGoldTierUnlocked() ? Settings::DailyTasks().levelsPerTier : 0;
  return before + Cycle().decks.at(deckIndex).currentLevel + 1;
}

std::string PhaseDetails() {
  return WithEventId(JsonObjectBuilder().Add("phase", Phase()));
}

void EventStart() {
  Generic event = Event("event_start");
  // Sets the total to 0 in place of the collected tokens that Event has put there.
  event.At(Increment, 0).At(TasksCompleted, 0).At(RewardsUnlocked, 0).At(EventCompleted, "false").At(TotalProgress, 0);
  event.Track(Services::Tracking());
}

void StageProgressed(size_t deckIndex, int64_t increment) {
  TrackStage("task_stage_progressed", deckIndex, increment);
}

// Sends a generic event and then the record of the feedback on the screen. The stage is taken from
// the deck's currentLevel, so after the deck has moved on to its next level the event would name
// that one.
void StageCompleted(size_t deckIndex) {
  TrackStage("task_stage_completed", deckIndex, 1);
  telemetry::TrackGuiShown(Services::Tracking(), GuiPlace::DailyTasksTaskCompletedFeedback,
                           WithEventId(JsonObjectBuilder().Add("task_slot", SlotOf(deckIndex)).Add("phase", Phase())));
}

void Claimed(size_t deckIndex, int32_t tokens, int32_t stageIndex) {
  Generic event = EventOfDeck("task_claimed", deckIndex, stageIndex);
  event.At(TokensRewarded, tokens).At(TasksCompleted, Cycle().CompletedDecks()).Track(Services::Tracking());
}

void RewardUnlocked(int32_t tokensRequired) {
  // Counts the milestones claimed so far, so the new one is included only if the cycle already
  // lists it.
  Event("reward_unlocked").At(RewardsUnlocked, std::ssize(Cycle().claimedRewardMilestones)).Track(Services::Tracking());
  JsonObjectBuilder details;
  details.Add("tokens_awarded", tokensRequired).Add("total_event_progress", Cycle().tokensCollected);
  telemetry::TrackGuiShown(Services::Tracking(), GuiPlace::DailyTasksRewardToast, WithEventId(details));
}

// The phase is that of the call: once the gold tier is unlocked, this reports "gold".
void PhaseCompleted() {
  Event("phase_completed").At(Increment, 0).Track(Services::Tracking());
}

void EventEnd() {
  // Completed decks alone are not enough, since in the basic tier they complete just the first of
  // the two phases.
  const bool isCompleted = Services::DailyTasks().IsGoldTierUnlocked() && Cycle().AreAllDecksCompleted();
  Generic event = Event("event_end");
  // Blanks the phase that Event has filled in.
  event.At(EventPhase, "").At(TasksCompleted, Cycle().CompletedDecks());
  event.At(RewardsUnlocked, std::ssize(Cycle().claimedRewardMilestones));
  event.At(EventCompleted, isCompleted ? "true" : "false").Track(Services::Tracking());
}

void PopupShown(GuiPlace source) {
  JsonObjectBuilder details;
  details.Add("level", Services::LevelProgression().LevelOrdinal()).Add("phase", Phase());
  telemetry::TrackGuiShown(Services::Tracking(), GuiPlace::DailyTasksPopup, source, WithEventId(details));
}

void PhaseCompletedShown() {
  telemetry::TrackGuiShown(Services::Tracking(), GuiPlace::DailyTasksPhaseCompletedPopup, PhaseDetails());
}

void ButtonTapped(GuiElement element) {
  TrackTap(element, PhaseDetails());
}

void ClaimButtonTapped(size_t deckIndex) {
  TrackTapOnDeck(
      {GuiElement::DailyTasksClaimButton_1, GuiElement::DailyTasksClaimButton_2, GuiElement::DailyTasksClaimButton_3},
      deckIndex);
}

void CardTapped(size_t deckIndex) {
  TrackTapOnDeck({GuiElement::DailyTasksTaskCard_1, GuiElement::DailyTasksTaskCard_2, GuiElement::DailyTasksTaskCard_3},
                 deckIndex);
}

void RewardBarInfoTapped() {
  JsonObjectBuilder details;
  details.Add("phase", Phase()).Add("total_event_progress", Cycle().tokensCollected);
  TrackTap(GuiElement::DailyTasksRewardBarInfo, WithEventId(details));
}

}  // namespace daily_tasks::tracking
