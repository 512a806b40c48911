#include <gmock/gmock.h>

#include "app/testing/scripted_player.h"
#include "economy/settings/economy_settings.h"

namespace app {
namespace {

using FirstLevels = Story;

TEST_F(FirstLevels, ANewPlayerIsLedStraightIntoLevel1WithTheStartingCoinsAndWinsIt) {
  Launch();
  WaitForTheDeal();
  EXPECT_EQ(Coins(), Settings::Economy().startingBalance);
  EXPECT_TRUE(PlayOn());
  CollectTheRewards();
  EXPECT_EQ(LevelOrdinal(), 2);
  EXPECT_GT(Coins(), Settings::Economy().startingBalance);
}

}  // namespace
}  // namespace app
