/*
 * Checks the main progression, its settings and the end-of-content generator against a fake level
 * provider. The fixture has five levels with four in play, so index 4 is already past the end.
 * Tests that need a service start one at a saved index, while the others work on the settings or
 * the generator directly.
 */
#include <gmock/gmock.h>

#include "framework/testing/test_context.h"
#include "levels/progression/level_progression_service.h"

namespace levels {
namespace {

using enum LevelDifficulty;
using testing::ElementsAre;
using testing::HasSubstr;

struct FakeLevels : ILevelProvider {
  std::shared_ptr<LevelData> LoadLevelData(int32_t index) override {
    auto level = std::make_shared<LevelData>(LevelData::CreateNew("", index));
    level->Difficulty = difficulties.at(index);
    return level;
  }
  // The task stays open until a test sets its result through loads, whose size also tells how many
  // loads were begun.
  base::Task<std::shared_ptr<LevelData>> LoadLevelDataAsync(int32_t) override { return loads.emplace_back().GetTask(); }

  std::vector<LevelDifficulty> difficulties{Easy, Hard, SuperHard, Hard, Easy};
  std::vector<base::TaskSource<std::shared_ptr<LevelData>>> loads;
};

struct LevelProgressionTest : testing::Test {
  LevelProgressionTest() {
    settings.allLevels = {"l/1-11-11", "l/2-12-12", "l/3-13-13", "l/4-14-14", "l/5-15-15"};
    settings.progressionMaxLevel = 4;
    // Two in a row of SuperHard or Hard make a run, which the provider's levels at index 1 and 2
    // do.
    settings.levelDifficultySequenceThreshold = {2, {SuperHard, Hard}};
  }

  std::unique_ptr<LevelProgressionService> StartAt(int32_t index) {
    // The index is saved before the service is built, because the difficulty handler takes it when
    // the prerequisites are ready.
    saved.Update(LevelProgressionData{index});
    auto service = std::make_unique<LevelProgressionService>(saved, context, provider, settings);
    service->Initialize().MoveNext();
    return service;
  }

  framework::TestContext context;
  framework::Persisted<LevelProgressionData> saved = context.saves.Handle<LevelProgressionData>();
  std::shared_ptr<FakeLevels> provider = std::make_shared<FakeLevels>();
  LevelProgressionSettings settings;
};

TEST_F(LevelProgressionTest, MovingOnIsSavedBeforeItIsAnnounced) {
  const auto service = StartAt(3);
  int32_t savedAtEvent = 0;
  const auto listening = context.Listen<LevelProgressionUpdatedEvent>(
      [&](const auto&) { savedAtEvent = context.saves.Written<LevelProgressionData>()->LevelIndex; });
  EXPECT_FALSE(service->HasReachedEndOfContent());
  service->IncreaseCurrentLevel();
  EXPECT_EQ(savedAtEvent, 4);
  EXPECT_TRUE(service->HasReachedEndOfContent());
}

TEST_F(LevelProgressionTest, AfterARunOfHardLevelsOneIsShownAsEasier) {
  EXPECT_EQ(StartAt(3)->UserFacingLevelDifficulty(), Medium);
  EXPECT_EQ(StartAt(4)->UserFacingLevelDifficulty(), Easy);
  // One service is kept for the whole walk, so its handler is told of each level left. Index 3 is
  // expected as Hard here and as Medium after a fresh start there.
  const auto service = StartAt(0);
  std::vector<LevelDifficulty> shown;
  for (int level = 0; level < 4; ++level) {
    service->IncreaseCurrentLevel();
    shown.push_back(service->UserFacingLevelDifficulty());
  }
  EXPECT_THAT(shown, ElementsAre(Hard, SuperHard, Hard, Medium));
}

TEST_F(LevelProgressionTest, CallersShareOneLoadWhichIsDroppedWhenThePlaceChanges) {
  const auto service = StartAt(0);
  const base::Task<> first = service->EnsureLevelDataLoaded();
  service->EnsureLevelDataLoaded();
  ASSERT_EQ(provider->loads.size(), 1u);
  service->SetCurrentLevel(2);
  // The old load ends only after the move to index 2. Its callers are released, but its level must
  // not show up at the new place.
  provider->loads[0].TrySetResult(provider->LoadLevelData(0));
  EXPECT_TRUE(first.IsDone());
  EXPECT_EQ(service->LevelData()->LevelId(), 2);

  // Changes the save without the service, which has to notice by comparing the index at the next
  // call.
  saved.Update(LevelProgressionData{3});
  EXPECT_EQ(service->LevelData()->LevelId(), 3);
}

TEST_F(LevelProgressionTest, ATestCaseReplacesTheLevelsOfItsNumbers) {
  // The second file is for level 5, which isn't in play, so only level 2 is replaced.
  settings.levelsByTestCase = {{{"b/2-22-22", "b/5-25-25"}}};
  settings.SetActiveAbTestCase(0);
  EXPECT_EQ(settings.GetCurrentLevels(), (LevelPaths{"l/1-11-11", "b/2-22-22", "l/3-13-13", "l/4-14-14"}));
  EXPECT_EQ(settings.GetLevelAssetPath(650).path, "l/4-14-14");
  EXPECT_THROW(settings.GetLevelAssetPath(-1), base::IndexOutOfRangeError);
  EXPECT_THROW(settings.SetActiveAbTestCase(1), base::Error);
}

TEST_F(LevelProgressionTest, OnlyASoundOrderFileReplacesTheEndOfContentList) {
  // The first text is sound but for one line, and sets the list that the other three must leave
  // alone. They hold an unknown id, no readable line, and nothing.
  for (const char* csv :
       {"ordinal,id\r\n1,15\r\nnonsense\r\n2,11\r\n3,15\r\n", "ordinal,id\n1,12\n2,99", "ordinal,id\nx", ""}) {
    settings.endOfContentProgressionCsv = csv;
    settings.RepopulateEndOfContentLevelsWithRemoteCsv();
    EXPECT_EQ(settings.GetEndOfContentLevels(), (LevelPaths{"l/5-15-15", "l/1-11-11", "l/5-15-15"})) << csv;
  }
  EXPECT_THAT(context.log.Errors(), ElementsAre(HasSubstr(": nonsense."), HasSubstr(": x.")));
}

TEST_F(LevelProgressionTest, GeneratedLevelsKeepTheRhythmAndAvoidRepeatingASpecialCard) {
  const LevelPaths paths{"medium", "hard alike", "hard", "easy", "bonus", "excluded"};
  // The medium level and "hard alike" share 8, so "hard" has to come second whichever way the hard
  // pool is shuffled. That makes the result the same for each seed.
  const std::vector<LevelLightweightInfo> infos{{Medium, {8}}, {Hard, {8}}, {SuperHard, {16}}, {Easy}, {Bonus}, {Easy}};
  for (int32_t seed = 0; seed < 4; ++seed) {
    // Asks for 50 and gets four, as ordinal 6 is excluded and Bonus has no pool.
    EXPECT_EQ(GenerateEndOfContentLevels({{}, {{6, 6}}, 50, seed}, paths, infos),
              (LevelPaths{"medium", "hard", "easy", "hard alike"}));
  }
  // Only ordinal 2 is let in, so the medium pool that is due first is empty and the draw moves on
  // to the hard one with a warning.
  EXPECT_EQ(GenerateEndOfContentLevels({{{2, 2}}, {}, 1, 0}, paths, infos), LevelPaths{"hard alike"});
  EXPECT_THAT(context.log.Warnings().back(), HasSubstr("pool rotation index 0"));
}

}  // namespace
}  // namespace levels
