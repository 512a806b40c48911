/*
 * Wins a level with a lollipop on the last card and stops where the rules have won but their
 * events are still held back. From there one test kills the game and launches it again, and the
 * other lets the show run to its end. Either way the last card has to count for the quests exactly
 * once, from 3 to 4.
 */
#include <gmock/gmock.h>

#include "app/testing/regular_player.h"
#include "features/quests/quests_service.h"
#include "features/troll_hunt/testing/hunter.h"
#include "features/troll_hunt/troll_service.h"

namespace whole_game {
namespace {

// The lollipop holds the rules' events back until it has hit.
class WinUnderAShow : public app::RegularPlayer {
 protected:
  static constexpr int32_t collectedBefore = 3;
  static constexpr int32_t levelsToHunt = 4;

  void WinWithALollipop() {
    StartAtHome(53, {.features = {"quests", "dice", "troll_hunt"}});
    troll_hunt::LureTheTroll(levelsToHunt);
    JumpIntoLevel(53);
    while (Rules().Tableau().GetRemainingCards().size() > 1) {
      if (!PlayAMove()) BuyMoreCards();
    }
    // Set only now, with one card left, because the moves before may have changed the count.
    Services::Quests().CollectedInGameplay = collectedBefore;
    PlayALollipop();
    isInAHurry = true;
    UseTheBoosterOn(Rules().Tableau().GetRemainingCards().front());
    Step();
    ASSERT_TRUE(HasWon());
    ASSERT_TRUE(Mat().Stalling().IsEventStallingActivated());
  }
};

TEST_F(WinUnderAShow, TheFeaturesHaveTheirShareAfterAKill) {
  WinWithALollipop();
  Kill();
  Launch();
  EXPECT_EQ(LevelOrdinal(), 54);
  EXPECT_THAT(Owned(rules::ItemType::Dices), testing::AnyOf(2, 3, 5));
  EXPECT_EQ(Services::Quests().ActiveCycle().amountCollected, collectedBefore + 1);
  EXPECT_EQ(Services::CatchTheTroll().Hunt().targetDistanceLeft, levelsToHunt);
}

TEST_F(WinUnderAShow, TheLastCardDoesNotCountAgainWhenItIsShown) {
  WinWithALollipop();
  WaitForRest();
  EXPECT_EQ(Services::Quests().CollectedInGameplay, collectedBefore + 1);
}

}  // namespace
}  // namespace whole_game
