// Remote settings and feature configurations. What the rules give comes first; the files settings/*.json and
// features/NAME.json hold over it, and are passed on unchecked.

#include <algorithm>

#include "stand_ins/server/settings_rules.h"

namespace stand_ins {
namespace {

using base::JsonValue;

// A feature applies its configuration later than the settings, so the rules would otherwise undo a file.
void LetSettingsFilesWin(JsonValue& configuration, const Request& request) {
  for (const auto& [name, text] : request.files.JsonIn("settings")) {
    try {
      const JsonValue overrides = JsonValue::Parse(text);
      for (const std::string& section : overrides.Keys()) {
        if (JsonValue* given = configuration.Find(section)) MergeInto(*given, overrides[section]);
      }
    } catch (const base::JsonError&) {
      // The game has said so when it was given this file.
    }
  }
}

std::optional<std::string> ConfigurationNamed(const std::string& name, const Request& request) {
  const Texts files = request.files.JsonIn("features");
  if (files.contains(name)) return files.at(name);

  JsonValue configuration;
  for (const RuleOutcome& outcome : WorkOutRules(request)) {
    if (std::ranges::count(outcome.configurations, name) > 0) MergeInto(configuration, outcome.settings);
  }
  if (configuration.IsNull()) return std::nullopt;
  LetSettingsFilesWin(configuration, request);
  return configuration.ToString();
}

}  // namespace

SERVER_METHOD("OstrelConfigApi.getLatestSettings") {
  JsonValue overrides = JsonValue::Array();
  const Texts configurations = request.files.JsonIn("features");
  for (const RuleOutcome& outcome : WorkOutRules(request)) {
    const auto replaced =
        std::ranges::find_if(outcome.configurations, [&](const auto& name) { return configurations.contains(name); });
    overrides.Append(replaced == outcome.configurations.end() ? outcome.settings.ToString()
                                                              : configurations.at(*replaced));
  }
  for (const auto& [name, text] : request.files.JsonIn("settings")) overrides.Append(text);
  return overrides;
}

SERVER_METHOD("OstrelGamePluginApi.getPluginConfigByName") {
  const std::string& name = request.params[1].AsText();
  const std::optional<std::string> text = ConfigurationNamed(name, request);
  JsonValue parameters = JsonValue::Array();
  if (text) {
    JsonValue payload = JsonValue::Object();
    payload.Set("key", "payload");
    payload.Set("value", *text);
    parameters.Append(payload);
  }
  JsonValue config = JsonValue::Object();
  config.Set("name", name);
  config.Set("enabled", text.has_value());
  config.Set("parameters", parameters);
  return config;
}

}  // namespace stand_ins
