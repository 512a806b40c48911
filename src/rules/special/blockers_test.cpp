/*
 * Checks how cards that block or bind others give way: to a fitting card, a key, a hammer, a held
 * card or a partner. Each test deals a small table, makes a few moves and reads the pile, the
 * slots that are left or the state of a blocker. Several also undo a move, because the blocker has
 * to return to its earlier state together with the cards.
 */
#include <gmock/gmock.h>

#include "rules/testing/test_game.h"

namespace rules {

namespace {

using testing::ElementsAre;

TEST(Liquorice, UsesUpTheCardThatItFitsForEachLayer) {
  TestGame game({{"6H", CardType::LiquoriceCard, 2}}, "5S 7S 5D");
  game.Start();
  // Two layers take two clears. 6H fits 5S, which is used up and makes way for 7S, and then 7S
  // makes way for 5D. The third clear moves the card itself.
  for (const std::string pile : {"7S", "5D", "5D 6H"}) {
    game.Clear(0);
    EXPECT_EQ(game.Pile(), pile);
  }
}

TEST(Chocolate, OnlyTheLeftmostThatWasUncoveredMelts) {
  const Place chocolate{.type = CardType::ChocolateCard, .condition = ActivationCondition::AnyHeart};
  TestGame game({chocolate, chocolate, chocolate, {.face = "6H", .on = {0}}}, "5S");
  game.Start();
  game.Clear(3);
  // Card 0 is uncovered only by this clear, so it does not count. Of cards 1 and 2, which lay open
  // before, the left one melts.
  EXPECT_TRUE(HasActiveBlocker(game.Card(0)));
  EXPECT_FALSE(HasActiveBlocker(game.Card(1)));
  EXPECT_TRUE(HasActiveBlocker(game.Card(2)));
}

TEST(Keys, OpenEveryLockOfTheirColourAlsoByHammerFromBelow) {
  TestGame game({{{}, CardType::KeyCard, 1},
                 {.on = {0}},
                 {{}, CardType::LockCard, 1},
                 {{}, CardType::LockCard, 1},
                 {{}, CardType::LockCard, 2}},
                "5S");
  game.Start();
  EXPECT_FALSE(game.Clear(0));
  // The key is covered and cannot be cleared by hand, but hammering a lock of its colour uses it
  // all the same. Lock 3 opens along with lock 2.
  game.Hammer(game.Card(2));
  EXPECT_THAT(game.Left(), ElementsAre(1, 4));
  // No key of this colour is on the table, so the hammer removes the lock alone.
  game.Hammer(game.Card(4));
  EXPECT_THAT(game.Left(), ElementsAre(1));
}

TEST(MultiLock, ForgetsARequisiteThatItsOwnCoverHadMet) {
  TestGame game({{.type = CardType::MultiLockCard,
                  .requisites = {{MultiLockRequisiteType::Hearts}, {MultiLockRequisiteType::N6}}},
                 {.face = "6H", .on = {0}},
                 {}},
                "5S");
  game.Start();
  for (int round = 0; round < 2; ++round) {
    // 6H is both a heart and a six, so the clear that uncovers the lock also meets its two
    // requisites and the lock leaves at once. The second round checks that the undo has put them
    // back.
    game.Clear(1);
    EXPECT_THAT(game.Left(), ElementsAre(2));
    game.Undo();
  }
}

TEST(MultiLock, ItsBombFillsTheFirstEmptySlotsWithPenaltyCards) {
  TestGame game({{"6S"},
                 {"7S"},
                 {.type = CardType::MultiLockCardWithBomb, .data = 2, .requisites = {{MultiLockRequisiteType::K}}}},
                "5S");
  game.Start();
  game.Clear(0);
  game.Clear(1);
  // Two clears without a king set off the bomb. The lock is gone, and slots 0 and 1, which the
  // clears had emptied, hold penalty cards.
  EXPECT_THAT(game.Left(), ElementsAre(0, 1));
  // This takes back the clear of 7S along with the explosion and the penalty cards. The first
  // clear stands, so the bomb has one turn left.
  game.Undo();
  EXPECT_THAT(game.Left(), ElementsAre(1, 2));
  EXPECT_EQ(game.Card<MultiLockCardWithBomb>(2)->Bomb()->CurrentTurnsToExplode(), 1);
}

TEST(Flying, LandsOnTopByGroupAndEachUndoRestoresTheFaceBeforeThatFlight) {
  TestGame game({{"6H", CardType::FlyingCard, 2},
                 {"QD", CardType::LocationCard, 0},
                 {"9C", CardType::LocationCard, 4},
                 {.face = "KD", .on = {2}}},
                "5S 8S 2S");
  Tableau& tableau = game.Start().Tableau();
  game.Clear(0);
  // The first flight goes to the location 9C and takes its face. It lands above KD, which already
  // lies on 9C, hence layer 2.
  EXPECT_EQ(Shown(game.Card(0)), "9C");
  EXPECT_FALSE(tableau.IsOnTop(game.Card(3)));
  EXPECT_EQ(tableau.GetSlot(0).Layer, 2);
  game.Clear(0);
  // The second flight goes to QD, which frees KD again.
  EXPECT_EQ(Shown(game.Card(0)), "QD");
  EXPECT_TRUE(tableau.IsOnTop(game.Card(3)));
  game.Undo();
  // Each flight has to remember the face before it. Keeping just the first face would show 6H
  // here.
  EXPECT_EQ(Shown(game.Card(0)), "9C");
  game.Undo();
  EXPECT_EQ(Shown(game.Card(0)), "6H");
}

TEST(Gate, IsOpenWhileACardOfItsColourIsHeld) {
  TestGame game({{"2C"},
                 {.face = "6S", .on = {0}},
                 {.type = CardType::HoldSlotGateCard, .on = {0, 1}, .condition = ActivationCondition::AnyRedCard}},
                "9S 5D");
  game.Start().DrawACard();
  // 6S would fit the open 5D, but the gate is shut until a red card is held.
  EXPECT_FALSE(game.Clear(1));
  EXPECT_TRUE(game->HoldSlot().ShouldBePlayed());
  game->Hold();
  ASSERT_TRUE(game.Clear(1));
  // Clearing 6S used up the held 5D, so the gate shuts again. 2C now faces up but still lies
  // beneath the gate.
  EXPECT_EQ(game.Card<HoldSlotGateCard>(2)->State(), HoldSlotGateState::Locked);
  EXPECT_TRUE(game.Card(0)->IsFacingUp());
  EXPECT_FALSE(game->Tableau().IsOnTop(game.Card(0)));
}

TEST(Gate, ClosesWhenTheHeldCardIsHammeredAndOpensAgainAtTheUndo) {
  TestGame game({{"6S"}, {.type = CardType::HoldSlotGateCard, .on = {0}, .condition = ActivationCondition::AnyRedCard}},
                "9S 5D");
  game.Start().DrawACard();
  game->Hold();
  game.Hammer(game->HoldSlot().CurrentlyHeldCard(), true);
  // The held card left without being played, and the gate has to notice that too.
  EXPECT_EQ(game.Card<HoldSlotGateCard>(1)->State(), HoldSlotGateState::Locked);
  EXPECT_FALSE(game->Tableau().IsOnTop(game.Card(0)));
  game->UndoLastAction();
  EXPECT_EQ(game.Card<HoldSlotGateCard>(1)->State(), HoldSlotGateState::Unlocked);
  EXPECT_TRUE(game->Tableau().IsOnTop(game.Card(0)));
}

TEST(Squatter, PushesTheHeldCardOutAndLeavesAfterThreeClearsInARow) {
  TestGame game({{.type = CardType::HoldSlotSquatterCard}, {.face = "6H", .on = {0}}, {"7H"}, {"8H"}, {"9H"}, {"2C"}},
                "KS 5S");
  game.Start().Hold();
  game.Clear(1);
  // Clearing 6H uncovers the squatter, which takes the hold slot. The held KS goes onto the pile
  // beneath 6H.
  EXPECT_EQ(game.Pile(), "5S KS 6H");
  // Both stock cards were already drawn, so these three were added by the same move.
  EXPECT_EQ(game->StockPile().Count(), 3);
  for (const int slot : {2, 3, 4}) {
    // Checked before each clear, so the slot must stay shut after two of them and open only with
    // the third.
    EXPECT_FALSE(game->HoldSlot().IsEnabled());
    game.Clear(slot);
  }
  EXPECT_TRUE(game->HoldSlot().IsEnabled());
}

TEST(Squatter, LeavesTheHeldCardAndNotTheHammerOnThePile) {
  TestGame game({{.type = CardType::HoldSlotSquatterCard}, {.face = "6H", .on = {0}}, {"7H"}}, "KS 5S");
  game.Start().Hold();
  game.Hammer(game.Card(1));
  // The hammered 6H does not reach the pile either, so KS lies directly on 5S.
  EXPECT_EQ(game.Pile(), "5S KS");
}

TEST(Linked, NeedsBothCardsUncoveredAndTakesItsPartnerAlong) {
  TestGame game(
      {{"6H", CardType::LinkedCard}, {"KD", CardType::LinkedCard}, {.type = CardType::PlusCard, .on = {1}}, {"2C"}},
      "5S");
  game.Start();
  // 6H fits 5S, but its partner KD is still covered by the plus card.
  EXPECT_FALSE(game.Clear(0));
  game.Clear(2);
  ASSERT_TRUE(game.Clear(0));
  // KD does not fit 6H and comes along only because it is linked.
  EXPECT_EQ(game.Pile(), "5S 6H KD");
  game->Hold();
  // KD is the held card now and its partner is on the pile. The hammer must still empty the slot.
  game.Hammer(game.Card(1), true);
  EXPECT_TRUE(game->HoldSlot().IsEmpty());
}

}  // namespace

}  // namespace rules
