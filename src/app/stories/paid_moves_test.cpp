/*
 * Checks when a move in a level costs coins and when a tap must cost nothing. The tests bring a
 * level to the point where a purchase is possible, often an empty stock, and then tap too often,
 * too early, during a long frame or with nothing to pay with, comparing coins or moves before and
 * after. Some taps go through the finger at a spot remembered from before, others are published
 * straight on the event bus, which skips the widgets. The last test looks at the price of entry
 * instead.
 */
#include <gmock/gmock.h>

#include "app/testing/scripted_player.h"
#include "board/mat/mat_cursor_controller.h"
#include "board/mat/mat_events.h"
#include "board/piles/stock_pile_controller.h"
#include "contracts/rewards/periodic_reward_service.h"
#include "contracts/session/control_events.h"
#include "contracts/session/level_events.h"
#include "contracts/session/level_session.h"
#include "engine/core/loop.h"
#include "engine/input/input.h"
#include "engine/testing/finger.h"
#include "levels/data/level_data.h"
#include "levels/ftue_service.h"
#include "ui/tooltips/tooltip_view.h"

namespace app {
namespace {

using levels::Admittance;
using rules::ItemType;

class PaidMoves : public Story {
 protected:
  void DrawTheLastCard() {
    while (!Rules().StockPile().IsEmpty()) Draw();
  }
  // Undos count as moves of their own here, so a paid undo raises the number by one like the other
  // purchases.
  static int Moves() { return Rules().ActionsCountIncludingUndo(); }

