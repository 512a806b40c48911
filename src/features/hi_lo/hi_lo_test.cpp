/*
 * Checks the rules for dealing and comparing cards, then plays whole visits through the screen:
 * arriving at home, entering the scene, guessing, being paid and leaving. The guesses come from
 * the helpers in guesser.cpp, which read the right answer from the open scene. The service is
 * called directly only to skip ahead, reload the scene or read the player's progress. Jumps of the
 * clock carry a test past the end of one event and into the next.
 */
#include <gmock/gmock.h>

#include "app/testing/planned_reminders.h"
#include "app/testing/regular_player.h"
#include "app/testing/server_copy.h"
#include "app/testing/tracked_events.h"
#include "engine/widgets/label.h"
#include "features/hi_lo/hi_lo_popups.h"
#include "features/hi_lo/testing/guesser.h"
#include "features/shop/testing/shopper.h"
#include "rewards/popup/rewards_popup.h"
#include "ui/formatting/item_format.h"
#include "ui/header/currency_view.h"
#include "ui/header/header_controller.h"

namespace hi_lo {
namespace {

using base::TimeSpan;
using rules::CardRank;
using rules::ItemType;

// Asking for 7 deals 8 cards, because the first is shown and not guessed. Equal neighbours would
// make a guess a tie, so dealing has to avoid them.
TEST(HiLoRules, ARowStartsWithAnAceOrATwoAndNoNeighboursShareARank) {
  for (int32_t seed = 0; seed < 500; ++seed) {
    base::Random random(seed);
    const Row row = DealRow(7, random);
    ASSERT_EQ(row.size(), 8u);
    EXPECT_THAT(row[0].Rank, testing::AnyOf(CardRank::A, CardRank::N2));
    EXPECT_EQ(std::ranges::adjacent_find(row, {}, &rules::RankAndSuit::Rank), row.end());
  }
}

TEST(HiLoRules, TheAceIsHighest) {
  using enum CardRank;
  using enum VuDaZuzuroType;
  // Each entry holds the card before, the card to guess and the answer. An equal rank counts as
  // Low, though a dealt row avoids such a pair.
  for (const auto& [before, card, answer] :
       {std::tuple(K, A, High), {A, K, Low}, {A, N2, Low}, {N2, A, High}, {N7, N7, Low}, {N7, N8, High}}) {
    EXPECT_EQ(GetHustleOutput(before, card), answer) << base::TextOf(before) << " " << base::TextOf(card);
  }
}

class HiLo : public Guesser<app::RegularPlayer> {
 protected:
  static VuDaZuzuroService& Game() { return Services::HiLo(); }
  static int64_t Tokens() { return Owned(ItemType::VuDaZuzuroTokens); }
  // What the scene's header shows. It can run ahead of Coins(), as the coins for right guesses are
  // credited on leaving. The scene must be open.
  static std::string CoinCounter() { return Theatre()->Header()->CoinsView()->Label()->Text(); }
  static size_t Tracked(std::string_view trigger) { return app::TrackedGenericEvents("VuDaZuzuro", trigger).size(); }
  static int CardsFaceUp() {
    const auto cards = engine::SceneObject::FindAll<VuDaZuzuroCardView>();
    return static_cast<int>(
        std::ranges::count_if(cards, [](const auto& card) { return card->Owner().Find("Front")->IsActive(); }));
  }

