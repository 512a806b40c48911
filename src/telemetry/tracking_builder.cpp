/*
 * Gathers name and text pairs in the order of adding and writes them out as one JSON object.
 */
#include "telemetry/tracking_builder.h"

#include <algorithm>

#include "base/errors.h"
#include "base/text.h"

namespace telemetry {

TrackingBuilder& TrackingBuilder::WithProperty(std::string_view name, std::string_view text) {
  const bool isTaken = std::ranges::any_of(properties, [name](const auto& property) { return property.first == name; });
  // Thrown before anything is stored, so the properties added earlier stay as they were.
  if (isTaken) throw base::DuplicateKeyError(std::string(name));
  properties.emplace_back(name, text);
  return *this;
}

TrackingBuilder& TrackingBuilder::WithProperty(std::string_view name, int64_t number) {
  // Goes through the text overload, so a number meets the same duplicate check.
  return WithProperty(name, base::TextOf(number));
}

std::string TrackingBuilder::ToString() const {
  base::JsonObjectBuilder object;
  for (const auto& [name, text] : properties) object.Add(name, text);
  return object.ToString();
}

}  // namespace telemetry