  // The tooltip, or else the popup.
  static engine::Ref<engine::SceneObject> WhatHasOpened() {
    const auto tooltip = engine::SceneObject::FindFirst<ui::TooltipView>();
    return tooltip ? &tooltip->Owner() : ui::PopupManager::Instance().BottomMostPopupRoot().Get();
  }
};

TEST_F(PaidMoves, MoreCardsAreOfferedWhileTheStockIsEmptyAtAPriceThatRises) {
  StartInLevel(14);
  int timesOutOfCards = 0;
  const auto counting = Services::EventBus().Listen<session::OutOfCardsEvent>([&] { ++timesOutOfCards; });
  EXPECT_FALSE(CanTap("BuyCardsButton"));

  isInAHurry = true;
  DrawTheLastCard();
  // The offer comes up after a delay; ten frames after the last card it must not be there yet.
  Step(10);
  EXPECT_FALSE(CanTap("BuyCardsButton")) << "A tap too many on the stock must not buy";
  const int64_t price = Rules().BuyNewCardsCost().Currency().Amount();
  WaitToSee(std::to_string(price));
  const int64_t coins = Coins();
  BuyMoreCards();
  EXPECT_EQ(Coins(), coins - price);
  EXPECT_FALSE(Rules().StockPile().IsEmpty());
  EXPECT_FALSE(CanTap("BuyCardsButton"));
  EXPECT_EQ(timesOutOfCards, 1);

  DrawTheLastCard();
  EXPECT_GT(Rules().BuyNewCardsCost().Currency().Amount(), price);
  WaitToSee(std::to_string(Rules().BuyNewCardsCost().Currency().Amount()));
  EXPECT_EQ(timesOutOfCards, 2);
}

TEST_F(PaidMoves, WhoTapsOnAfterTheLastCardOrAFreeUndoPaysNothing) {
  StartAtHome(76);
  for (const int32_t multiplier : {1, 4}) {
    for (const float pause : {0.1f, 0.35f, 0.85f}) {
      SCOPED_TRACE(testing::Message() << pause << " s at x" << multiplier);
      JumpIntoLevel(76, {.multiplier = multiplier});
      while (Rules().StockPile().Count() > 1) Draw();
      // A purchase that was undone has left one.
      Give(ItemType::ExtraCards, 0);
      const int64_t coins = Coins();
      // Taken while the last card still lies there; once the stock is empty there is no top card
      // to point at.
      const engine::Vec2 stock = *Mat().Cursor().PointOn(*Mat().StockPile().TopCardController());
      // The first tap draws the last card and the other nine must buy nothing. Nine taps at 0.85 s
      // last 7.65 s, while one second of quiet is enough for a purchase below, so the wait has to
      // start anew with each tap.
      for (int taps = 0; taps < 10; ++taps) {
        Run(pause);
        engine::Finger::Tap(stock);
      }
      EXPECT_TRUE(Rules().StockPile().IsEmpty());
      EXPECT_EQ(Coins(), coins);

      Run(1);
      engine::Finger::Tap(stock);
      WaitForRest();
      const int64_t coinsLeft = Coins();
      EXPECT_FALSE(Rules().StockPile().IsEmpty());
      EXPECT_LT(coinsLeft, coins);

      Tap("UndoButton/Price");
      Run(0.2f);
      // A second tap 0.2 s after the first undo, where the price stands now. It must be ignored:
      // one undo is counted and no coins go.
      engine::Finger::Tap(*engine::SceneObject::FindNamed("UndoButton")->Find("Price"));
      Run(0.2f);
      EXPECT_EQ(Coins(), coinsLeft);
      EXPECT_EQ(Rules().NumberOfTimesUndoUsed(), 1);
      Undo();
      Undo();
      // The first undo was free, so at least one of these two has to be paid.
      EXPECT_LT(Coins(), coinsLeft);
    }
  }
}

TEST_F(PaidMoves, WhoTapsOnWhileTheComputerHangsOrHoldsAFreeUndoPaysNothing) {
  using engine::RawEvent;
  const auto tapWhileItHangs = [](engine::Vec2 spot) {
    // Two full taps queue up and are all read in one frame of 1.5 s, as after a hang.
    for (const auto kind : {RawEvent::Down, RawEvent::Up, RawEvent::Down, RawEvent::Up}) {
      engine::Input::Feed({kind, spot});
    }
    engine::Loop::Step(1.5f);
    Run(0.2f);
  };
  StartInLevel(76);
  while (Rules().StockPile().Count() > 1) Draw();
  const int64_t coins = Coins();
  const engine::Vec2 stock = *Mat().Cursor().PointOn(*Mat().StockPile().TopCardController());
  engine::Finger::Tap(stock);
  Run(0.3f);
  tapWhileItHangs(stock);
  EXPECT_TRUE(Rules().StockPile().IsEmpty());
  EXPECT_EQ(Coins(), coins);

  BuyMoreCards();
  const int64_t coinsLeft = Coins();
  const engine::Vec2 undo = engine::Finger::PointOn(*engine::SceneObject::FindNamed("UndoButton")->Find("Price"));
  // A press held for 1.1 s, a tap, and two more taps in one frame lift the finger four times, yet
  // one free undo is all that may come of it.
  engine::Finger::Press(undo);
  Run(1.1f);
  engine::Finger::Release();
  engine::Finger::Tap(undo);
  tapWhileItHangs(undo);
  EXPECT_EQ(Rules().NumberOfTimesUndoUsed(), 1);
  EXPECT_EQ(Coins(), coinsLeft);
}

TEST_F(PaidMoves, AnOwnedItemPaysBeforeCoinsAndWithoutEitherNothingHappens) {
  const struct {
    ItemType item;
    std::function<void()> ask;
  } moves[] = {
      {ItemType::Undo, [] { Services::EventBus().Publish(session::UIUndoButtonPressedEvent{}); }},
      {ItemType::ExtraCards, [] { Services::EventBus().Publish(session::BuyMoreCardsClickedEvent{}); }},
      {ItemType::WildCard, [] { Services::EventBus().Publish(board::CardInWildcardSpotClickedEvent{}); }},
      {ItemType::Lollipop, [] { Services::EventBus().Publish(board::CardInLollipopSpotClickedEvent{}); }},
  };
  // Past the one-time gift, and with no free coins waiting.
  StartAtHome(43);
  Services::PeriodicReward().CollectReward();
  for (const auto& move : moves) {
    SCOPED_TRACE(base::TextOf(move.item));
    JumpIntoLevel(43, {.coins = 0});
    DrawTheLastCard();
    const int before = Moves();
    move.ask();
    EXPECT_EQ(Moves(), before);
    WaitToSee("Not enough coins");
    EXPECT_FALSE(Sees("Shop"));

    // The purse is still empty, so the item alone can pay for the move that follows.
    Give(move.item, 1);
    move.ask();
    EXPECT_EQ(Moves(), before + 1);
  }
}

TEST_F(PaidMoves, ADoubleClickOnABoosterThatCannotBePaidLeavesOpenWhatItOpens) {
  using board::CardMatLocation;
  const auto click = [](engine::Vec2 spot) {
    engine::Finger::Press(spot);
    Run(0.1f);
    engine::Finger::Release();
  };
  StartAtHome(52);
  // The order matters: the second row needs the free coins still waiting, and they are collected
  // before the third, which then opens a tooltip at the same level 52.
  for (const auto& [level, name] : {std::pair{31, "CoinsGift"}, {52, "OutOfCoins"}, {52, "Tooltip"}}) {
    if (name == std::string_view("Tooltip")) Services::PeriodicReward().CollectReward();
    JumpIntoLevel(level, {.coins = 0});
    for (const auto place : {CardMatLocation::WildcardSpot, CardMatLocation::LollipopSpot}) {
      const auto card = Mat().FindFirstOrDefault([place](const auto& each) { return each.MatLocation() == place; });
      const engine::Vec2 spot = *Mat().Cursor().PointOn(*card);
      for (const float pause : {0.02f, 0.2f, 0.4f}) {
        SCOPED_TRACE(testing::Message() << name << " by " << base::TextOf(place) << " after " << pause << " s");
        click(spot);
        Run(pause);
        const auto opened = WhatHasOpened();
        ASSERT_TRUE(opened);
        EXPECT_THAT(opened->Name(), testing::StartsWith(name));
        click(spot);
        Run(0.6f);
        // The first half is needed because a reference to something closed is null, and null would
        // equal the nothing that is open then.
        EXPECT_TRUE(opened && WhatHasOpened() == opened);
        // The gift is followed by what there is without it.
        while (WhatHasOpened()) {
          engine::Finger::Tap(engine::Vec2(5));
          Run(1);
        }
      }
    }
  }
}

TEST_F(PaidMoves, NoTapCountsWhileTheCardsAreDealt) {
  StartAtHome(31);
  Services::LevelSession().PlayNextLevel(std::make_shared<levels::StartingGameOptions>());
  Await("the level", IsInLevel);
  const int64_t coins = Coins();
  // Sent during the deal, where they must be dropped and not kept for later. A draw that counted
  // would leave 2 cards on the discard pile instead of 1.
  Services::EventBus().Publish(board::CardInDeckClickedEvent{});
  Services::EventBus().Publish(session::BuyMoreCardsClickedEvent{});
  WaitForTheDeal();
  EXPECT_EQ(Rules().DiscardPile().Count(), 1);
  EXPECT_EQ(Coins(), coins);
}

TEST_F(PaidMoves, TheEntryIsPaidInTheCheapestWayThatThePlayerHas) {
  StartAtHome(31);
  const auto admittance = [] { return Services::AdmittanceCalculator().Determine(); };
  EXPECT_EQ(admittance(), Admittance::EntryFee);
  Give(ItemType::FreeEntry, 1);
  EXPECT_EQ(admittance(), Admittance::FreeEntryTicket);
  // Each condition is added on top of those before, which are left in place, so every answer also
  // shows what outranks what.
  Services::LevelProgression().LevelData()->Type = rules::LevelType::Bonus;
  EXPECT_EQ(admittance(), Admittance::IsBonusLevel);
  Services::Ftue().Flags().SkipPlayLevelPopup = true;
  EXPECT_EQ(admittance(), Admittance::SkipPlayLevelPopup);
}

}  // namespace
}  // namespace app
