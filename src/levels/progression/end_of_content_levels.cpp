/*
 * Reads level ids from an order text, indexes level paths by id, and builds a list from the main
 * levels. The generator filters these by ordinal, sorts them into three pools by difficulty,
 * shuffles the pools from a seed and draws one level at a time. Each draw is given the info of the
 * level drawn before it, and there can be no more draws than candidates.
 */
#include "levels/progression/end_of_content_levels.h"

#include <fmt/core.h>

#include <algorithm>

#include "base/lists.h"
#include "base/random.h"
#include "base/text.h"
#include "base/type.h"
#include "framework/logging.h"

namespace levels {
namespace {

using framework::Log;

std::optional<int32_t> SecondField(std::string_view text, char separator) {
  // Fields are counted over the whole text, so l/5-15-15 split at hyphens gives 15, and a hyphen
  // in a folder name would shift the count.
  const std::vector<std::string> fields = base::Split(text, separator);
  return fields.size() < 2 ? std::nullopt : base::ParseInt32(fields[1]);
}

bool IsInAny(const std::vector<LevelRange>& ranges, int32_t ordinal) {
  return std::ranges::any_of(ranges, [&](LevelRange range) { return range.x <= ordinal && ordinal <= range.y; });
}

struct Candidate {
  framework::AssetPath path;
  LevelLightweightInfo info;
};

class Pools {
 public:
  void Add(const Candidate& candidate) {
    const LevelDifficulty difficulty = candidate.info.difficulty;
    if (difficulty == LevelDifficulty::Easy) easy.push_back(candidate);
    if (difficulty == LevelDifficulty::Medium) medium.push_back(candidate);
    // SuperHard shares the hard pool. A difficulty without a pool, such as Bonus, is dropped and
    // not counted.
    if (difficulty == LevelDifficulty::Hard || difficulty == LevelDifficulty::SuperHard) hard.push_back(candidate);
  }

  int32_t Count() const { return static_cast<int32_t>(easy.size() + medium.size() + hard.size()); }

  void Shuffle(int32_t seed) {
    base::Random random(seed);
    // One generator runs through the pools in this order, so another order would give other levels
    // for the same seed.
    for (Pool* pool : {&easy, &medium, &hard}) base::ShuffleBackward(*pool, random);
  }

  // The first that shares no special card with the level before, or else the last.
  Candidate Take(int32_t rotationIndex, const LevelLightweightInfo& previous) {
    Pool& pool = NextPool(rotationIndex);
    // The search ends before the last candidate, so a miss yields that one and not end(). This
    // needs a pool that isn't empty, which NextPool provides.
    const auto pick = std::find_if(pool.begin(), pool.end() - 1, [&](const Candidate& candidate) {
      return !candidate.info.CardTypesOverlap(previous);
    });
    const Candidate taken = *pick;
    pool.erase(pick);
    return taken;
  }

 private:
  using Pool = std::vector<Candidate>;

  Pool& NextPool(int32_t rotationIndex) {
    Pool* const rhythm[] = {&medium, &hard, &easy, &hard};
    // At least one pool must hold something, or this never ends. The index is a copy, so a skip
    // doesn't shift the rhythm of later draws.
    for (; rhythm[rotationIndex % 4]->empty(); ++rotationIndex) {
      Log::Warning(fmt::format(
          "[Star Tournament] Not enough levels available for pool rotation index {}, returning next", rotationIndex));
    }
    return *rhythm[rotationIndex % 4];
  }

  Pool easy;
  Pool medium;
  Pool hard;
};

}  // namespace

std::vector<int32_t> EndOfContentProgressionDataParser::ParseProgression(std::string_view csv) {
  // CRLF has to go first, or it would become two breaks with a blank line between, which is logged
  // as an error.
  std::vector<std::string> lines = base::Split(base::ReplaceAll(base::ReplaceAll(csv, "\r\n", "\n"), "\r", "\n"), '\n');
  if (lines.back().empty()) lines.pop_back();
  std::vector<int32_t> ids;
  for (size_t i = 1; i < lines.size(); ++i) {
    if (const auto id = SecondField(lines[i], ',')) {
      ids.push_back(*id);
    } else {
      Log::Error(fmt::format(
          "Invalid format in EndOfContentProgression.csv: {}. Expected format: <levelOrdinal>,<levelId>", lines[i]));
    }
  }
  return ids;
}

std::map<int32_t, framework::AssetPath> EndOfContentProgressionDataParser::ParseAllLevels(const LevelPaths& levels) {
  std::map<int32_t, framework::AssetPath> byId;
  for (const framework::AssetPath& level : levels) {
    const auto id = SecondField(level.path, '-');
    // A path without a number in that field is left out, and only a repeated id throws.
    if (id && !byId.emplace(*id, level).second) throw base::DuplicateKeyError(std::to_string(*id));
  }
  return byId;
}

DESCRIBE(LevelRange) {
  type.FIELD(x).FIELD(y);
}

DESCRIBE(EndOfContentLevelGenerationConfig) {
  type.FIELD(IncludedLevelRanges).FIELD(ExcludedLevelRanges).FIELD(NumLevels).FIELD(RandSeed);
}

bool EndOfContentLevelGenerationConfig::IsLevelIncluded(int32_t ordinal) const {
  return (IncludedLevelRanges.empty() || IsInAny(IncludedLevelRanges, ordinal)) &&
         !IsInAny(ExcludedLevelRanges, ordinal);
}

LevelPaths GenerateEndOfContentLevels(const EndOfContentLevelGenerationConfig& config, const LevelPaths& mainLevels,
                                      const std::vector<LevelLightweightInfo>& summaries) {
  Pools pools;
  for (int32_t index = 0; index < std::ssize(mainLevels); ++index) {
    if (config.IsLevelIncluded(index + 1)) pools.Add({mainLevels[index], base::At(summaries, index)});
  }
  if (pools.Count() == 0) {
    Log::Warning("[Star Tournament] No levels generated from the specified ranges");
    return {};
  }
  if (pools.Count() < config.NumLevels)
    Log::Warning("[Star Tournament] Fewer levels generated from the specified ranges");
  pools.Shuffle(config.RandSeed);

  LevelPaths levels;
  LevelLightweightInfo previous;
  // The early return above keeps the upper bound at 1 or more, as std::clamp needs. Asking for 50
  // with four candidates gives 4, and asking for 0 gives 1.
  const int32_t count = std::clamp(config.NumLevels, 1, pools.Count());
  for (int32_t index = 0; index < count; ++index) {
    const Candidate pick = pools.Take(index, previous);
    levels.push_back(pick.path);
    previous = pick.info;
  }
  return levels;
}

}  // namespace levels
