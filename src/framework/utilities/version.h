#pragma once

#include <compare>
#include <cstdint>
#include <string>
#include <string_view>

namespace framework {

struct Version {
  int32_t Major = 0;
  int32_t Minor = 0;
  int32_t Patch = 0;

  // Takes the first three-part number in the text, whatever stands around it.
  static Version Parse(std::string_view versionString);

  std::string ToString() const;
  // -1, 0 or 1.
  int32_t CompareTo(const Version& other) const { return (*this > other) - (*this < other); }
  auto operator<=>(const Version&) const = default;
};

struct VersionValidator {
  // Two to four groups of digits between single dots, and nothing else.
  static bool IsValidVersion(std::string_view text);
};

}  // namespace framework
