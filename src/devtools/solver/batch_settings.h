#pragma once

#include <memory>
#include <string>
#include <vector>

#include "base/time.h"
#include "levels/data/level_data.h"

namespace devtools {

using Levels = std::vector<std::shared_ptr<levels::LevelData>>;

// A batch of the solver over a range of levels.
struct MultiLevelSolverSettings : levels::SolverSettings {
  static void Describe(base::Describing<MultiLevelSolverSettings>& type);
  // Numbers between commas and blanks; a FormatError for anything else.
  static std::vector<int32_t> GetIntArrayFromString(std::string_view text);

  // Each with its currentLevelOrdinal. On the main thread only.
  Levels LoadLevelData() const;
  // "LevelSolverResults_2024-05-01T13-45-10_[1-50]_N=500_HS=True..."
  std::string FileName(base::DateTime now) const;

  int32_t startOrdinal = 1;
  // Below 1, the last level that is in play.
  int32_t endOrdinal = 0;
  // Unless it is blank, only these ordinals of the range are solved.
  std::string ordinalWhiteList;
};

}  // namespace devtools