  void Leave() {
    Tap("ExitButton");
    WaitForHome();
  }
  // Give sets the balance and does not add to it: the 3 tokens of a new event become 7, not 10.
  void EnterAndLeaveWithSevenTokens() {
    Enter();
    Leave();
    Give(ItemType::VuDaZuzuroTokens, 7);
  }
};

// The tiers ask for 3, 4, 5, 6 and 7 guesses, 25 in all, and each guess costs a token.
TEST_F(HiLo, APlayerWinsATokenRunsOutBuysAPackAndFinishesFiveTiers) {
  Arrive();
  Tap("HiLoStartPopup/CloseButton");
  PlayTheNextLevel();
  PlayToTheWin();
  CollectTheRewards();
  Tap("HiLoStartPopup/PlayButton");
  // 3 from the new event and 1 from the level just won.
  EXPECT_EQ(Tokens(), 4);
  shop::WaitForTheStore();

  int packs = 0;
  for (int32_t round = 1; round <= 5; ++round) {
    ASSERT_EQ(WaitForTheRow().CardsToGuess(), round + 2);
    EXPECT_TRUE(Sees("Round " + std::to_string(round)));
    for (int32_t guess = 0; guess < round + 2; ++guess) {
      // Without a token, the first GuessRight makes no guess but brings up the offer. The one
      // after the purchase is the real guess.
      if (Tokens() == 0) {
        PassTime(TimeSpan::FromHours(1));
        GuessRight();
        Tap("TokensUpsellPopup/BuyButton");
        shop::PayAndCollect();
        ++packs;
      }
      GuessRight();
    }
    TapTheRewardsAway();
  }
  EXPECT_EQ(packs, 3);
  // There is no sixth length: after the fifth tier the next row again has 7 cards to guess.
  EXPECT_EQ(WaitForTheRow().CardsToGuess(), 7);
  EXPECT_THAT(app::TrackedGenericEvents("VuDaZuzuro", "player_attempt").back(),
              testing::IsSupersetOf({"WON", "tier_1:3,tier_2:4,tier_3:5,tier_4:6,tier_5:7"}));

  // Read before leaving, since that is when the 25 right guesses are credited. The tiers' own
  // rewards are already in this balance.
  const int64_t coins = Coins();
  Leave();
  EXPECT_EQ(Coins() - coins, 25 * CoinsFor(20));
  ExpectTheBooksToBeRight();
}

TEST_F(HiLo, ARowIsKeptFromVisitToVisitUntilAWrongGuess) {
  Enter();
  // Two finished tiers put the player in round 3, with 5 cards to guess. The reload makes the
  // scene show that row.
  Game().MarkTierAsComplete();
  Game().MarkTierAsComplete();
  Game().LoadCurrentEvent();
  Give(ItemType::VuDaZuzuroTokens, 9);
  const Row first = WaitForTheRow().cards;
  // The first card is an ace or a two, so exactly one of the buttons can be tapped.
  EXPECT_NE(CanTap("LowButton"), CanTap("HighButton"));
  const int64_t coins = Coins();
  GuessRight();
  GuessRight();
  WaitForTheRow();
  EXPECT_EQ(CoinCounter(), ui::LocalizationUtilities::CurrencyAmountToNumericString(coins + 2 * CoinsFor(20)));
  Leave();
  Tap("HiLoButton/Dish");
  EXPECT_EQ(WaitForTheRow().cards, first);
  EXPECT_EQ(CardsFaceUp(), 3);
  app::ExpectTheServersCopyToBeWhole<VuDaZuzuroUserData>();

  // This may first guess right past an ace or a two, which costs further tokens; hence the 9
  // above. A loss deals a new row and sets the milestone back to 0, but the round stays 3.
  GuessWrong();
  EXPECT_NE(WaitForTheRow().cards, first);
  EXPECT_EQ(CardsFaceUp(), 1);
  EXPECT_EQ(Game().CurrentTierUserData().CurrentRound(), 3);
  EXPECT_EQ(Game().CurrentTierUserData().currentMilestone, 0);
}

// The first tier has 3 cards and the player 3 tokens, so an empty balance shows that the last
// guess was saved. In that case its coins and the tier's reward must be there too, exactly once.
// Otherwise only the two earlier guesses are paid and the round is still 1.
TEST_F(HiLo, TheLastGuessPaysOnceWhereverTheGameIsKilled) {
  Enter();
  const int64_t before = Coins();
  GuessRight();
  GuessRight();
  WaitForTheRow();
  KillAtEveryWrite(
      [&] {
        GuessRight();
        TapTheRewardsAway();
        Leave();
      },
      [&] {
        WaitUntilHomeIsFree();
        const bool hasGuessed = Tokens() == 0;
        EXPECT_EQ(Game().CurrentTierUserData().CurrentRound(), hasGuessed ? 2 : 1);
        EXPECT_EQ(Coins() - before, hasGuessed ? 3 * CoinsFor(20) + CoinsFor(300) : 2 * CoinsFor(20));
      });
}

// Completes the milestones without the scene, so the row is full but its tier is not yet finished.
// The reload alone has to pay the reward and bring the row of 4. The tokens stay at 3 because no
// guess was made on screen.
TEST_F(HiLo, ARowThatComesBackCompleteFinishesItsTier) {
  Enter();
  const Row cards = WaitForTheRow().cards;
  for (int guess = 0; guess < 3; ++guess) Game().MarkMilestoneAsComplete(cards);
  const int64_t before = Coins();
  Game().LoadCurrentEvent();
  TapTheRewardsAway();
  EXPECT_EQ(WaitForTheRow().CardsToGuess(), 4);
  EXPECT_EQ(Coins() - before, CoinsFor(300));
  EXPECT_EQ(Tokens(), 3);
}

// The exchange leaves the balance at 7, so only the coins can show whether it happened once, twice
// or not at all.
TEST_F(HiLo, LeftoversAreExchangedOnceWhereverTheGameIsKilled) {
  EnterAndLeaveWithSevenTokens();
  const int64_t before = Coins();
  KillAtEveryWrite(
      [&] {
        PassTime(TimeSpan::FromDays(2));
        TapTheRewardsAway();
      },
      [&] {
        WaitUntilHomeIsFree();
        EXPECT_EQ(Coins() - before, CoinsFor(7 * 25));
        EXPECT_EQ(Tokens(), 7);
        EXPECT_FALSE(CanTap("HiLoButton/Dish"));
      });
}

TEST_F(HiLo, AnEndInALevelOrInTheSceneWaitsForTheHomeScreen) {
  EnterAndLeaveWithSevenTokens();
  PlayTheNextLevel();
  // The event ends 36 hours after the start of the test, so this passes its end while the level is
  // still being played.
  PassTime(TimeSpan::FromDays(2));
  Run(2);
  EXPECT_EQ(Tracked("event_end"), 0u);
  const int64_t before = Coins();
  GiveUp();
  TapTheRewardsAway();
  EXPECT_EQ(Coins() - before, CoinsFor(7 * 25));

  PassTime(TimeSpan::FromDays(5));
  Tap("HiLoButton/Dish");
  Tap("HiLoStartPopup/PlayButton");
  PassTime(TimeSpan::FromDays(2));
  // The scene still accepts a guess after the event has ended. The end is reported only once the
  // player is back home.
  GuessRight();
  Give(ItemType::VuDaZuzuroTokens, 0);
  GuessRight();
  WaitToSee("Out of tokens");
  EXPECT_EQ(Tracked("event_end"), 1u);
  Leave();
  EXPECT_EQ(Tracked("event_end"), 2u);
}

TEST_F(HiLo, TheRulesCloseWithTheInvitationAsTheEventEnds) {
  Arrive();
  // The event ends 36 hours after monday. The popup opens in its last 5 seconds, and running for 7
  // more carries the clock past the end.
  PassTimeUntil(monday.AddHours(36).AddSeconds(-5));
  Tap("HiLoStartPopup/InfoButton");
  WaitForPopup<VuDaZuzuroInfoPopupController>();
  Run(7);
  EXPECT_FALSE(SeesPopup<VuDaZuzuroInfoPopupController>());
}

// The order matters: were the next event's 3 tokens set first, the count of 7 that is to be
// exchanged would be lost.
TEST_F(HiLo, AWeekAwayPaysTheLeftoversBeforeTheNextEventSetsTheTokens) {
  EnterAndLeaveWithSevenTokens();
  const int64_t before = Coins();
  Quit();
  PassTime(TimeSpan::FromDays(7));
  Launch();
  TapTheRewardsAway();
  Tap("HiLoButton/Dish");
  WaitForPopup<VuDaZuzuroStartPopupController>();
  EXPECT_EQ(Coins() - before, CoinsFor(7 * 25));
  EXPECT_EQ(Tokens(), 3);
  EXPECT_EQ(Tracked("event_start"), 2u);
}

// The event runs from the start of 5 January to the start of the 7th. Two days after noon on the
// 5th it is over, and the reminder changes to the next start, a week after the first.
TEST_F(HiLo, ThePlayerIsRemindedOfItsEndAndThenOfItsReturn) {
  Arrive();
  Tap("HiLoStartPopup/CloseButton");
  app::ExpectReminders(device::ReminderOrder::HiLo, {{"Events.HiLoEnding", base::DateTime::Utc(2026, 1, 7)}});
  PassTime(TimeSpan::FromDays(2));
  WaitUntilHomeIsFree();
  app::ExpectReminders(device::ReminderOrder::HiLo, {{"Events.HiLoReady", base::DateTime::Utc(2026, 1, 12)}});
}

// No guess is scripted here. The habit in guesser.cpp accepts the invitation, guesses and leaves,
// which makes one attempt for each of the 3 tokens.
TEST_F(HiLo, TheRegularPlayerSpendsTheirTokensAndComesHome) {
  Arrive();
  WaitUntilHomeIsFree();
  EXPECT_EQ(Tracked("player_attempt"), 3u);
}

}  // namespace
}  // namespace hi_lo
