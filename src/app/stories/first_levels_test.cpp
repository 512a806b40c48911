#include "app/testing/regular_player.h"
#include "economy/settings/economy_settings.h"

namespace app {
namespace {

using FirstLevels = RegularPlayer;

TEST_F(FirstLevels, ANewPlayerWinsThreeWithRestartsInBetweenAndLosesNoCoin) {
  Launch();
  WaitForTheDeal();
  EXPECT_EQ(Coins(), Settings::Economy().startingBalance);
  for (const Break how : {Break::RestartInPlace, Break::Kill, Break::Quit}) {
    WinTheNextLevel();
    TakeABreak(how, /*comesBackOffline=*/how == Break::Kill);
  }
  EXPECT_EQ(LevelOrdinal(), 4);
}

TEST_F(FirstLevels, ARestartWhileTheRewardsAreHandedOutLosesNone) {
  Launch();
  WaitForTheDeal();
  for (const float seconds : {0.3f, 0.6f, 0.9f}) {
    if (IsAtHome()) PlayTheNextLevel();
    PlayToTheWin();
    Tap("CollectButton");
    Run(seconds);
    TakeABreak(Break::RestartInPlace);
  }
}

}  // namespace
}  // namespace app
