/*
 * Turns the state of the globe-trotting event into analytics records of two kinds: a generic event
 * with numbered values, and GUI events whose details, if any, are JSON text. The state is read
 * from the service during the call, so a caller has to report before it changes what the record
 * should show. Small helpers derive the stage, the stretches and the status, and the public
 * functions combine them with level and skin.
 */
#include "features/globe_trotting/globe_trotting_tracking.h"

#include <fmt/ranges.h>

#include "base/json_text.h"
#include "economy/player_level.h"
#include "features/globe_trotting/globe_trotting_service.h"
#include "telemetry/generic_tracking.h"
#include "telemetry/gui_tracking.h"

namespace globe_trotting::GlobeTrottingTracking {
namespace {

using telemetry::GuiPlace;

// Those who read the books know it with its unbalanced quotes.
constexpr char legend[] =
    "{2:'level_ordinal',3:'time_left',4:'current_stage',5:'current_num_of_passports', 6: 'passports_per_stage, "
    "7: 'event_status,15:'eventid'}";
constexpr char allStagesFinished[] = "finished_all_stages";

const GlobeTrottingService& Globe() {
  return Services::GlobeTrottingService();
}

base::JsonObjectBuilder Details() {
  return base::JsonObjectBuilder(base::Blanks::None);
}

// In hard mode the list covers all milestones, not just those of the second journey, so stage
// numbers carry on from the first.
std::vector<int32_t> Stages() {
  const auto& settings = Settings::GlobeTrottingSettings();
  return Globe().IsHardMode() ? settings.AllMilestones() : settings.milestones;
}

// Stages count from one: with one milestone reached the answer is "2". Once the track is complete
// there is no next stage, and the marker text takes the place of a number.
std::string CurrentStage() {
  const auto stages = kit::MilestoneTrack::OfSteps(Stages());
  const int32_t passports = Globe().Passports();
  return stages.IsComplete(passports) ? allStagesFinished : std::to_string(stages.ReachedCount(passports) + 1);
}

std::string PassportsPerStage() {
  std::vector<std::string> members;
  // The size is read before the push, so numbering starts at 1: stretches 5 and 10 give
  // {"stage_1":"5", "stage_2":"10"}.
  for (const int32_t stretch : Stages())
    members.push_back(fmt::format(R"("stage_{}":"{}")", members.size() + 1, stretch));
  return fmt::format("{{{}}}", fmt::join(members, ", "));
}

// Enter and Lost both count as "Ongoing". At the end, a single unclaimed milestone is enough for
// "Timeout".
std::string_view EventStatus(TriggerName trigger) {
  if (trigger == TriggerName::Start) return "Initial";
  if (trigger != TriggerName::End) return "Ongoing";
  return Globe().AreAllMilestonesClaimed() ? "Complete" : "Timeout";
}

}  // namespace

std::string Skin() {
  return Globe().IsHardMode() ? "Extended" : "Regular";
}

void TrackGenericEvent(TriggerName trigger) {
  // Indexed by the value of the trigger, so the order must stay that of TriggerName.
  constexpr std::string_view names[] = {"event_start", "event_enter", "stage_lost", "event_end"};
  telemetry::Generic("GlobeTrottingEvent", names[static_cast<size_t>(trigger)], 2)
      .With({legend, economy::MainLevelOrdinal(), Globe().Schedule().Remaining(), CurrentStage(), Globe().Passports(),
             PassportsPerStage(), EventStatus(trigger)})
      .At(15, Globe().EventId())
      .Track(Services::Tracking());
}

void TrackTutorialStep(Screen screen, int32_t stepId) {
  auto details = Details();
  details.Add("event_id", Globe().EventId()).Add("event_name", "globe_trotting").Add("step_id", stepId);
  details.Add("level_ordinal", economy::CurrentLevelOrdinal());
  details.Add("screen", screen == Screen::Meta ? "MetaScreen" : "GlobeTrottingEventScreen").Add("Skin", Skin());
  telemetry::TrackGuiShown(Services::Tracking(), GuiPlace::GlobeTrottingTutorial, details.ToString());
}

void TrackPopupGuiShown() {
  const std::string stage = CurrentStage();
  auto details = Details();
  details.Add("event_id", Globe().EventId()).Add("level_ordinal", economy::MainLevelOrdinal());
  // A stage number goes in without quotes. The marker for a finished track is a word, so it needs
  // its own quotes to keep the JSON valid.
  details.AddBare("stage", stage == allStagesFinished ? '"' + stage + '"' : stage);
  details.Add("passport_balance", Globe().PassportsTowards(Globe().ClaimedCount())).Add("Skin", Skin());
  telemetry::TrackGuiShown(Services::Tracking(), GuiPlace::GlobeTrotting, details.ToString());
}

void TrackExtensionUnlockedGuiShown() {
  auto details = Details();
  details.Add("feature", "GlobeTrotting").Add("screen", "event_extension_unlocked").Add("Skin", Skin());
  telemetry::TrackGuiShown(Services::Tracking(), GuiPlace::ExtendedGlobeTrotting, details.ToString());
}

void TrackWidgetGuiInteraction(bool isBadgeActive) {
  auto details = Details();
  details.Add("badge", isBadgeActive ? "TRUE" : "FALSE").Add("event_name", "globe_trotting");
  details.Add("level", economy::CurrentLevelOrdinal()).Add("screen", "MetaScreen").Add("Skin", Skin());
  telemetry::TrackGuiInteraction(Services::Tracking(), GuiPlace::MetaScreen, telemetry::GuiElement::GlobeTrotting,
                                 details.ToString());
}

void TrackPress(GuiPlace place, telemetry::GuiElement element) {
  telemetry::TrackGuiInteraction(Services::Tracking(), place, element, {});
}

}  // namespace globe_trotting::GlobeTrottingTracking
