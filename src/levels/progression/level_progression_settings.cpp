/*
 * Works out which asset belongs to a level index, for the main levels and for those after them.
 * The main list is built anew at each call from allLevels, the number in play and the active test
 * case. The end-of-content list is either the stored one, which an order text can replace, or one
 * that is generated once and kept. The test case, the config and the lightweight info therefore
 * have to be set before the first call that generates.
 */
#include "levels/progression/level_progression_settings.h"

#include <fmt/core.h>

#include <algorithm>

#include "base/believable.h"
#include "base/lists.h"
#include "base/text.h"
#include "base/type.h"
#include "engine/assets/assets.h"
#include "framework/logging.h"

namespace levels {
namespace {

using framework::Log;

int32_t OrdinalIn(const framework::AssetPath& level) {
  // For b/2-22-22 the name is 2-22-22 and the ordinal 2. Without a slash rfind gives npos, which
  // plus 1 is 0, so the whole path is the name.
  const std::string fileName = level.path.substr(level.path.rfind('/') + 1);
  if (const auto ordinal = base::ParseInt32(fileName.substr(0, fileName.find('-')))) return *ordinal;
  throw base::FormatError(fmt::format("The name of the level {} doesn't begin with a number.", level.path));
}

// std::invoke lets textOf be a lambda or a pointer to a member, and both are used below.
template <class List, class Text>
std::string Listed(const List& list, Text textOf) {
  std::vector<std::string> texts;
  for (const auto& element : list) texts.push_back(std::invoke(textOf, element));
  return base::Join(texts, ",");
}

}  // namespace

SETTINGS_SECTION(LevelProgressionSettings);

DESCRIBE(LevelDifficultySequenceThreshold) {
  type.FIELD(sequenceThreshold).FIELD(difficulties);
}
LIMITS(LevelDifficultySequenceThreshold, {"sequenceThreshold", 0, 100}, base::NotEmpty("difficulties"));

DESCRIBE(LevelsForTestCase) {
  type.FIELD(levels);
}

DESCRIBE(LevelProgressionSettings) {
  type.FIELD(allLevels, {.alias = "AllLevels"}).FIELD(progressionMaxLevel).FIELD(endOfContentProgressionCsvAssetPath);
  type.FIELD(endOfContentLevels).FIELD(endOfContentProgressionStartOrdinal);
  type.FIELD(testCases).FIELD(levelsByTestCase).FIELD(abTestId).FIELD(activeAbTestCase);
  type.FIELD(levelDifficultySequenceThreshold);
  type.FIELD(useEndOfContentLevelGeneration).FIELD(endOfContentLevelGenerationConfig).FIELD(levelsLightweightInfo);
}

int32_t LevelProgressionSettings::LevelsCount() const {
  // Keeps the count within the list, so that GetCurrentLevels can slice by it: with five levels, 4
  // stays 4, 9 becomes 5 and -1 becomes 0.
  return std::clamp(progressionMaxLevel, 0, static_cast<int32_t>(allLevels.size()));
}

LevelPaths LevelProgressionSettings::GetCurrentLevels() const {
  LevelPaths current(allLevels.begin(), allLevels.begin() + LevelsCount());
  if (levelsByTestCase.empty() || activeAbTestCase < 0) return current;
  for (const framework::AssetPath& replacement : base::At(levelsByTestCase, activeAbTestCase).levels) {
    const int32_t ordinal = OrdinalIn(replacement);
    // A replacement for a level not in play is passed over: with four in play, ordinal 2 goes to
    // index 1 and ordinal 5 is ignored. If two have the same ordinal, the later one stays.
    if (ordinal >= 1 && ordinal <= LevelsCount()) current[ordinal - 1] = replacement;
  }
  return current;
}

framework::AssetPath LevelProgressionSettings::GetLevelAssetPath(int32_t levelIndex) const {
  if (levelIndex < 0) {
    throw base::IndexOutOfRangeError(fmt::format("Index cannot have negative value (value = {})", levelIndex));
  }
  const LevelPaths current = GetCurrentLevels();
  // With four levels in play, index 650 becomes 3. At least one must be in play, since
  // MaxLevelIndex is otherwise -1.
  return base::At(current, std::min(levelIndex, MaxLevelIndex()));
}

void LevelProgressionSettings::SetActiveAbTestCase(int32_t testCase) {
  // std::ssize is signed, so -1 passes and means no test case. Against the unsigned size() it
  // would turn into a huge number and throw.
  if (testCase >= std::ssize(levelsByTestCase))
    throw base::Error(fmt::format("No levels found for case = {}", testCase));
  activeAbTestCase = testCase;
}

std::vector<std::string> LevelProgressionSettings::AlternativeProgressionList() const {
  // This entry moves the test cases up by one, so case 0 stands at position 1.
  std::vector<std::string> names{"No alt. progression"};
  names.insert(names.end(), testCases.begin(), testCases.end());
  return names;
}

const LevelPaths& LevelProgressionSettings::GetEndOfContentLevels() {
  if (!useEndOfContentLevelGeneration) return endOfContentLevels;
  if (!generatedEndOfContentLevels) {
    generatedEndOfContentLevels =
        GenerateEndOfContentLevels(endOfContentLevelGenerationConfig, GetCurrentLevels(), levelsLightweightInfo);
  }
  // An empty result is kept as well, so the stored list is used from then on without another
  // attempt.
  return generatedEndOfContentLevels->empty() ? endOfContentLevels : *generatedEndOfContentLevels;
}

framework::AssetPath LevelProgressionSettings::GetEndOfContentLevelAssetPath(int32_t levelIndex) {
  const int32_t last = MaxEndOfContentLevelIndex();
  // Unlike a main level's index, a negative one doesn't throw here but gives the last level.
  return base::At(GetEndOfContentLevels(), levelIndex >= 0 && levelIndex <= last ? levelIndex : last);
}

void LevelProgressionSettings::ReassignEndOfContentLevelsWithRemoteCsv() {
  constexpr std::string_view tag = "[LevelProgressionSettings.ReassignEndOfContentLevelsWithRemoteCsv]";
  const std::string csv = engine::Assets::Get<engine::TextAsset>(endOfContentProgressionCsvAssetPath.path)->Text();
  if (csv == endOfContentProgressionCsv) return;
  Log::Info(fmt::format("{} BEFORE - endOfContentProgressionCsv: {}", tag, endOfContentProgressionCsv));
  // Stored first because the repopulation reads it from the member. A text that is then turned
  // down is remembered too, and isn't tried again until it changes.
  endOfContentProgressionCsv = csv;
  Log::Info(fmt::format("{} AFTER - endOfContentProgressionCsv: {}", tag, endOfContentProgressionCsv));
  RepopulateEndOfContentLevelsWithRemoteCsv();
}

void LevelProgressionSettings::RepopulateEndOfContentLevelsWithRemoteCsv() {
  constexpr std::string_view tag = "[LevelProgressionSettings.RepopulateEndOfContentLevelsWithRemoteCsv]";
  const std::vector<int32_t> ids = EndOfContentProgressionDataParser::ParseProgression(endOfContentProgressionCsv);
  // Looks among all levels, so an order may name one beyond those in play.
  const auto levelsById = EndOfContentProgressionDataParser::ParseAllLevels(allLevels);
  Log::Info(fmt::format("{} count: {}, eocLevelIds: {}", tag, ids.size(),
                        Listed(ids, [](int32_t id) { return base::TextOf(id); })));
  if (ids.empty()) return Log::Warning(fmt::format("{} The file names no level, cancelling repopulation...", tag));

  // Filled on the side and assigned only when each id has been found, so an unknown id can't leave
  // half a list. An id may occur more than once.
  LevelPaths ordered;
  for (const int32_t id : ids) {
    if (!levelsById.contains(id)) {
      return Log::Warning(fmt::format("{} EoC level with Id {} not found, cancelling repopulation...", tag, id));
    }
    ordered.push_back(levelsById.at(id));
  }
  endOfContentLevels = ordered;
  Log::Info(fmt::format("{} EoC levels repopulation complete, count: {}, endOfContentLevels: {}", tag, ordered.size(),
                        Listed(ordered, &framework::AssetPath::path)));
}

void LevelProgressionSettings::RepopulateLightweightInfo(const std::vector<std::shared_ptr<LevelData>>& levels) {
  levelsLightweightInfo.clear();
  // The generator pairs infos with levels by index, so the levels must come in the order of
  // allLevels, and no pointer may be null.
  for (const auto& level : levels) levelsLightweightInfo.push_back(LevelLightweightInfo::Of(*level));
}

}  // namespace levels
