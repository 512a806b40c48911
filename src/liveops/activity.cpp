/*
 * Turns the server's text into an Activity and answers questions about it. Parse rejects null and
 * times outside the calendar, so the schedule's later conversions to dates start from checked
 * values; SelectGeneration fills the two content fields that ToString prints.
 */
#include "liveops/activity.h"

#include <fmt/core.h>

#include <algorithm>

#include "base/errors.h"
#include "base/json.h"
#include "contracts/services.h"

namespace liveops {
namespace {

bool IsADate(base::UnixTimestamp time) {
  return time.Seconds() >= 0 && time.Seconds() <= base::DateTime::Utc(9999, 1, 1).ToUnixSeconds();
}

}  // namespace

DESCRIBE(Schedule) {
  type.FIELD(from, {.bare = true}).FIELD(till, {.bare = true});
}

bool Schedule::IsStillToCome() const {
  // False at exactly from, as IsOver is at exactly till, so both ends belong to the event.
  return from.ToDateTime() > Services::TimeProvider().UtcNow();
}

bool Schedule::IsOver() const {
  return till.ToDateTime() < Services::TimeProvider().UtcNow();
}

DESCRIBE(BundleMetadata) {
  type.FIELD(generation).FIELD(version);
}

DESCRIBE(Activity) {
  // ContentGeneration and ContentVersion aren't described, so a parsed activity has 0 in both
  // until SelectGeneration succeeds.
  type.FIELD(date).FIELD(xx).FIELD(name).FIELD(type).FIELD(content).FIELD(status).FIELD(schedule);
  type.FIELD(payload).FIELD(payloadVersion).FIELD(bundles);
}

DESCRIBE(ActivityCatalog) {
  type.FIELD(activitiesTLE, {.key = "ActivitiesTLE"});
}

Activity Activity::Parse(std::string_view json) {
  const auto activity = base::FromJson<std::optional<Activity>>(json, base::mappedJson, "Activity");
  if (!activity) throw base::InvalidDataError("The activity is null.");
  if (!IsADate(activity->schedule.from) || !IsADate(activity->schedule.till)) {
    throw base::InvalidDataError("The schedule of " + activity->ID() + " lies outside the calendar.");
  }
  return *activity;
}

std::string Activity::ToString() const {
  return fmt::format("{0} (g{1}v{2})", ID(), ContentGeneration, ContentVersion);
}

bool Activity::SelectGeneration(int32_t generation) {
  const auto published = std::ranges::find(bundles, generation, &BundleMetadata::generation);
  // Earlier values stay when the generation isn't listed. With {1, 4} and {2, 7}, asking for 2
  // sets 2 and 7, which ToString shows as (g2v7).
  if (published == bundles.end()) return false;
  ContentGeneration = published->generation;
  ContentVersion = published->version;
  return true;
}

}  // namespace liveops
