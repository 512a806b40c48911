/*
 * Plays the bank through the app as a player would: a test saves a chosen bank, then wins, gives
 * up, taps through popups or kills the game, and checks coins, popups and tracked events. The
 * levels in the tests follow from the settings in force: a full bank has its last chance 3 levels
 * later, the short cool-down is 5 levels and the long one 40. StartWithBank chooses case 0, so the
 * popup limits are off until a test calls PutIntoCase(1) or relaunches.
 */
#include <gmock/gmock.h>

#include "app/testing/regular_player.h"
#include "app/testing/tracked_events.h"
#include "contracts/levels/level_progression_service.h"
#include "contracts/session/level_events.h"
#include "features/piggy_bank/piggy_bank_popups.h"
#include "features/shop/testing/shopper.h"
#include "kit/home/home_screen.h"
#include "player_data/api/all_player_data_dto.h"
#include "player_data/experiments/ab_test_service.h"
#include "player_data/sync/server_sections.h"
#include "rewards/popup/rewards_popup.h"

namespace piggy_bank {
namespace {

using levels::FinishedGameReasonType;
using rules::ItemType;
using testing::ElementsAre;

class PiggyBankStory : public app::RegularPlayer {
 protected:
  static PiggyBankService& Bank() { return Services::PiggyBank(); }
  static bool ShowsTheButton() {
    Run(0.5f);
    return kit::HomeScreen::Current()->Shows(kit::HomePlace::PiggyBank);
  }

  void StartWithBank(const PiggyBankUserData& bank, int32_t level = 40) {
    StartAtHome(level, {.features = {"piggy_bank"}, .coins = 5000});
    shop::WaitForTheStore();
    Services::GetService<player_data::IPlayerDataService>().GetPersistedData<PiggyBankUserData>().Update(bank);
    PutIntoCase(0);
  }

  // It doesn't hold what only the device knows.
  static void TakeTheServersCopy() {
    auto& saves = Services::GetService<player_data::PlayerDataService>();
    const player_data::ServerSection& section = *player_data::ServerSection::Find("PiggyBankUserData");
    player_data::AllPlayerDataDto copy;
    section.send(saves, copy);
    section.apply(copy, saves);
  }

  // As long as the game runs.
  static void PutIntoCase(uint32_t number) {
    player_data::PlayerABTestCacheData cases;
    cases.testCases = {{.name = "PiggyBankLessOink", .caseNum = number}};
    Services::GetService<player_data::IPlayerDataService>().GetPersistedData<decltype(cases)>().Update(cases);
  }

  static void RiseTo(int32_t level) {
    while (LevelOrdinal() < level) Services::LevelProgression().IncreaseCurrentLevel();
  }

  // The coins go in as given, without a fill rate, because OnGameEnd takes PiggyBankQuitCoins
  // unchanged.
  static void EndALevelWith(int32_t coins) {
    const auto data = std::make_shared<session::EndGameData>();
    data->Reason = FinishedGameReasonType::Quit;
    data->PiggyBankQuitCoins = coins;
    Services::EventBus().Publish(session::GameEndEvent{data});
  }

