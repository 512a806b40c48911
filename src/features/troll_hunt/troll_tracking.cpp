/*
 * Turns what happens in a hunt into telemetry. Rows about hunts and rounds pass through Track,
 * while popups and the lesson send details as JSON. Two rows listen to the start and end of a
 * level by themselves, and the rest is called by the service, the popups and the lesson. The
 * values are read from the service at the moment of the call, so callers must mind whether they
 * track before or after changing the data.
 */
#include "features/troll_hunt/troll_tracking.h"

#include "base/json_text.h"
#include "contracts/levels/level_progression_service.h"
#include "contracts/session/end_game_data.h"
#include "contracts/session/level_events.h"
#include "features/troll_hunt/troll_service.h"
#include "telemetry/feature_facts.h"
#include "telemetry/generic_tracking.h"
#include "telemetry/gui_tracking.h"
#include "telemetry/tracking_rows.h"

namespace troll_hunt::tracking {
namespace {

using base::JsonObjectBuilder;
using telemetry::GuiElement;
using telemetry::GuiPlace;

const CatchTheTrollService& Troll() {
  return Services::CatchTheTroll();
}

int32_t LevelOrdinal() {
  return Services::CurrentLevelProgression().LevelOrdinal();
}

void Track(std::string_view trigger, std::initializer_list<telemetry::Argument> arguments) {
  telemetry::Generic event("catch_the_troll", trigger);
  // Positions 14 and 15 are filled here for each row, so callers name them in their column text
  // but pass no values for them.
  event.With(arguments).At(14, Troll().Hunt().currentId).At(15, Troll().CurrentEventId()).Track(Services::Tracking());
}

std::string RewardsPopupDetails(std::string_view stage) {
  JsonObjectBuilder details;
  details.Add("event_id", Troll().CurrentEventId()).Add("feature", "CatchTheTroll");
  return details.Add("screen", "MetaScreen").Add("stage", stage).ToString();
}

std::string TutorialStepDetails(int32_t step) {
  JsonObjectBuilder details;
  details.Add("event_id", Troll().CurrentEventId()).Add("event_name", "CatchTheTroll").Add("step_id", step);
  return details.Add("level_ordinal", base::TextOf(LevelOrdinal())).Add("screen", "MetaScreen").ToString();
}

void AppendPlayPopupDetails(JsonObjectBuilder& details) {
  // Without a running hunt the details are left untouched.
  if (!Troll().IsHunting()) return;
  details.Add("extra_event", "CatchTheTrollOn").Add("event_id", Troll().CurrentEventId());
  details.Add("time_left", base::TextOf(telemetry::WholeSeconds(Troll().CurrentHuntRemainingTime())));
}

const telemetry::FeatureFactAnswers answers([](telemetry::FeatureFacts& facts) {
  // Registers the function with the telemetry's facts, so that it can be asked for without naming
  // this feature.
  facts.appendCatchTheTrollDetails = &AppendPlayPopupDetails;
});

const telemetry::TrackingRow firstLevel([](const session::GameStartEvent&) {
  const CatchTheTrollHuntUserData hunt = Troll().Hunt();
  // The two numbers are equal only between the win that uncovered the chest and the next one: a
  // hunt of 4 goes from 5 to 4, and then to 3. Starting the level again after a loss is therefore
  // tracked again.
  if (Troll().CanShowHuntActivationAsSeen() && hunt.targetDistanceLeft == hunt.targetDistance) HuntEvent("hunt_start");
});

const telemetry::TrackingRow rounds([](const session::GameEndEvent& end) {
  // A hunt that is won or lost but not yet shown still counts here, so the round that decides it
  // can be reported.
  if (Troll().CurrentHuntState() == HuntState::Cooldown) return;
  const bool isWon = end.Data->ToGameEndReason() == session::GameEndReason::Victory;
  // The text names the columns from 2 on, and the values after it must keep that order.
  Track("gameround", {"{2:level_ordinal,3:gameroundid,4:won/lost,5:time_left,6:hunt_number,14:hunt_id,15:eventid}",
                      LevelOrdinal(), end.Data->GameRoundId, isWon ? "won" : "lost", Troll().CurrentHuntRemainingTime(),
                      Troll().CurrentEventTotalHunts()});
});

}  // namespace

// A new hunt must be stored before this is called, or the row would carry the id, distance and
// number of the previous one.
void HuntEvent(std::string_view trigger) {
  Track(trigger,
        {"{2:level_ordinal,3:levels_needed_to_win,4:time_left,5:hunt_number,14:hunt_id,15:eventid}", LevelOrdinal(),
         Troll().Hunt().targetDistance, Troll().CurrentHuntRemainingTime(), Troll().CurrentEventTotalHunts()});
}

void RewardsPopupShown(std::string_view stage) {
  telemetry::TrackGuiShown(Services::Tracking(), GuiPlace::RewardsPopup, RewardsPopupDetails(stage));
}

// Shares its place and button with the lesson's confirmation. The two differ in their details:
// this one has a stage, the other a step.
void RewardsPopupInteraction(std::string_view stage) {
  telemetry::TrackGuiInteraction(Services::Tracking(), GuiPlace::CatchTheTrollTutorial, GuiElement::ConfirmButton,
                                 RewardsPopupDetails(stage));
}

// Used both for the chest granted in the popup and for the one owed at the event's end, so both
// payments carry the same stage. The event id is fixed when the context is made.
rules::ItemTransactionContext ChestContext() {
  return economy::TransactionContext::CreateContext(economy::GameFeature::CatchTheTroll,
                                                    RewardsPopupDetails("chest_won"));
}

void TutorialStepShown(int32_t step) {
  telemetry::TrackGuiShown(Services::Tracking(), GuiPlace::CatchTheTrollTutorial, TutorialStepDetails(step));
}

void TutorialConfirmButtonInteraction(int32_t step) {
  telemetry::TrackGuiInteraction(Services::Tracking(), GuiPlace::CatchTheTrollTutorial, GuiElement::ConfirmButton,
                                 TutorialStepDetails(step));
}

void InfoPopupOpenButtonInteraction() {
  telemetry::TrackGuiInteraction(Services::Tracking(), GuiPlace::PlayPopup, GuiElement::InfoButton,
                                 telemetry::GetMetaDetailsBuilderWithCatchTheTrollDetails().ToString());
}

std::string InfoPopupDetails() {
  return JsonObjectBuilder().Add("InfoPopUp", "CatchTheTroll").ToString();
}

}  // namespace troll_hunt::tracking
