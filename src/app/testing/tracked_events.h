#pragma once
// What the running game has tracked since it was installed, as the library has written it down. Oldest first.

#include <string>
#include <string_view>
#include <vector>

#include "base/json_value.h"

namespace app {

// The parameters of every event of this schema number, without the user's and the install's ids in front.
std::vector<base::JsonValue> TrackedEvents(int32_t id);

// Each with its fifteen texts at their positions, from 1.
std::vector<std::vector<std::string>> TrackedGenericEvents(std::string_view eventName, std::string_view triggerName);
// One position of each.
std::vector<std::string> TrackedTexts(std::string_view eventName, std::string_view triggerName, size_t position);

}  // namespace app
