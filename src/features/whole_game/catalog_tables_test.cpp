/*
 * Publishes catalogs with test groups in place of the shipped ones and checks how the settings
 * read them, then checks that two sources of booster levels agree. The fixture builds the changed
 * catalog as text, and it has to be published before the launch that reads it.
 */
#include "base/text.h"
#include "economy/settings/economy_settings.h"
#include "economy/testing/economy_fixture.h"
#include "engine/platform/files.h"
#include "features/bubblegum/bubblegum_settings.h"
#include "features/tournaments/leagues/leagues_settings.h"
#include "native/commerce/catalog_files.h"
#include "native/testing/booster_levels.h"
#include "player_data/settings/gameplay_settings.h"

namespace economy {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;

struct CatalogOfFeatures : EconomyTest {
  // They take the place of the shipped groups of their names.
  void PublishCatalogWithGroups(const std::string& groups) {
    const std::string shipped = native::CatalogFiles::Read(engine::Files::Shipped() / "catalog").Joined();
    std::string kept;
    bool isReplaced = false;
    for (const std::string& line : base::Split(shipped, '\n')) {
      const bool isAtTopLevel = !line.empty() && line[0] != ' ' && line[0] != '#';
      // Only a line at the top level changes the state, so indented lines, blank lines and
      // comments share the fate of the group above them. The line break in the search keeps a
      // shipped group from matching a longer name that merely begins with its own. A replacing
      // header must therefore have a line after it.
      if (isAtTopLevel) isReplaced = base::Contains(groups, line + "\n");
      if (!isReplaced) kept += line + "\n";
    }
    PublishCatalog(kept + groups);
  }
};

TEST_F(CatalogOfFeatures, TablesAreSortedNumberedAndParsed) {
  const std::string rows = R"(
    group DiggingEvent
      product S stage=5 gives:Coins*1
    group DiggingEventHardMode
      product H stage=1 gives:Coins*2
    group BubblegumEventMilestoneProductGroup
      product C milestone=300 gives:Coins*3
      product A milestone=100 gives:Coins*1
    group BubblegumEventRankRewardGroup
      product R rank-min=4 rank-max=6 gives:Undo*1
    group LeaguesTournamentRewardGroup
      product LeaguesTournamentRewardGoldRank3 gives:Undo*1
      product LeaguesTournamentRewardGoldRankX)";
  PublishCatalogWithGroups(rows);
  Launch();
  Step(10);
  const EconomySettings& economy = Settings::Economy();
  // The number is the place in the sorted table, not the stage in the row: the ordinary row with
  // stage 5 comes first, and the hard mode's stage 1 follows as number 2.
  EXPECT_THAT(economy.GetDiggingEventReward(2), ElementsAre(SingleReward(RewardType::Coins, 2)));
  // The rows were given as 300 and then 100, so this order shows the sorting, and reward 2 belongs
  // to 300.
  EXPECT_THAT(Settings::BubblegumEventSettings().milestones, ElementsAre(100, 300));
  EXPECT_THAT(economy.GetBubblegumEventMilestoneReward(2), ElementsAre(SingleReward(RewardType::Coins, 3)));
  // One row for ranks 4 to 6 is spread into an entry for each rank, which makes three.
  EXPECT_EQ(economy.bubblegumEventRankRewardSettings.size(), 3u);
  const auto* gold = Settings::LeaguesTournament().GetRewardSettingsForTier(tournaments::LeagueTier::Gold);
  EXPECT_EQ(gold->rewards.at(0).position, 3);
  // The row whose rank is X is reported and does not keep rank 3 from being read.
  EXPECT_THAT(TakeWarnings(), Contains(HasSubstr("Could not parse league tier")));
}

TEST_F(CatalogOfFeatures, SellsBoostersFromTheLevelsAtWhichTheSettingsOpenThem) {
  Launch();
  const auto opens = [](rules::ItemType booster) { return Settings::Gameplay().BoosterAvailableAtLevel(booster); };
  // The levels are held both in the native catalog code and in the gameplay settings. Changing one
  // without the other fails here.
  EXPECT_EQ(opens(rules::ItemType::WildCard), native::BoosterLevels::wildcard);
  EXPECT_EQ(opens(rules::ItemType::ColorBombPreGameBooster), native::BoosterLevels::colourBomb);
  EXPECT_EQ(opens(rules::ItemType::UfoPreGameBooster), native::BoosterLevels::ufo);
  EXPECT_EQ(opens(rules::ItemType::Plus2PreGameBooster), native::BoosterLevels::plusTwo);
}

}  // namespace
}  // namespace economy
