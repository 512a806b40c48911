/*
 * Checks the shipped levels against the settings that list them, then the stock adjustments and
 * the errors for a broken file. The fixture registers both adjusting services on the live settings
 * objects, so a test that changes ranges, lastLevels or progression changes what the services work
 * with. Two tests go through LevelProvider by index, as the game does.
 */
#include "levels/level_provider.h"

#include <gmock/gmock.h>

#include "base/json.h"
#include "engine_support/testing/game_fixture.h"
#include "levels/level_converter.h"
#include "levels/progression/level_progression_settings.h"
#include "levels/progression/stock_adjustments.h"

namespace levels {
namespace {

using testing::HasSubstr;

struct LevelProviderTest : engine_support::GameTest {
  // The references below are already bound when this body runs, because members are initialised
  // first. Both services must be added before InitializeServices.
  LevelProviderTest() {
    context.Add<IActiveLevelManagementService, ActiveLevelManagementService>(ranges);
    context.Add<IEOCALMService, EOCALMService>(lastLevels, progression);
    InitializeServices();
  }

  // Puts the wanted stock into the shared asset, loads an adjusted copy of it and then restores
  // the shipped number. The last exchange returns the stock that was put in, so the result is what
  // the adjustments took.
  int32_t CardsRemovedFrom(int32_t ordinal, int32_t stock) const {
    const auto asset = LevelProvider::LoadAsset(progression.GetLevelAssetPath(ordinal - 1));
    const int32_t shipped = std::exchange(asset->StockPileCount, stock);
    const int32_t adjusted = LevelProvider::LoadLevelData(ordinal - 1)->StockPileCount;
    return std::exchange(asset->StockPileCount, shipped) - adjusted;
  }

  ActiveLevelManagementSettings& ranges = Settings::Get<ActiveLevelManagementSettings>();
  EOCALMSettings& lastLevels = Settings::Get<EOCALMSettings>();
  LevelProgressionSettings& progression = Settings::LevelProgression();
};

TEST_F(LevelProviderTest, EveryShippedLevelConvertsAndMatchesItsSummaryAndItsName) {
  // The loop uses one index for both lists, so they must be equally long.
  ASSERT_EQ(progression.levelsLightweightInfo.size(), progression.allLevels.size());
  for (size_t index = 0; index < progression.allLevels.size(); ++index) {
    const std::string& path = progression.allLevels[index].path;
    std::shared_ptr<LevelData> level;
    // A level that can't be read is reported and skipped, so one run shows all the broken files.
    try {
      level = LevelProvider::LoadAsset(path);
    } catch (const base::Error&) {
      ADD_FAILURE() << base::FullText(std::current_exception());
      continue;
    }
    EXPECT_THAT(path, HasSubstr(fmt::format("-{}-", level->LevelId())));
    // Those past the last keep their numbers when one is added before them.
    if (std::cmp_less(index, progression.LevelsCount())) EXPECT_THAT(path, HasSubstr(fmt::format("/{}-", index + 1)));
    // Not an exact match, because bomb locks add empty slots to the layout.
    EXPECT_GE(LevelConverter::CreateLayoutFrom(*level).size(), level->Tableau.size()) << path;
    EXPECT_EQ(base::ToJson(progression.levelsLightweightInfo[index], base::mappedJson),
              base::ToJson(LevelLightweightInfo::Of(*level), base::mappedJson))
        << path;
  }
  // Empties the list and has it built again, so the comparison can't succeed with the old content.
  const LevelPaths shipped = std::exchange(progression.endOfContentLevels, {});
  progression.ReassignEndOfContentLevelsWithRemoteCsv();
  EXPECT_EQ(progression.endOfContentLevels, shipped);
}

TEST_F(LevelProviderTest, BothAdjustmentsTakeCardsFromTheCopyButNotFromBonusLevels) {
  progression.progressionMaxLevel = 120;
  ranges.Enabled = true;
  ranges.Configs = {{114, 119, {{10, 1}, {20, 2}, {30, 3}}}};
  lastLevels.Enabled = true;
  lastLevels.Config = {2, {{5, 4}}};
  // Each case is level, stock and cards taken. The stock must be above a step: 20 takes 1 and 10
  // takes 0. With 25 cards, level 119 loses 2 by its range and 4 more as one of the last two
  // levels, 6 in all; level 120 is past the range and loses just the 4. Level 115 loses nothing
  // although it lies in the range.
  const std::array<int32_t, 3> cases[] = {{113, 35, 0}, {114, 35, 3}, {114, 20, 1}, {114, 10, 0}, {115, 35, 0},
                                          {118, 25, 2}, {119, 25, 6}, {120, 25, 4}, {121, 25, 0}};
  for (const auto& [ordinal, stock, removed] : cases) EXPECT_EQ(CardsRemovedFrom(ordinal, stock), removed) << ordinal;
}

TEST_F(LevelProviderTest, ABrokenFileIsAnErrorThatNamesIt) {
  AddAsset("levels/1-5-5.level", "{\n\"Tableau\": [{\"Id\": ");
  progression.allLevels[0] = "levels/1-5-5";
  try {
    LevelProvider::LoadLevelData(0);
    ADD_FAILURE() << "It was read.";
  } catch (const base::Error&) {
    EXPECT_THAT(base::FullText(std::current_exception()), HasSubstr("1-5-5.level, line 2: expected a whole number"));
  }
  // Here the failure is kept in the task and read from it later, and the other load, started
  // alongside, must still succeed.
  const auto broken = LevelProvider::LoadLevelDataAsync(0);
  const auto sound = LevelProvider::LoadLevelDataAsync(1);
  Step(2);
  EXPECT_THAT(base::FullText(broken.Error()), HasSubstr("1-5-5.level, line 2"));
  EXPECT_EQ(sound.Result()->Name, "Two Cupcakes");
}

}  // namespace
}  // namespace levels
