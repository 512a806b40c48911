/*
 * Writes single values as JSON and joins them into the envelope.
 */
#include "telemetry/event_value.h"

#include <fmt/core.h>

#include <cmath>

#include "base/json_text.h"

namespace telemetry {

EventValue::EventValue(double number) : json(base::TextOf(std::isfinite(number) ? number : 0.0)) {
  // Keeps a whole number recognisable as a decimal: 3 becomes 3.0, while 2.5 and texts with an
  // exponent stay as they are.
  if (json.find_first_of(".E") == std::string::npos) json += ".0";
}

EventValue::EventValue(std::string_view text) : json(base::Quoted(text, true)) {}

std::string CreateEventJson(int32_t id, std::string_view category, const std::vector<EventValue>& params,
                            FilledIds filled) {
  const bool withInstallId = filled == FilledIds::UserAndInstall;
  std::string values = withInstallId ? R"(0,"")" : "0";
  std::string fill = withInstallId ? R"("coreUserId","installId")" : R"("coreUserId")";
  for (const EventValue& value : params) {
    values += "," + value.Json();
    // Keeps `fill` as long as `params`: `UserOnly` with the value 5 gives [0,5] and
    // ["coreUserId",null].
    fill += ",null";
  }
  return fmt::format(R"({{"ver":2,"id":{},"category":["{}"],"params":[{}],"fill":[{}]}})", id, category, values, fill);
}

}  // namespace telemetry
