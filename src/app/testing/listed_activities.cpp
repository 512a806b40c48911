// In a story the server lists only the types of events that its Beginning names.

#include "app/testing/running_game.h"
#include "base/json_value.h"
#include "engine/platform/files.h"

namespace app {
namespace {

using base::JsonValue;
using engine::Files;

void ServeTheChosenRules(const Beginning& beginning) {
  const JsonValue shipped = JsonValue::Parse(Files::Read(Files::Shipped() / "server/activities.json").value());
  JsonValue chosen = JsonValue::Array();
  for (const JsonValue& rule : shipped.Items()) {
    if (Includes(beginning.activities, rule["type"].AsText())) chosen.Append(rule);
  }
  Files::Replace(RunningGame::ServerFolder() / "activities.json", chosen.ToString(true));
}

const Preparation activities(Preparation::When::BeforeTheLaunch, &ServeTheChosenRules);

}  // namespace
}  // namespace app
