/*
 * Finds the tracking log in the game's data folder and reads events out of it, one JSON value per
 * line. The file is read anew at each call, and the generic events are picked out of what
 * TrackedEvents returns.
 */
#include "app/testing/tracked_events.h"

#include <fstream>

#include "engine/platform/files.h"

namespace app {
namespace {

constexpr int32_t genericEvent = 2308004;

// Without such a file the path is empty, nothing can be read from it, and TrackedEvents returns an
// empty list.
std::filesystem::path TrackingFile() {
  for (const auto& entry : std::filesystem::recursive_directory_iterator(engine::Files::Data())) {
    if (entry.path().filename() == "tracking.jsonl") return entry.path();
  }
  return {};
}

// Each name in "fill" that isn't null stands for one parameter in front. With two such names,
// params of [a, b, 5, 6] become [5, 6].
base::JsonValue OwnParameters(const base::JsonValue& event) {
  const auto& fill = event["fill"].Items();
  const auto ids = std::ranges::count_if(fill, [](const base::JsonValue& name) { return !name.IsNull(); });
  auto parameters = base::JsonValue::Array();
  for (const base::JsonValue& value : event["params"].Items() | std::views::drop(ids)) parameters.Append(value);
  return parameters;
}

}  // namespace

std::vector<base::JsonValue> TrackedEvents(int32_t id) {
  std::vector<base::JsonValue> events;
  std::ifstream file(TrackingFile());
  for (std::string line; std::getline(file, line);) {
    const auto event = base::JsonValue::Parse(line);
    if (event["id"] == base::JsonValue(id)) events.push_back(OwnParameters(event));
  }
  return events;
}

std::vector<std::vector<std::string>> TrackedGenericEvents(std::string_view eventName, std::string_view triggerName) {
  std::vector<std::vector<std::string>> events;
  for (const base::JsonValue& event : TrackedEvents(genericEvent)) {
    const auto& values = event.Items();
    if (values[0].AsText() != eventName || values[1].AsText() != triggerName) continue;
    // Starts with one empty text at position 0, so that value 3 lands at position 1. Value 2 is
    // left out.
    auto& texts = events.emplace_back(1);
    for (size_t i = 3; i < values.size(); ++i) texts.push_back(values[i].AsText());
  }
  return events;
}

std::vector<std::string> TrackedTexts(std::string_view eventName, std::string_view triggerName, size_t position) {
  std::vector<std::string> texts;
  for (const auto& event : TrackedGenericEvents(eventName, triggerName)) texts.push_back(event.at(position));
  return texts;
}

}  // namespace app
