#pragma once

#include <string>
#include <vector>

namespace liveops {

// What would keep the rules of an activities.json from running in this program, with no download.
std::vector<std::string> ProblemsWithRules(const std::string& json);

}  // namespace liveops