  void WinALevel() {
    PlayTheNextLevel();
    PlayToTheWin();
    CollectTheRewards();
  }
};

TEST_F(PiggyBankStory, ItComesAtItsLevelWithTheFirstCoins) {
  StartWithBank({}, 34);
  EXPECT_FALSE(Bank().IsAvailable());
  RiseTo(35);
  EXPECT_FALSE(ShowsTheButton());

  // The entry fee is taken off beforehand, so that the difference after the win is what the level
  // paid out.
  const int64_t before = Coins() - Services::LevelProgression().LevelEntryFee().Amount();
  WinALevel();
  WaitToSee("Piggy time!");
  Tap("PiggyBankPopup/KeepPlaying");
  WaitForNoPopup();
  EXPECT_TRUE(ShowsTheButton());
  EXPECT_EQ(Bank().GetCurrentCoins(), Bank().CalculateNetCoinsToAdd(Coins() - before, FinishedGameReasonType::Win));

  const int32_t saved = Bank().GetCurrentCoins();
  PlayTheNextLevel();
  GiveUp();
  Run(2);
  // These coins neither start the bank nor reach its floor, so the news is None and no popup
  // follows.
  EXPECT_EQ(Bank().GetCurrentCoins(), saved + Services::LevelProgression().LevelEntryFee().Amount() / 2);
  EXPECT_TRUE(kit::IsIdleAtHome());
}

TEST_F(PiggyBankStory, BuyingGivesTheCoinsThatAreInItAndANewBank) {
  StartWithBank({.currentCoins = 730, .offeredCoins = 1000, .didntBuyTimes = 2});
  Tap("PiggyBankButton/Dish");
  Tap("PriceButton");
  Tap("Sheet/Cancel");
  TapText("Close");
  EXPECT_EQ(Coins(), 5000);
  EXPECT_EQ(Bank().GetCurrentCoins(), 730);

  Tap("PriceButton");
  Run(60);
  Tap("Sheet/Buy");
  WaitToSee("All yours!");
  shop::CollectThePurchase();
  EXPECT_EQ(Coins(), 5730);
  EXPECT_FALSE(ShowsTheButton());
  EXPECT_TRUE(Bank().IsAvailable());
  // The saved cap of 1000 went with the sale, and IsAvailable has just armed a bank with the
  // catalog's cap.
  EXPECT_GT(Bank().GetCapCoins(), 1000);
  // TrackEnd's arguments begin at index 1, so 4 is the coins that were in the bank.
  EXPECT_EQ(app::TrackedGenericEvents("piggy_bank", "piggy_purchase").at(0).at(4), "730");
  ExpectTheBooksToBeRight();
}

TEST_F(PiggyBankStory, AKillInThePurchaseLeavesTheCoinsInThePurseOrInTheBank) {
  StartWithBank({.currentCoins = 730, .offeredCoins = 1000});
  Tap("PiggyBankButton/Dish");
  KillAtEveryWrite(
      [] {
        Tap("PriceButton");
        shop::PayAndCollect();
      },
      [this] {
        // Wherever the kill falls, 5000 in the purse and 730 in the bank must still add up to
        // 5730. The further restarts would show a purchase that is handed over twice.
        for (int start = 0; start < 3; ++start) {
          if (start > 0) RestartInPlace();
          shop::WaitForTheStore();
          Run(1);
          EXPECT_EQ(Coins() + Bank().GetCurrentCoins(), 5730);
        }
      });
  EXPECT_EQ(Coins(), 5730);
}

TEST_F(PiggyBankStory, OneThatIsFullAt40HasItsLastChanceAt43AndIsThenDestroyed) {
  StartWithBank({.currentCoins = 990, .offeredCoins = 1000}, 39);
  // The win leads to level 40 and fills the last 10 coins, so the countdown runs from 40.
  WinALevel();
  WaitToSee("Levels left: 3");
  EXPECT_EQ(Bank().GetCurrentCoins(), 1000);
  Tap("PiggyBankPopup/CloseButton");
  WaitForNoPopup();

  RiseTo(41);
  WinALevel();
  WaitToSee("Your piggy is full!");
  Run(0.6f);
  Tap("OpenButton");
  Tap("PiggyBankPopup/CloseButton");
  WinALevel();
  Tap("PiggyBankPopupLastChance/CloseButton");
  EXPECT_EQ(LevelOrdinal(), 43);
  EXPECT_TRUE(ShowsTheButton());

  PlayTheNextLevel();
  EXPECT_FALSE(Bank().IsAvailable());
  EXPECT_EQ(Bank().GetCurrentCoins(), 0);
  const auto destroyed = app::TrackedGenericEvents("piggy_bank", "piggy_destroyed").at(0);
  // The level, the cool-down still ahead and the coins lost. Counting 5 from 43, level 48 still
  // waits and 49 doesn't.
  EXPECT_THAT((std::vector{destroyed[1], destroyed[3], destroyed[4]}), ElementsAre("43", "5", "1000"));
  RiseTo(48);
  EXPECT_FALSE(Bank().IsAvailable());
  RiseTo(49);
  EXPECT_TRUE(Bank().IsAvailable());
}

TEST_F(PiggyBankStory, LettingTheSecondGoConsolesOnceAndBeginsTheLongCoolDown) {
  // Full since 37 makes 3 + 37 - 40 = 0, so the bank is on its last chance from the start.
  // Skipping it raises didntBuyTimes to 2, which brings the long cool-down.
  StartWithBank({.currentCoins = 1000, .offeredCoins = 1000, .capReachedInLevel = 37, .didntBuyTimes = 1});
  const int64_t undos = Owned(ItemType::Undo);
  Tap("PiggyBankButton/Dish");
  KillAtEveryWrite(
      [] {
        Tap("SkipButton");
        WaitForPopup<rewards::RewardsPopup>();
      },
      [undos] { EXPECT_EQ(Owned(ItemType::Undo), undos + (Bank().IsAvailable() ? 0 : 1)); });
  // Destroyed at 40 with a wait of 40 levels, so 80 is the last level without a bank.
  RiseTo(80);
  EXPECT_FALSE(Bank().IsAvailable());
  RiseTo(81);
  EXPECT_TRUE(Bank().IsAvailable());
}

TEST_F(PiggyBankStory, NewsAddUpUntilTheyAreToldAndALevelWithoutCoinsDropsThem) {
  StartWithBank({.offeredCoins = 1000});
  PlayTheNextLevel();
  // The first 700 coins pass the floor; the 50 after them change nothing by themselves, but
  // mustn't hide that.
  EndALevelWith(700);
  EndALevelWith(50);
  EXPECT_EQ(Bank().UntoldNews().value().Transition, PiggyTransition::BecameFloored);
  EXPECT_EQ(Bank().UntoldNews().value().Amount, 750);
  EndALevelWith(0);
  EXPECT_FALSE(Bank().UntoldNews());
}

TEST_F(PiggyBankStory, TheExperimentKeepsNewsBackUntilItsLimitsAllowThem) {
  // Begun at the present level, the bank is too young for its news until level 41. Once told, the
  // next news is held back by the limits, though the bank is still full.
  StartWithBank({.currentCoins = 990, .offeredCoins = 1000, .lastUnlockedAtLevel = 40});
  PutIntoCase(1);
  PlayTheNextLevel();
  EndALevelWith(10);
  EXPECT_FALSE(Bank().UntoldNews());
  RiseTo(41);
  EXPECT_TRUE(Bank().UntoldNews());
  Bank().OnNewsTold();
  EndALevelWith(10);
  EXPECT_FALSE(Bank().UntoldNews());
}

TEST_F(PiggyBankStory, EverybodyIsOfferedTheBankOnceItCanBeBought) {
  // lastUnlockedAtLevel is left at 0, so the delay after a bank's beginning is long over and
  // passing the floor is told.
  StartWithBank({.currentCoins = 599, .offeredCoins = 1000});
  PutIntoCase(1);
  WinALevel();
  WaitForPopup<PiggyBankPopup>();
}

TEST_F(PiggyBankStory, EverybodyHearsOfItAtMostOnceADayButAlwaysOfItsLastChance) {
  // Full since 38, it reaches its last chance with the win that leads to level 41.
  StartWithBank({.currentCoins = 1000, .offeredCoins = 1000, .capReachedInLevel = 38});
  Quit();
  Launch();
  WaitForHome();
  ASSERT_EQ(Services::ABTestService().Case("PiggyBankLessOink"), 1u);
  // Starts the rest between popups, which the last chance has to get past.
  Bank().OnNewsTold();
  WinALevel();
  WaitForPopup<PiggyBankPopupLastChance>();
  Kill();
  Launch();
  Tap("PiggyBankPopupLastChance/CloseButton");
  WaitForNoPopup();
  // If the round trip lost hasToldTheLastChance, Start would tell the last chance again at the
  // next launch.
  TakeTheServersCopy();
  Quit();
  Launch();
  WaitForHome();
  Run(2);
  EXPECT_FALSE(SeesPopup<PiggyBankPopupLastChance>()) << "Told already";
  Quit();
  // After a day HasRested is true again, so Start announces the last chance although it was told
  // before.
  PassTime(base::TimeSpan::FromDays(1));
  Launch();
  WaitForPopup<PiggyBankPopupLastChance>();
}

TEST_F(PiggyBankStory, AfterTheLastLevelTheRoundsCountForItsWaits) {
  StartAtHome(LastLevel() + 1, {.features = {"piggy_bank", "end_of_content"}});
  shop::WaitForTheStore();
  // The mark is 5 levels back, still within the cool-down. One round moves it to 6, which ends the
  // wait.
  Services::GetService<player_data::IPlayerDataService>().GetPersistedData<PiggyBankUserData>().Update(
      {.destroyedInLevel = LastLevel() - 4});
  EXPECT_FALSE(Bank().IsAvailable());
  WinTheNextLevel();
  EXPECT_TRUE(Bank().IsAvailable());
}

class LongPiggyBank : public PiggyBankStory {};

TEST_F(LongPiggyBank, AboutFiftyWinsFillItAndTheRegularPlayerGetsPastItsPopups) {
  StartWithBank({}, 35);
  Give(ItemType::Coins, 100'000);
  ASSERT_TRUE(Bank().IsAvailable());
  while (!Bank().IsFull()) WinTheNextLevel();
  // Between 42 and 58 levels are accepted. Playing on then carries the full bank past its last
  // chance, until it is destroyed and its cool-down begins.
  EXPECT_NEAR(LevelOrdinal() - 35, 50, 8);
  while (Bank().IsAvailable()) WinTheNextLevel();
}

}  // namespace
}  // namespace piggy_bank
