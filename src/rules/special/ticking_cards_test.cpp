/*
 * Plays small levels to check what special cards do as turns pass and what an undo restores. Each
 * level lists its tableau cards, which the tests address by index, and then the stock, whose first
 * card opens the discard pile. An entry can also name the indices of the cards that it lies on.
 */
#include <gmock/gmock.h>

#include "rules/testing/test_game.h"

namespace rules {

namespace {

using testing::ElementsAre;

// The stock text starts at index 0 and ends with the card drawn next. Drawing 6S leaves 7S, 8S, 9S
// and two wildcards, of which the blast takes 9S, 8S and one wildcard.
TEST(Bomb, PassesOverOneBoosterAndItsUndoRebuildsTheStock) {
  TestGame game({{"KH", CardType::BombCard, 1}, {"KD"}}, "5S 6S 7S 8S 9S");
  StockPile& stock = game.Start().StockPile();
  stock.AddRangeAt(game->CardGenerator().CreateCards(CardType::WildCard, 2), 0);
  game->DrawACard();
  EXPECT_THAT(game.Left(), ElementsAre(1));
  EXPECT_EQ(game.Stock(), "WildCard 7S");
  game.Undo();
  EXPECT_EQ(game.Stock(), "WildCard WildCard 9S 8S 7S 6S");
  EXPECT_EQ(game.Card<BombCard>(0)->Timer(), 1);
}

// Clearing the hand brings the timer from 1 to 0, so the grab goes to QD. The blast has taken 7S
// from the stock, and only the lock, card 3, remains.
TEST(Bomb, AtZeroIsOutOfAStickyHandsReachAndGoesOffBeforeItsGrab) {
  TestGame game({{"KH", CardType::BombCard, 1}, {"6H", CardType::StickyHandCard}, {"QD"}, {.type = CardType::LockCard}},
                "5S 7S");
  game.Start();
  game.Clear(1);
  EXPECT_EQ(game.Pile(), "5S 6H QD");
  EXPECT_EQ(game.Stock(), "");
  EXPECT_THAT(game.Left(), ElementsAre(3));
}

// Clearing 6H uncovers all three cards. The conveyor steps from K to A at once, while the shifter
// and the shy card wait for the next draw. The shifter then goes down a rank and changes colour
// each turn: 2H, a black ace, a red king.
TEST(TickingCards, OnlyAConveyorMovesInTheTurnThatUncoversIt) {
  TestGame game({{"KH", CardType::ConveyorCard},
                 {"2H", CardType::ShifterCard, 0xD1},
                 {"9H", CardType::ShyCard},
                 {.face = "6H", .on = {0, 1, 2}}},
                "5S 7S 8S");
  game.Start();
  game.Clear(3);
  EXPECT_EQ(Shown(game.Card(0)), "AH");
  EXPECT_EQ(Shown(game.Card(1)), "2H");
  EXPECT_FALSE(HasActiveBlocker(game.Card(2)));
  game->DrawACard();
  EXPECT_EQ(Shown(game.Card(0)), "2H");
  EXPECT_THAT(Shown(game.Card(1)), testing::AnyOf("AC", "AS"));
  EXPECT_TRUE(HasActiveBlocker(game.Card(2)));
  game->DrawACard();
  EXPECT_THAT(Shown(game.Card(1)), testing::AnyOf("KH", "KD"));
}

// Clearing 6H takes the bomb from 3 to 1: one tick for the clear and one for the coin card
// beneath. 6H is a shifter too, yet keeps its face on the pile.
TEST(TickingCards, TheTurnOfACoinCardSparesTheCardThatUncoveredIt) {
  TestGame game({{.type = CardType::CurrencyRewardCard},
                 {"6H", CardType::ShifterCard, 0, {0}},
                 {.type = CardType::CurrencyRewardCard},
                 {"KH", CardType::BombCard, 3, {2}},
                 {"KD"}},
                "5S 7S");
  game.Start();
  game.Clear(1);
  EXPECT_EQ(game.Pile(), "5S 6H");
  ASSERT_EQ(game.Card<BombCard>(3)->Timer(), 1);
  // The bomb lies on the second coin card, which the hammer uncovers. That 7S is still in the
  // stock shows that no blast followed.
  game.Hammer(game.Card(3));
  EXPECT_EQ(game.Stock(), "7S");
  game.Undo();
  EXPECT_EQ(game.Card<BombCard>(3)->Timer(), 1);
}

// The clear with the wildcard only ends the hiding, so the pile still shows 5S alone. After 7S is
// drawn, 6H is playable, where a shy card would otherwise have been free to hide again.
TEST(Shy, AWildcardEndsItsHidingForGood) {
  TestGame game({{"6H", CardType::ShyCard, 1}}, "5S 7S");
  game.Start();
  EXPECT_FALSE(game.Clear(0));
  game->PlayAWildcard();
  ASSERT_TRUE(game.Clear(0));
  EXPECT_EQ(game.Pile(), "5S");
  game->DrawACard();
  EXPECT_TRUE(game->CanBeActivated(game.Card(0)));
}

// No 6 fits on 9S, but each drawn 5 makes the unlocked ones playable: two of three cards at first,
// then one of two. The last card is left without a lock, for which the text is "-".
TEST(MovingLock, HopsEachTurnTheSameWayAfterAnUndoAndLeavesTheLastCard) {
  TestGame game({{"6H", CardType::MovingLockCard}, {"6D", CardType::MovingLockCard}, {"6C", CardType::MovingLockCard}},
                "9S 5S 5D 5C");
  game.Start();
  const auto locked = [&] { return Shown(game->Tableau().Find(HasActiveBlocker)); };
  const std::string first = locked();
  game->DrawACard();
  const std::string second = locked();
  EXPECT_NE(second, first);
  game.Undo();
  EXPECT_EQ(locked(), first);
  game->DrawACard();
  EXPECT_EQ(locked(), second);
  for (const size_t playable : {2u, 1u}) {
    ASSERT_EQ(game->GetAllCardsThatCanBeActivated().size(), playable);
    game->ClearACard(game->GetAllCardsThatCanBeActivated().front());
    game->DrawACard();
  }
  EXPECT_EQ(locked(), "-");
}

}  // namespace

}  // namespace rules
