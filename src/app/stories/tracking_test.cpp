/*
 * Plays levels and home screens through the scripted player, then reads back what was tracked and
 * compares single fields by their position. The expected values come from the data that the end of
 * the round publishes, from the coin balance at that moment, or from what the story itself set up.
 * Events are read after the play, so the order of the steps decides which entry is the last.
 */
#include <gmock/gmock.h>

#include "app/testing/scripted_player.h"
#include "app/testing/tracked_events.h"
#include "contracts/session/end_game_data.h"
#include "contracts/session/level_events.h"
#include "economy/payments/payments.h"
#include "levels/data/level_data.h"
#include "telemetry/funnel_steps.h"
#include "telemetry/gui_ids.h"
#include "ui/controls/scrollable_list_view.h"

namespace app {
namespace {

using testing::HasSubstr;
using testing::SizeIs;

constexpr int32_t funnelStep = 2308003;
constexpr int32_t gameStart = 20000315;
constexpr int32_t gameEnd = 20000314;

class Tracking : public Story {
 protected:
  // Needs a level in play. Each call empties the stock once, so two calls make the two entries
  // that the first story asks for at the least.
  void RunOutOfCardsAndBuyMore() {
    while (!Rules().StockPile().IsEmpty()) Draw();
    BuyMoreCards();
  }
  static size_t TimesOfFunnel(std::string_view name) {
    return std::ranges::count_if(TrackedEvents(funnelStep), [&](auto& step) { return step[2].AsText() == name; });
  }
};

TEST_F(Tracking, AStartAndARoundAreWrittenDownAsTheyWent) {
  StartInLevel(14);
  int64_t coinsAtEnd = 0;
  std::shared_ptr<session::EndGameData> played;
  // The balance is read inside the handler because the rewards are collected later and may change
  // it. The shared pointer keeps the round's data for the checks after the event is gone.
  const auto watching = Services::EventBus().Listen<session::GameEndTrackingEvent>([&](const auto& event) {
    played = event.Data;
    coinsAtEnd = economy::BalanceAfterPayments(rules::ItemType::Coins);
  });
  RunOutOfCardsAndBuyMore();
  RunOutOfCardsAndBuyMore();
  PlayToTheWin();
  CollectTheRewards();

  EXPECT_EQ(TimesOfFunnel("start_up"), 1u);
  EXPECT_THAT(TrackedGenericEvents("InventoryTracking", "appStart"), SizeIs(1));
  EXPECT_THAT(TrackedGenericEvents("app_diagnostics", "environment_info"), SizeIs(1));

  const base::JsonValue start = TrackedEvents(gameStart).back();
  const std::string round = std::to_string(played->GameRoundId);
  EXPECT_EQ(start[2].AsInteger(), 14);
  EXPECT_EQ(start[3].ToString(), round);
  const auto info = TrackedGenericEvents("game_start", "game_level_info").back();
  EXPECT_EQ(info[3], round);
  EXPECT_THAT(info[5], HasSubstr("[(RegularCard, "));

  const auto emptyDecks = TrackedGenericEvents("end_game", "empty_deck");
  ASSERT_GE(emptyDecks.size(), 2u);
  // The count in field 3 starts at one: the entry at index 0 must say "1", the next "2".
  for (size_t i = 0; i < emptyDecks.size(); ++i) {
    EXPECT_EQ(emptyDecks[i][1], round);
    EXPECT_EQ(emptyDecks[i][3], std::to_string(i + 1));
  }
  const auto streaks = TrackedGenericEvents("streak_rewards", "streak_rewards");
  ASSERT_FALSE(streaks.empty());
  EXPECT_THAT(streaks, SizeIs(played->Streaks.size()));
  EXPECT_EQ(streaks[0][2], round);

  const auto ends = TrackedEvents(gameEnd);
  ASSERT_THAT(ends, SizeIs(1));
  EXPECT_EQ(ends[0][3].ToString(), round);
  // The field holds the change over the round: 500,000 coins at the start and 498,000 at the end
  // make -2,000.
  EXPECT_EQ(ends[0][5].AsInteger(), coinsAtEnd - start[6].AsInteger());
  EXPECT_EQ(ends[0][8].AsInteger(), played->TimesUsedBuyButton);
  EXPECT_EQ(ends[0][12].AsInteger(), played->CardsLeftInStockpile);
  EXPECT_GE(ends[0][18].AsInteger(), 1) << "The longest run of draws";
  EXPECT_GE(ends[0][19].AsInteger(), 1) << "The most streaks in a row";
}

// The board still shows the blow when the level's end is tracked.
TEST_F(Tracking, TheStreakOfAWinningHammerBelongsToItsRound) {
  // The loop below clears until one of these five cards is left, and the hammer takes that one.
  const auto leaveOneStreak = [](levels::LevelData& level) { level.Tableau.resize(5); };
  StartInLevel(31, {.changeLevel = leaveOneStreak});
  while (Rules().Tableau().Count() > 1) {
    // A wildcard is played when nothing fits, so that front() has a card to return.
    if (Rules().GetAllCardsThatCanBeActivated().empty()) PlayAWildcard();
    Clear(Rules().GetAllCardsThatCanBeActivated().front());
  }
  PlayALollipop();
  UseTheBoosterOn(Rules().Tableau().GetCardsOnTop().front());
  CollectTheRewards();

  const auto streaks = TrackedGenericEvents("streak_rewards", "streak_rewards");
  ASSERT_THAT(streaks, SizeIs(1));
  EXPECT_EQ(streaks[0][3], "31");
  EXPECT_EQ(TrackedEvents(gameEnd).back()[19].AsInteger(), 1) << "The most streaks in a row";
}

TEST_F(Tracking, AFunnelStepTellsTheSecondsSinceTheOneBefore) {
  StartAtHome(5);
  telemetry::FunnelSteps::Level1Started.Track();
  Run(3.2f);
  telemetry::FunnelSteps::Level1GameStarted.Track();

  const base::JsonValue step = TrackedEvents(funnelStep).back();
  EXPECT_EQ(step[3].AsText(), "Game started");
  EXPECT_EQ(step[4].AsInteger(), 1'510'020);
  // The 3.2 seconds that were run count as 3 whole ones.
  EXPECT_EQ(step[5].AsInteger(), 3);
}

TEST_F(Tracking, OnlyAPlaceWithDetailsMayBeScrolled) {
  StartAtHome(5);
  // The first place must pass in silence; the second must leave exactly one error, which names it.
  Services::EventBus().Publish(ui::UiScrollEvent{telemetry::GuiPlace::NoTracking});
  EXPECT_THAT(TakeErrors(), testing::IsEmpty());
  Services::EventBus().Publish(ui::UiScrollEvent{telemetry::GuiPlace::LevelWin});
  EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr("details for LevelWin is not supported")));
}

}  // namespace
}  // namespace app
