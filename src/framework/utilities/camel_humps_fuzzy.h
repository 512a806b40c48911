#pragma once

#include <cstdint>
#include <limits>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace framework {

// Matches a short typed pattern against an identifier: its characters must appear in order, in any case, and score
// best at the starts of words. Letters and case are those of ASCII.
struct CamelHumpsFuzzy {
  struct Result {
    bool Matched = false;
    double Score = -std::numeric_limits<double>::infinity();
    // Where each character of the pattern was found.
    std::vector<int32_t> Positions = {};

    std::string ToString() const;
  };

  static Result Match(std::string_view pattern, std::string_view candidate);
  // The candidates that match: best score first, then shortest, then in ordinal order.
  static std::vector<std::pair<std::string, Result>> Search(const std::vector<std::string>& candidates,
                                                            std::string_view pattern);

  static bool IsPatternSeparator(char character);
  static bool IsSeparator(char character);
  static bool CharEqualIgnoreCase(char a, char b);
};

}  // namespace framework
