#include <fmt/core.h>
#include <gmock/gmock.h>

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

// The parameter seeds the player's whims. With --gtest_random_seed=N other people play.
class LongSoak : public RegularPlayer, public testing::WithParamInterface<int> {};

TEST_P(LongSoak, ANewPlayerComesToTheEndOfTheLevels) {
  constexpr int lastLevel = 120;
  whims = base::Random(GetParam() + 1000 * GTEST_FLAG_GET(random_seed));
  Prepare({.lessons = {all}});
  Launch();
  WaitForTheDeal();
  for (int level = 1; level <= lastLevel && !HasFailure(); ++level) {
    ASSERT_NO_THROW(WinTheNextLevel()) << "Level " << level;
    ASSERT_THAT(TakeErrors(), testing::IsEmpty()) << "Level " << level;
  }
  WaitToSee("Coming soon");
  for (const char* what :
       {"takes a booster", "undoes a move", "buys cards", "gives up", "tries again", "opens the chest",
        "waits for free coins", "changes a setting at home", "comes back offline"}) {
    EXPECT_TRUE(diary.contains(what)) << "This player never " << what;
  }
  for (const auto& [what, times] : diary) fmt::print("{:5} times: {}\n", times, what);
}

INSTANTIATE_TEST_SUITE_P(, LongSoak, testing::Range(1, 5), testing::PrintToStringParamName());

}  // namespace
}  // namespace app
