/*
 * Reports what happens on the trail in two shapes. Progress events go through Track, which joins
 * the shared columns with the caller's own and sends the values in the same order. Popups that
 * come into view go through TrackShown with a JSON object begun by Details. Figures are worked out
 * afresh from the trail for each report, so a caller that wants a change included must make it
 * before reporting.
 */
#include "features/treat_trail/treat_trail_tracking.h"

#include <fmt/format.h>

#include <algorithm>

#include "base/json_text.h"
#include "contracts/levels/level_progression_service.h"
#include "telemetry/generic_tracking.h"
#include "telemetry/gui_tracking.h"

namespace treat_trail::tracking {
namespace {

using base::JsonObjectBuilder;
using telemetry::Generic;
using telemetry::GuiPlace;

// Must equal the number in front of 'event_id' in Track's column list, or the value lands under
// another column.
constexpr size_t columnOfTheId = 15;

struct Tally {
  int32_t tasks = 0;
  int32_t tasksCompleted = 0;
  int32_t daysCompleted = 0;
  int32_t consecutiveDaysCompleted = 0;
  int32_t daysClaimed = 0;
};

// Walks the whole trail once. If days 1, 2 and 4 of four are complete and day 3 is open,
// daysCompleted is 3 and consecutiveDaysCompleted is 2.
Tally Count() {
  Tally tally;
  int32_t run = 0;
  for (int32_t day = 0; day < Trail().DayCount(); ++day) {
    for (int32_t step = 0; step < std::ssize(Trail().GetStepsForDay(day)); ++step) {
      ++tally.tasks;
      if (Trail().StateOf({day, step}).isCompleted) ++tally.tasksCompleted;
    }
    const bool isCompleted = Trail().AreAllStepsOf(day, &TreatTrailStepData::isCompleted);
    // An open day sets the run back to 0. The maximum below keeps the longest run, which need not
    // be the latest.
    run = isCompleted ? run + 1 : 0;
    tally.consecutiveDaysCompleted = std::max(tally.consecutiveDaysCompleted, run);
    if (isCompleted) ++tally.daysCompleted;
    if (Trail().AreAllStepsOf(day, &TreatTrailStepData::isClaimed)) ++tally.daysClaimed;
  }
  return tally;
}

// Days are counted from 0 in the code and from 1 in the reports, so day 0 is sent as "Day 1".
std::string DayNumber(int32_t day) {
  return fmt::format("Day {}", day + 1);
}

// All events share their first columns and the last. The names of their own, from 6 on, each end in a comma.
void Track(std::string_view trigger, std::string_view names, std::initializer_list<telemetry::Argument> values) {
  // Doubled braces come out of fmt as single ones. The names sit directly before 15, which is why
  // they bring their own last comma and why an empty string still leaves a well-formed list.
  const std::string columnList =
      fmt::format("{{2:'levelOrdinal',3:'timeLeft',4:'numDays',5:'total_num_of_tasks',{}15:'event_id'}}", names);
  Generic event("treat_trail", trigger);
  event.With({columnList, Services::LevelProgression().LevelOrdinal(), Trail().RemainingTime()});
  // The order here is the contract: numDays, total_num_of_tasks, then the caller's values from
  // column 6 on.
  event.With({Trail().DayCount(), Count().tasks}).With(values);
  // Set by position, because the number of values before it differs from event to event.
  event.At(columnOfTheId, Trail().StartTimestampSeconds()).Track(Services::Tracking());
}

void TrackTask(std::string_view trigger, StepId id, const telemetry::Argument& tokens) {
  // The lookup is checked, so a step beyond the day's list throws instead of reading past the end.
  const TreatTrailStepType type = Trail().GetStepsForDay(id.day).at(static_cast<size_t>(id.step)).stepType;
  Track(trigger, "6:'current_day_number',7:'num_tasks_completed',8:'task_name',9:'task_tokens',10:'cumulative_tokens',",
        {DayNumber(id.day), Count().tasksCompleted, type, tokens, Trail().TokensCollected()});
}

JsonObjectBuilder Details() {
  JsonObjectBuilder details(base::Blanks::None);
  return details.Add("event_id", base::TextOf(Trail().StartTimestampSeconds())).Add("event_name", "TreatTrail");
}

void TrackShown(GuiPlace place, const JsonObjectBuilder& details) {
  telemetry::TrackGuiShown(Services::Tracking(), place, details.ToString());
}

}  // namespace

void EventStart() {
  Track("event_start", "", {});
}

void EventEnd() {
  const Tally tally = Count();
  Track("event_end",
        "6:'num_tasks_completed',7:'consecutive_days_completed',8:'total_days_completed',9:'cumulative_tokens',",
        {tally.tasksCompleted, tally.consecutiveDaysCompleted, tally.daysCompleted, Trail().TokensCollected()});
}

void TaskCompleted(StepId id) {
  // The text fills column 9, which keeps cumulative_tokens at column 10 for both task events.
  TrackTask("task_completed", id, "N/A");
}

void DayCompleted(int32_t day) {
  Track("day_completed", "6:'day_completed',7:'num_tasks_completed',8:'cumulative_tokens',",
        {DayNumber(day), Count().tasksCompleted, Trail().TokensCollected()});
}

void TokensClaimed(StepId id, int32_t tokens) {
  TrackTask("tokens_claimed", id, tokens);
}

void PopupShown() {
  const Tally tally = Count();
  JsonObjectBuilder details = Details();
  details.Add("days_completed", tally.daysClaimed).Add("tasks_achieved", tally.tasksCompleted);
  TrackShown(GuiPlace::TreatTrailPopup, details.Add("tokens", Trail().TokensCollected()));
}

void InfoPopupShown() {
  TrackShown(GuiPlace::TreatTrailInfoPopup, Details());
}

void TutorialShown(int32_t step) {
  TrackShown(GuiPlace::TreatTrailTutorial, Details().Add("tutorial_step", step));
}

void RewardPopupShown(int32_t milestone) {
  TrackShown(GuiPlace::RewardsPopup, Details().Add("chest", milestone).Add("screen", "RewardClaimed"));
}

void ButtonClicked(telemetry::GuiElement element) {
  telemetry::TrackGuiInteraction(Services::Tracking(), GuiPlace::TreatTrailPopup, element, {});
}

std::string WidgetDetails() {
  return Details().AddBare("badge", Trail().UnclaimedStepCount() > 0 ? "true" : "false").ToString();
}

}  // namespace treat_trail::tracking
