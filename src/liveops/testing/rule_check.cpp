/*
 * Dry-runs a JSON list of activity rules against the settings and assets at hand and returns one
 * text per rule that fails. Each rule becomes an Activity, then passes a chain of checks:
 * supported type, shipped content, config class and finally payload. A failed check throws, which
 * ends that rule alone; the loop catches the error and goes on.
 */
#include "liveops/testing/rule_check.h"

#include "base/json_value.h"
#include "contracts/settings/root_settings.h"
#include "liveops/liveops_loader.h"
#include "liveops/liveops_settings.h"
#include "liveops/liveops_type.h"

namespace liveops {
namespace {

using base::JsonValue;

// A null member counts as 1, so a rule may leave its generation or versions out.
int32_t NumberOrOne(const JsonValue& member) {
  return member.IsNull() ? 1 : static_cast<int32_t>(member.AsInteger());
}

void Require(bool condition, const std::string& problem) {
  if (!condition) throw base::InvalidDataError(problem);
}

void Check(const JsonValue& rule, const LiveopsSettings& settings) {
  Activity activity;
  activity.type = rule["type"].AsText();
  activity.content = rule["content"].AsText();
  activity.ContentGeneration = NumberOrOne(rule["generation"]);
  activity.ContentVersion = NumberOrOne(rule["version"]);

  const LiveopsType* type = LiveopsType::Find(activity.type);
  // This has to come first: the lines below dereference type, even to build their message.
  Require(type && settings.GetGeneration(activity.type) == activity.ContentGeneration, "its type is not supported");
  Require(type->DataType().Name() == type->DataName(), "its data is not called " + type->DataName());
  Require(LiveopsLoader::HasShipped(activity), "its content doesn't ship");

  const auto config = engine::Assets::Get<LiveopsConfig>(LiveopsLoader::ConfigPath(activity));
  const LiveopsConfig& loaded = *config;
  // typeid is taken of the object, not of the pointer, to get the config's own class. A type named
  // "Race" needs the class "RaceConfig".
  Require(engine::ObjectClass::Find(typeid(loaded))->name == type->name + "Config", "its config is of another class");

  const JsonValue& payload = rule["payload"];
  // Without a payload the rule passes here, and its payloadVersion is not looked at.
  if (payload.IsNull()) return;
  Require(NumberOrOne(rule["payloadVersion"]) == config->version, "its payload is for another version");
  // A payload may be JSON inside a string or a nested value; the latter is turned back into text
  // for the parser.
  config->ParsePayload(payload.GetKind() == JsonValue::Kind::Text ? payload.AsText() : payload.ToString());
}

}  // namespace

std::vector<std::string> ProblemsWithRules(const std::string& json) {
  const auto settings = contracts::RootSettings::Load();
  // Parsing is outside the try, so malformed JSON throws to the caller instead of becoming a
  // problem in the list.
  const JsonValue rules = JsonValue::Parse(json);
  std::vector<std::string> problems;
  for (const JsonValue& rule : rules.Items()) {
    try {
      Check(rule, *settings->GetAll<LiveopsSettings>().front());
    } catch (const base::Error& error) {
      problems.push_back(rule.ToString() + ": " + error.what());
    }
  }
  return problems;
}

}  // namespace liveops
