#include "stand_ins/server/activities.h"

#include <fmt/core.h>

#include <algorithm>
#include <array>

#include "stand_ins/server/settings_rules.h"

namespace stand_ins {
namespace {

using base::JsonValue;
using Kind = JsonValue::Kind;

constexpr char fileName[] = "activities.json";
constexpr std::array<std::string_view, 9> activityMembers{
    "type", "content", "when", "fromLevel", "status", "payload", "payloadVersion", "generation", "version"};
// In the order of their numbers.
constexpr std::array<std::string_view, 4> statuses{"Active", "Hidden", "Paused", "Halted"};
constexpr int32_t paused = 2;
// Who has been away for longer misses the ending.
constexpr double daysListedAfterTheEnd = 60;

int64_t NumberOrOne(const JsonValue& member) {
  return member.IsNull() ? 1 : member.AsInteger();
}

int32_t StatusOf(const JsonValue& rule) {
  const std::string name = rule["status"].IsNull() ? "Active" : rule["status"].AsText();
  const auto found = std::ranges::find(statuses, name);
  if (found == statuses.end()) throw base::FormatError(fmt::format("'{}' is no status", name));
  return static_cast<int32_t>(found - statuses.begin());
}

JsonValue ScheduleOf(const Occurrence& occurrence) {
  JsonValue schedule = JsonValue::Object();
  schedule.Set("from", occurrence.start.ToUnixSeconds());
  schedule.Set("till", occurrence.end.ToUnixSeconds());
  return schedule;
}

JsonValue BundlesOf(const JsonValue& rule) {
  JsonValue bundle = JsonValue::Object();
  bundle.Set("generation", NumberOrOne(rule["generation"]));
  bundle.Set("version", NumberOrOne(rule["version"]));
  JsonValue bundles = JsonValue::Array();
  bundles.Append(bundle);
  return bundles;
}

ListedActivity ActivityOf(const JsonValue& rule, const Occurrence& occurrence, int32_t status) {
  const std::string& type = rule["type"].AsText();
  const std::string date = base::Format(occurrence.start, "yyyy-MM-dd");
  const std::string time = base::Format(occurrence.start, "HHmm");
  const std::string name = type + "-" + rule["content"].AsText();

  JsonValue json = JsonValue::Object();
  json.Set("date", date);
  json.Set("xx", time);
  json.Set("name", name);
  json.Set("type", type);
  json.Set("content", rule["content"]);
  json.Set("status", status);
  json.Set("schedule", ScheduleOf(occurrence));
  json.Set("bundles", BundlesOf(rule));
  if (const JsonValue& payload = rule["payload"]; !payload.IsNull()) {
    json.Set("payload", payload.GetKind() == Kind::Text ? payload.AsText() : payload.ToString());
    json.Set("payloadVersion", NumberOrOne(rule["payloadVersion"]));
  }
  return {date + "_" + time + "_" + name, type, occurrence, json};
}

// The game starts whatever is listed, so a coming occurrence never is. One that is over is paused: only a player who
// took part gets it, and with it its ending.
std::vector<ListedActivity> ActivitiesOf(const JsonValue& rule, const Request& request, int32_t level) {
  CheckMembers(rule, activityMembers);
  const Schedule schedule = Schedule::Parse(rule["when"].AsText());
  const int32_t status = StatusOf(rule);
  std::vector<ListedActivity> activities;
  if (level < NumberOrOne(rule["fromLevel"])) return activities;

  const base::DateTime now = request.Now();
  const base::DateTime earliestEnd = now.AddDays(-daysListedAfterTheEnd);
  for (Occurrence each = schedule.Latest(now); each.end >= earliestEnd; each = schedule.Before(each)) {
    activities.push_back(ActivityOf(rule, each, each.IsRunningAt(now) ? status : paused));
  }
  return activities;
}

JsonValue PluginConfigOf(const ListedActivity& activity) {
  JsonValue payload = JsonValue::Object();
  payload.Set("key", "payload");
  payload.Set("value", activity.json.ToString());
  JsonValue parameters = JsonValue::Array();
  parameters.Append(payload);

  JsonValue config = JsonValue::Object();
  config.Set("name", "content_tle_" + activity.id);
  config.Set("enabled", true);
  config.Set("parameters", parameters);
  return config;
}

}  // namespace

// A file that is no list fails the call, so that the game keeps the catalog that it has.
std::vector<ListedActivity> ListActivities(const Request& request) {
  const JsonValue rules = JsonValue::Parse(request.files.Read(fileName).value_or("[]"), fileName);
  if (rules.GetKind() != Kind::Array) throw base::FormatError(fmt::format("{} is no list of rules", fileName));

  const int32_t level = request.SavedLevel();
  std::vector<ListedActivity> listed;
  for (const JsonValue& rule : rules.Items()) {
    try {
      for (ListedActivity& activity : ActivitiesOf(rule, request, level)) listed.push_back(std::move(activity));
    } catch (const base::Error& error) {
      base::ReportError(
          std::make_exception_ptr(base::FormatError(fmt::format("The server's {}: {}", fileName, error.what()))));
    }
  }
  // Two rules may share a content, which serves one activity at a time: all endings come before what runs.
  std::ranges::stable_sort(listed, {}, [](const ListedActivity& activity) { return activity.occurrence.end; });
  return listed;
}

SERVER_METHOD("OstrelGamePluginApi.getContentPluginConfigs") {
  JsonValue configs = JsonValue::Array();
  for (const ListedActivity& activity : ListActivities(request)) configs.Append(PluginConfigOf(activity));
  return configs;
}

}  // namespace stand_ins
