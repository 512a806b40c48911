#pragma once
// The two ways to a list of levels for players who have finished the main ones: an order file, or a generator.

#include <map>
#include <string_view>
#include <vector>

#include "framework/asset_path.h"
#include "levels/data/level_lightweight_info.h"

namespace levels {

using LevelPaths = std::vector<framework::AssetPath>;

struct EndOfContentProgressionDataParser {
  // The ids in a text of "levelOrdinal,levelId" lines under a header. A line that is none is logged and passed over.
  static std::vector<int32_t> ParseProgression(std::string_view csv);
  // By the id between the first two hyphens of a path. A DuplicateKeyError when two paths have one id.
  static std::map<int32_t, framework::AssetPath> ParseAllLevels(const LevelPaths& levels);
};

// The ordinals from x to y, both included.
struct LevelRange {
  static void Describe(base::Describing<LevelRange>& type);

  int32_t x = 0;
  int32_t y = 0;
};

struct EndOfContentLevelGenerationConfig {
  static void Describe(base::Describing<EndOfContentLevelGenerationConfig>& type);

  bool IsLevelIncluded(int32_t ordinal) const;

  // No range admits every level.
  std::vector<LevelRange> IncludedLevelRanges{};
  std::vector<LevelRange> ExcludedLevelRanges{};
  int32_t NumLevels = 0;
  int32_t RandSeed = 0;
};

// Main levels in the rhythm medium, hard, easy, hard, where possible without two neighbours sharing a special card.
LevelPaths GenerateEndOfContentLevels(const EndOfContentLevelGenerationConfig& config, const LevelPaths& mainLevels,
                                      const std::vector<LevelLightweightInfo>& summaries);

}  // namespace levels
