/*
 * Finds a version number inside a longer text, and checks whether a text is nothing but one. Both
 * rest on LeadingGroups: Parse applies it from each start until three groups follow, while the
 * validator applies it once and wants two to four.
 */
#include "framework/utilities/version.h"

#include <fmt/core.h>

#include <charconv>
#include <vector>

#include "base/errors.h"
#include "base/text.h"
#include "framework/utilities/strings.h"

namespace framework {
namespace {

constexpr std::string_view digits = "0123456789";

// The groups of digits between single dots with which the text begins.
std::vector<std::string_view> LeadingGroups(std::string_view text) {
  std::vector<std::string_view> groups;
  while (true) {
    // When digits run to the end, the search gives npos and substr takes the whole rest.
    const std::string_view group = text.substr(0, text.find_first_not_of(digits));
    if (group.empty()) return groups;
    groups.push_back(group);
    text.remove_prefix(group.size());
    if (!text.starts_with('.')) return groups;
    text.remove_prefix(1);
  }
}

int32_t NumberOf(std::string_view group) {
  int32_t number = 0;
  // The group holds only digits, so what can fail is the range: anything above 2147483647.
  if (std::from_chars(group.data(), group.data() + group.size(), number).ec != std::errc{}) {
    throw base::OverflowError(fmt::format("Version number {} is too large.", group));
  }
  return number;
}

}  // namespace

Version Version::Parse(std::string_view versionString) {
  if (base::IsBlank(versionString)) {
    throw base::ArgumentError("versionString", "Version string cannot be null or empty.");
  }
  for (size_t start = 0; start < versionString.size(); ++start) {
    const auto groups = LeadingGroups(versionString.substr(start));
    // Groups beyond the third are ignored.
    if (groups.size() >= 3) return {NumberOf(groups[0]), NumberOf(groups[1]), NumberOf(groups[2])};
  }
  throw base::FormatError(fmt::format("Invalid version format:{}", versionString));
}

std::string Version::ToString() const {
  return fmt::format("{}.{}.{}", Major, Minor, Patch);
}

bool VersionValidator::IsValidVersion(std::string_view text) {
  const auto groups = LeadingGroups(text);
  // Joining the groups again shows whether anything was left over: "1.2." comes back as "1.2" and
  // is refused.
  return groups.size() >= 2 && groups.size() <= 4 && JoinToString(groups, ".") == text;
}

}  // namespace framework
