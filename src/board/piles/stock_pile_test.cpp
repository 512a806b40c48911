/*
 * Checks the stock pile on a running board: the payout at the end of a won game, bomb warnings and
 * the arrival of added cards. The tests change the rules and publish events as a game would, then
 * let time run and look at the views, the coins or the events that follow. Most of the expected
 * numbers follow from the stock size chosen by PlayWithStock and the coin worth set by
 * SetWorthOfRegularCard.
 */
#include <gmock/gmock.h>

#include "board/piles/stock_pile_controller.h"
#include "board/testing/board_fixture.h"
#include "board/testing/coin_counter.h"
#include "economy/inventory/cache_service.h"
#include "economy/settings/economy_settings.h"
#include "rules/cards/lollipop_card.h"
#include "rules/cards/regular_card.h"
#include "rules/cards/wildcard.h"
#include "rules/events/events.h"

namespace board {
namespace {

using namespace engine;
using namespace rules;
using testing::ElementsAre;
using testing::IsEmpty;

class StockPileTest : public BoardTest {
 protected:
  void PlayWithStock(int count) {
    levels::LevelData level = ShippedLevel(31);
    // Replaces the level's own stock size, so that the expected values do not depend on the
    // level's data.
    level.StockPileCount = count;
    Play(level);
  }

  void PutAtBottom(const CardPtr& card) {
    // The card goes into the rules before the event is published, since the controller looks up
    // its index there. The Boosters origin takes the branch without an intro.
    Rules().StockPile().AddAt(card, 0);
    context.Publish(CardsAddedToStockPileEvent({card}, CardRewardOrigin::Boosters));
  }

  static void SetWorthOfRegularCard(float coins) {
    // The factor is relative to the cost of starting a game, so dividing by that cost gives back
    // the wanted number of coins per card.
    economy::EconomySettings& economy = Settings::Economy();
    economy.LevelWonRewardPerRegularStockPileCardFactor =
        coins / static_cast<float>(economy.GetGameStartCost().Amount());
  }

  StockPileController& Stock() { return Mat().StockPile(); }
};

TEST_F(StockPileTest, CashesItsCardsInOneByOne) {
  PlayWithStock(3);
  SetWorthOfRegularCard(15);
  const Ref<CoinCounter> counter = SceneObject::Create("Counter")->Add<CoinCounter>();
  bool wasIgnoring = false;
  const auto done = Stock().PlayEndGameSequence({45, 100, false, [&] { wasIgnoring = counter->isIgnoring; }});
  // The whole sum of 3 * 15 = 45 is in the cache as soon as the call returns, before a single card
  // has been cashed in.
  EXPECT_EQ(Services::Cache().GetCache(CurrencyType::Coins).Amount(), 45);
  // The counter has to ignore that deposit, or it would show the coins before the cards bring them
  // in.
  EXPECT_TRUE(wasIgnoring && !counter->isIgnoring);

  ASSERT_TRUE(RunUntil([&] { return done.IsSuccess(); }, 4));
  // From 100, each card adds 15. The order in between is left open, but the last value shown must
  // be the total.
  EXPECT_THAT(counter->shown, testing::UnorderedElementsAre(115, 130, 145));
  EXPECT_EQ(counter->shown.back(), 145);
  for (const CardPtr& card : Rules().StockPile()) EXPECT_FALSE(ViewOf(card).Owner().IsActive());
}

TEST_F(StockPileTest, ACardOfAnUnlistedKindIsWorthNothingAndTheWinGoesOn) {
  PlayWithStock(2);
  const auto lollipop = std::make_shared<LollipopCard>(CardId{900}, false);
  PutAtBottom(lollipop);
  // A kind without a listed reward gives zero, and the sequence below must still come to its end.
  EXPECT_EQ(GetCardReward(lollipop), 0);
  EXPECT_GT(GetCardReward(Wildcard({901}, false)), GetCardReward(Rules().StockPile().TopCard()));
  const auto done = Stock().PlayEndGameSequence();
  EXPECT_TRUE(RunUntil([&] { return done.IsSuccess(); }, 4));
}

TEST_F(StockPileTest, AWinOnTheLastCardIsGivenItsMoment) {
  PlayWithStock(1);
  TapStock();
  const auto done = Stock().PlayEndGameSequence({.isSuperSugarRush = true});
  // superSugarRushAnimationDelay defaults to 2, so the sequence is still waiting at 1.9 seconds
  // and done at 2.1, although the stock is empty.
  Run(1.9f);
  EXPECT_FALSE(done.IsDone());
  Run(0.2f);
  EXPECT_TRUE(done.IsSuccess());
}

TEST_F(StockPileTest, BombWarningsPassOverBoosters) {
  PlayWithStock(4);
  PutAtBottom(std::make_shared<Wildcard>(CardId{900}, false));
  // Goes under the wildcard, so the pile from the bottom is a regular card, the wildcard and the
  // four dealt cards.
  PutAtBottom(std::make_shared<RegularCard>(CardId{901}, RankAndSuit{}));
  const auto levels = [this] {
    std::vector<int> all;
    for (const CardPtr& card : Rules().StockPile()) all.push_back(ViewOf(card).View().WarningLevel());
    return all;
  };
  context.Publish(WarnCardsInStockPileEvent{{{2, 1}, {1, 2}}});
  EXPECT_THAT(levels(), ElementsAre(1, 0, 1, 2, 0, 0));
  // A smaller warning must also clear the old one: index 0 goes from 1 to 3, and the levels at 2
  // and 3 fall back to 0.
  context.Publish(WarnCardsInStockPileEvent{{{1, 3}}});
  EXPECT_THAT(levels(), ElementsAre(3, 0, 0, 0, 0, 0));
}

TEST_F(StockPileTest, WonAndBoughtCardsAnnounceTheirArrivalHoweverItEnds) {
  PlayWithStock(2);
  int announced = 0;
  Rules().EventBus().Subscribe<CardsAddedToStockpileAnimFinishedEvent>([&] { ++announced; });
  int id = 900;
  for (const CardRewardOrigin origin : {CardRewardOrigin::Streaks, CardRewardOrigin::Egp}) {
    // Each origin is tried twice, once left to land and once drawn in mid-flight, because a flight
    // cut short must announce its end too.
    for (const bool isDrawnEarly : {false, true}) {
      const CardPtr card = std::make_shared<RegularCard>(CardId{id++}, RankAndSuit{});
      Rules().StockPile().Push(card);
      context.Publish(CardsAddedToStockPileEvent({card}, origin));
      Step(5);
      EXPECT_TRUE(Stock().IsPlayingIntro());
      // A won card passes over the tableau.
      EXPECT_EQ(ViewOf(card).View().IsClickable(), origin != CardRewardOrigin::Streaks);
      if (isDrawnEarly) Rules().DrawACard();
      EXPECT_THAT(Settle(), IsEmpty());
      // Reads the count and resets it, so each round proves exactly one announcement of its own.
      EXPECT_EQ(std::exchange(announced, 0), 1);
    }
  }
}

}  // namespace
}  // namespace board
