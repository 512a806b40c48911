#pragma once

#include <list>
#include <string>
#include <vector>

#include "base/enum.h"

namespace levels {
struct LevelData;
}

namespace devtools {

ENUM(FilterType, Ordinal = 0, CardType = 1, Blocker = 2, Booster = 3, Stockpile = 4, LevelType = 5, Difficulty = 6,
     LevelVersion = 7)
ENUM(SubFilterType, Value = 0, Min = 1, Max = 2)

struct LevelSelectorSubFilter {
  SubFilterType type = SubFilterType::Value;
  int32_t value = 1;
};

// Asks for one number of a level, such as how many locks it has.
struct LevelSelectorFilter {
  // What `value` chooses from. None for a type that has no choice.
  std::vector<std::string> Choices() const;
  // Whether the choice itself is what the level's number is compared with.
  bool ComparesWithTheChoice() const { return type == FilterType::LevelType || type == FilterType::Difficulty; }

  int32_t NumberOf(const levels::LevelData& level) const;
  bool Keeps(const levels::LevelData& level) const;

  FilterType type = FilterType::Ordinal;
  int32_t value = 0;
  // All must hold.
  std::list<LevelSelectorSubFilter> subFilters = {};
  bool exclude = false;
};

}  // namespace devtools
