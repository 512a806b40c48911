#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/numbers.h"
#include "contracts/settings.h"
#include "levels/progression/end_of_content_levels.h"

namespace levels {

// After so many levels of these difficulties in a row, one is shown as easier than it is.
struct LevelDifficultySequenceThreshold {
  static void Describe(base::Describing<LevelDifficultySequenceThreshold>& type);

  int32_t sequenceThreshold = 0;
  std::vector<LevelDifficulty> difficulties{};
};

// Each file's name begins with the ordinal of the main level that it replaces, and a hyphen.
struct LevelsForTestCase {
  static void Describe(base::Describing<LevelsForTestCase>& type);

  LevelPaths levels;
};

class ILevelProgressionSettings : public virtual base::Object {
 public:
  static int32_t GetLevelOrdinal(int32_t levelIndex) { return base::WrapAdd(levelIndex, 1); }

  virtual int32_t MaxLevelIndex() const = 0;
  virtual const levels::LevelDifficultySequenceThreshold& LevelDifficultySequenceThreshold() const = 0;
};

// Which level is played at which place.
class LevelProgressionSettings : public ILevelProgressionSettings {
 public:
  static void Describe(base::Describing<LevelProgressionSettings>& type);

  // The main levels that are in play, with those of the test case in force.
  LevelPaths GetCurrentLevels() const;
  int32_t LevelsCount() const;
  int32_t MaxLevelIndex() const override { return LevelsCount() - 1; }
  // Past the end it is the last level.
  framework::AssetPath GetLevelAssetPath(int32_t levelIndex) const;
  const levels::LevelDifficultySequenceThreshold& LevelDifficultySequenceThreshold() const override {
    return levelDifficultySequenceThreshold;
  }

  // Below 0 there is none.
  int32_t ActiveAbTestCase() const { return activeAbTestCase; }
  void SetActiveAbTestCase(int32_t testCase);
  bool IsAlternativeProgression() const { return activeAbTestCase > 0; }
  // These count as AlternativeProgressionList does, where 0 is none.
  int32_t GetAlternativeProgression() const { return activeAbTestCase + 1; }
  void SetAlternativeProgression(int32_t value) { SetActiveAbTestCase(value - 1); }
  std::vector<std::string> AlternativeProgressionList() const;

  // Generated at the first call, if that is switched on and yields anything.
  const LevelPaths& GetEndOfContentLevels();
  // Outside the list it is the last level.
  framework::AssetPath GetEndOfContentLevelAssetPath(int32_t levelIndex);
  int32_t MaxEndOfContentLevelIndex() { return static_cast<int32_t>(GetEndOfContentLevels().size()) - 1; }
  // Takes the order file into use, if it has changed.
  void ReassignEndOfContentLevelsWithRemoteCsv();
  // An order that is empty or names an unknown level leaves the list as it is.
  void RepopulateEndOfContentLevelsWithRemoteCsv();

  void RepopulateLightweightInfo(const std::vector<std::shared_ptr<LevelData>>& levels);

  LevelPaths allLevels;
  // How many of them are in play.
  int32_t progressionMaxLevel = 0;
  // One for each of allLevels.
  std::vector<LevelLightweightInfo> levelsLightweightInfo;
  levels::LevelDifficultySequenceThreshold levelDifficultySequenceThreshold;

  std::vector<std::string> testCases;
  std::vector<LevelsForTestCase> levelsByTestCase;
  int32_t abTestId = 0;

  LevelPaths endOfContentLevels;
  framework::AssetPath endOfContentProgressionCsvAssetPath;
  // The text of the order file in use.
  std::string endOfContentProgressionCsv;
  // End-of-content levels are numbered from the one after this.
  int32_t endOfContentProgressionStartOrdinal = 1000000;
  bool useEndOfContentLevelGeneration = false;
  EndOfContentLevelGenerationConfig endOfContentLevelGenerationConfig;

 private:
  int32_t activeAbTestCase = -1;
  std::optional<LevelPaths> generatedEndOfContentLevels;
};

}  // namespace levels

SETTINGS_GETTER(LevelProgression, levels::LevelProgressionSettings)
