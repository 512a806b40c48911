/*
 * Records a played level as JSON, plays it again and compares the boards. The first test makes
 * many kinds of move, replays them, and then checks that winning the replay changes neither level
 * nor coins. The second covers games that cannot be recorded and texts that cannot be replayed.
 * Boards are compared as lists of strings, which stay valid after the level they describe is gone.
 */
#include "session/replay.h"

#include <gmock/gmock.h>

#include "app/game_facts.h"
#include "app/testing/scripted_player.h"
#include "board/testing/rest_check.h"
#include "contracts/session/control_events.h"
#include "economy/inventory/cache_service.h"
#include "levels/ftue_service.h"

namespace app {
namespace {

using session::ReplayUtilities;
using testing::Contains;
using testing::HasSubstr;

class Replay : public Story {
 protected:
  // Top to bottom and pile by pile.
  static std::vector<std::string> Board() {
    std::vector<std::string> cards;
    // The name of the pile is part of each entry, so a card that lies in the wrong pile makes the
    // boards differ.
    for (const auto& card : Rules().Tableau().GetRemainingCards()) cards.push_back("tableau " + card->ToString());
    for (const auto& card : Rules().StockPile()) cards.push_back("stock " + card->ToString());
    for (const auto& card : Rules().DiscardPile()) cards.push_back("discarded " + card->ToString());
    cards.push_back("held " + rules::TextOf(Rules().HoldSlot().CurrentlyHeldCard()));
    return cards;
  }

  // As the error popup does with the text on the clipboard.
  void Watch(const std::string& json) {
    // Throws on a text that cannot be replayed, before anything is awaited. Otherwise the old
    // level must be gone first, or the wait for the deal could be met by the board that is still
    // open.
    ErrorReportSource().ReplayGame(json);
    Await("the level to be left", [] { return !IsInLevel(); });
    WaitForTheDeal();
  }
};

TEST_F(Replay, EndsOnTheSameBoardAndItsWinPaysNothing) {
  StartInLevel(14, {.seed = 77});
  // A player's very first bought cards are kinder than all later ones.
  Services::Ftue().SetHasEgpBeenUsed(true);
  for (int move = 0; move < 6; ++move) PlayAMove();
  Undo();
  Draw();
  // Holds a card only if none is held, so that UnHold has one to release in either case.
  if (Rules().HoldSlot().IsEmpty()) Hold();
  UnHold();
  PlayAWildcard();
  PlayAMove();
  while (!Rules().StockPile().IsEmpty()) Draw();
  BuyMoreCards();
  PlayAMove();
  Hold();
  const std::vector<std::string> board = Board();
  const int moves = Rules().ActionsCountIncludingUndo();
  const std::string json = ReplayUtilities::GetJsonReplayForCurrentGame();
  // The level is counted from 0 in the JSON, so level 14 is written as 13.
  EXPECT_THAT(json, testing::MatchesRegex(R"(\{"Seed":77,"LevelIndex":13,"LevelDataName":"[^"]*","UserActions":\[)"
                                          R"(\{"Type":.,"TypeName":"[^"]*","CardId":[0-9]+,"CardToString":.*)"));

  Watch(json);
  // The replay has only been dealt so far. A difference here proves that the later match comes
  // from playing the moves.
  EXPECT_NE(Board(), board);
  // Allows a second for each action, undo included, and two to spare.
  Run(static_cast<float>(moves + 2));
  EXPECT_EQ(Board(), board);
  EXPECT_THAT(board::CheckAtRest(Mat()), testing::IsEmpty());

  const int64_t coins = Coins();
  Services::EventBus().Publish(session::CheatWinGameEvent{});
  WaitForHome();
  EXPECT_EQ(LevelOrdinal(), 14);
  EXPECT_EQ(Coins(), coins);

  const auto purse = [] { return Services::Cache().GetCache(rules::CurrencyType::Coins).Amount(); };
  // Without coins in the cache the last check would hold even if nothing had been cleared.
  ASSERT_GT(purse(), 0);
  JumpIntoLevel(14);
  EXPECT_EQ(purse(), 0);
}

TEST_F(Replay, WhatCannotBeWrittenDownOrPlayedAgainSaysSoAndLeavesTheLevelOpen) {
  StartAtHome(31);
  EXPECT_THROW(ReplayUtilities::GetReplayForCurrentGame(), base::InvalidOperationError);

  JumpIntoLevel(31);
  Rules().PlayALollipopCard();
  EXPECT_THROW(ReplayUtilities::GetReplayForCurrentGame(), base::NotImplementedError);
  // The Try form reports the same unsupported move by an empty result instead of an exception.
  EXPECT_FALSE(ReplayUtilities::TryGetReplayForCurrentGame());
  EXPECT_THROW(Watch("no replay"), base::Error);
  EXPECT_THROW(Watch(R"({"LevelIndex":-5})"), base::Error);
  // Both bad texts were refused before the running level was left.
  EXPECT_TRUE(IsInLevel());

  Watch(R"({"Seed":1,"LevelIndex":30,"UserActions":[{"Type":0,"CardId":999,"CardToString":"Joker"},{"Type":4}]})");
  Run(4);
  // A card that the board lacks does not make Watch throw. The replay starts and the error is
  // reported while it plays.
  EXPECT_THAT(TakeErrors(), Contains(HasSubstr("Card not found: 999, Joker")));
  EXPECT_EQ(Rules().DiscardPile().Count(), 1);
}

}  // namespace
}  // namespace app
