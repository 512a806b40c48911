/*
 * Reports the event's life and the player's presses to telemetry, reading the stage, spoons and
 * squares from the service at the moment of the call. Event reports are built by EventOf, extended
 * with values in the order of their field map and finished by Send, which adds the event id.
 * Popups and presses go out as GUI reports with optional JSON details.
 */
#include "features/digging/digging_event_tracking.h"

#include "base/json_text.h"
#include "contracts/levels/level_progression_service.h"
#include "features/digging/digging_event_service.h"
#include "telemetry/generic_tracking.h"
#include "telemetry/gui_tracking.h"

namespace digging::DiggingEventTracking {
namespace {

using telemetry::Generic;
using telemetry::GuiElement;
using telemetry::GuiPlace;

constexpr int32_t version = 2;

// The field map takes the first position and the level the second, so values added later start at
// 3. Their order must match the map, since nothing ties a value to its name but its position.
Generic EventOf(std::string_view trigger, std::string_view fieldMap) {
  return Generic("diggingEvent", trigger, version).With({fieldMap, Services::LevelProgression().LevelOrdinal()});
}

// The event id is set at position 15 explicitly, so it stays there however many values come before
// it.
void Send(Generic& event) {
  event.At(15, Digging().CurrentEventId()).Track(Services::Tracking());
}

// Stages count from 0 in the service but from 1 in the reports, so stage 0 is sent as 1.
void TrackProgress(std::string_view trigger) {
  Generic event =
      EventOf(trigger, "{2:'level', 3:'time_left', 4:'current_stage', 5:'num_spoons', 6:'blocks_left', 15:'event_id'}");
  Send(event.With(
      {Digging().RemainingTime(), Digging().CurrentStage() + 1, Digging().Spoons(), Digging().ChocolatesLeft()}));
}

// Each branch adds four values, so the report keeps its shape whatever the cause. Unavailability
// is tested first and hides inactivity when both apply.
void AddCauseOfEnd(Generic& event, const base::ITimeProvider& time) {
  constexpr std::string_view pattern = "MM/dd/yyyy HH:mm:ss";
  if (!Digging().EventAvailable()) {
    event.With({"Event not available", Settings::DiggingEventSettings().availableFromLevel,
                Digging().AllStagesCleared(), Digging().EventActive()});
  } else if (!Digging().PlayerActiveDuringCurrentEvent()) {
    event.With({"Player not active during current event", base::Format(time.UtcNow(), pattern),
                base::Format(Digging().GetLastActive(), pattern), "-"});
  } else {
    event.With({"-", "-", "-", "-"});
  }
}

base::JsonObjectBuilder Details() {
  return base::JsonObjectBuilder(base::Blanks::AfterColon);
}

void TrackPress(GuiPlace place, GuiElement element, const base::OptionalText& details = {}) {
  telemetry::TrackGuiInteraction(Services::Tracking(), place, element, details);
}

}  // namespace

std::string SkinOf(bool isHardMode) {
  return isHardMode ? "Extended" : "Regular";
}

void TrackEventStarted() {
  Generic event = EventOf("event_start", "{2:'levelOrdinal', 3:'timeLeft', 4:'numStages', 15:'event_id'}");
  Send(event.With({Digging().RemainingTime(), Digging().TotalStageCount()}));
}

void TrackEventVisited() {
  TrackProgress("event_view");
}

void TrackHiddenRozazRevealed() {
  TrackProgress("rozaz_found");
}

// Must be called while the record still holds the ending event, as EndEvent does, or the stage and
// squares would be those of a reset record. The three progress values go in before the cause, as
// the field map expects.
void TrackEventEnds(const base::ITimeProvider& time) {
  Generic event = EventOf(
      "event_end", "{2:'level', 3:'current_stage', 4:'num_spoons', 5:'blocks_left', 6-8: cause to end, 15:'event_id'}");
  event.With({Digging().CurrentStage() + 1, Digging().Spoons(), Digging().ChocolatesLeft()});
  AddCauseOfEnd(event, time);
  Send(event);
}

void TrackEventPopupShown() {
  auto details = Details().Add("current_stage", Digging().CurrentStage() + 1).Add("num_spoons", Digging().Spoons());
  details.Add("Skin", SkinOf(Digging().IsHardMode()));
  telemetry::TrackGuiShown(Services::Tracking(), GuiPlace::DiggingEventScreen, details.ToString());
}

void TrackEventInfoPopupShown() {
  telemetry::TrackGuiShown(Services::Tracking(), GuiPlace::DiggingEventInfo, std::nullopt);
}

// The skin follows the player's stage at the time of the call, so it is "Regular" until a hard
// mode stage has begun.
void TrackExtensionUnlockedPopupShown() {
  auto details = Details().Add("feature", "DiggingEvent").Add("screen", "event_extension_unlocked");
  details.Add("Skin", SkinOf(Digging().IsHardMode()));
  telemetry::TrackGuiShown(Services::Tracking(), GuiPlace::ExtendedDiggingEventScreen, details.ToString());
}

// The badge value tells whether the event's icon should be visible, not whether the button shows
// its news mark.
void TrackClickingEventButton() {
  auto details = Details().AddBare("badge", Digging().ShouldIconBeVisible() ? "true" : "false");
  details.Add("current_stage", Digging().CurrentStage() + 1);
  TrackPress(GuiPlace::MetaScreen, GuiElement::DiggingEvent, details.ToString());
}

void TrackClickingEventInfoButton() {
  TrackPress(GuiPlace::DiggingEventScreen, GuiElement::InfoButton);
}

void TrackClickingEventInfoPopupCloseButton() {
  TrackPress(GuiPlace::DiggingEventInfo, GuiElement::CloseButton);
}

void TrackClickingEventPopupCloseButton() {
  TrackPress(GuiPlace::DiggingEventScreen, GuiElement::CloseButton);
}

}  // namespace digging::DiggingEventTracking
