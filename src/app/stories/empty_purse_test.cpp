#include "app/testing/planned_reminders.h"
#include "app/testing/scripted_player.h"
#include "contracts/economy/inventory_service.h"
#include "contracts/economy/rewards_service.h"
#include "contracts/economy/time_limited_boosters_service.h"
#include "contracts/levels/level_progression_service.h"
#include "contracts/rewards/coin_refill_service.h"
#include "contracts/rewards/periodic_reward_service.h"
#include "economy/settings/economy_settings.h"
#include "engine/drawing/screen.h"
#include "engine/testing/finger.h"
#include "engine/widgets/image.h"
#include "kit/home/home_screen.h"
#include "rewards/coins/one_time_coins_gift_popup.h"
#include "rewards/coins/out_of_coins_popup_controller.h"
#include "rewards/coins/spending.h"
#include "rewards/play/entry_payment.h"
#include "rewards/play/play_popup_controller.h"
#include "scenes/scene_manager.h"
#include "ui/formatting/item_format.h"

namespace app {
namespace {

using base::Clock;
using base::TimeSpan;
using economy::TimeLimitedBooster;
using rewards::OneTimeCoinsGiftPopup;
using rewards::OutOfCoinsPopupController;
using rules::ItemType;

constexpr int64_t gift = 3'000;

class EmptyPurse : public Story {
 protected:
  static int64_t Fee() { return Services::CurrentLevelProgression().LevelEntryFee().Amount(); }
  static int64_t ShownCoins() { return Services::Inventory().GetCoins().VisualizedBalance(); }
  static void MoveTheClock(double minutes) { Clock::Set(Clock::UtcNow().AddMinutes(minutes)); }

  void ComeBackAfter(double minutes) {
    Kill();
    MoveTheClock(minutes);
    Launch();
    WaitForHome();
  }
};

TEST_F(EmptyPurse, ThePlayerSpendsAllTakesTheGiftAndLaterThePeriodicReward) {
  StartAtHome(14, {.coins = 5'000});
  Tap("Chest");
  const int64_t periodic = Fee();
  PlayTheNextLevel();
  while (!Rules().StockPile().IsEmpty()) Draw();
  const int64_t price = Rules().BuyNewCardsCost().Currency().Amount();
  Give(ItemType::Coins, static_cast<uint32_t>(price));
  BuyMoreCards();
  EXPECT_EQ(Coins(), 0);

  // Once a day, a player who has lost everything is helped without asking.
  ChooseFromTheMenu("Retry");
  Tap("ContinueButton");
  WaitToSee("Tap to collect");
  const int64_t helped = Coins();
  engine::Finger::Tap(engine::Screen::Size() / 2.0f);
  Tap("StartButton");
  Await("the level to be left", [] { return !IsInLevel(); });
  WaitForTheDeal();
  EXPECT_EQ(Coins(), helped - Fee());

  Give(ItemType::Coins, 0);
  ChooseFromTheMenu("Retry");
  Tap("ContinueButton");
  WaitForPopup<rewards::PlayPopupController>();
  WaitToSee("Retry");
  const int64_t found = Coins();
  Tap("StartButton");
  Tap("CollectGift");
  Await("the level to be left", [] { return !IsInLevel(); });
  WaitForTheDeal();
  EXPECT_EQ(Coins(), found + gift - Fee());
  EXPECT_EQ(ShownCoins(), Coins());

  GiveUp();
  Give(ItemType::Coins, 0);
  OpenThePlayPopup();
  Tap("StartButton");
  WaitForPopup<OutOfCoinsPopupController>();
  WaitToSee("Ready in 2");
  EXPECT_FALSE(CanTap("CollectCoins"));
  EXPECT_FALSE(Sees("Shop"));

  MoveTheClock(30);
  Tap("CollectCoins");
  Step(5);
  EXPECT_FALSE(TapIfThere("CollectCoins"));
  EXPECT_TRUE(TapIfThere("CloseButton"));
  EXPECT_FALSE(WaitForPopup<OutOfCoinsPopupController>()->IsClosingInProgress());
  EXPECT_EQ(ShownCoins(), 0) << "No coin has landed yet";
  Tap("StartButton");
  WaitForTheDeal();
  EXPECT_EQ(Coins(), periodic - Fee());
  EXPECT_EQ(ShownCoins(), Coins());
}

TEST_F(EmptyPurse, TheGiftIsTakenBeforeItsFirstCoinLands) {
  StartAtHome(12, {.coins = 0});
  OpenThePlayPopup();
  Tap("StartButton");
  Tap("CollectGift");
  ASSERT_EQ(ShownCoins(), 0);
  ComeBackAfter(0);
  EXPECT_EQ(Coins(), gift);
  EXPECT_FALSE(OneTimeCoinsGiftPopup::IsAvailable());
}

TEST_F(EmptyPurse, AGiftThatIsWavedAwayWaitsUntilLevel40) {
  StartAtHome(40, {.coins = 0});
  const auto payment =
      rewards::PrepareToSpend(Services::Inventory(), rules::Coins{100}, true, ui::TooltipOrigin::NoTooltip);
  WaitForPopup<OneTimeCoinsGiftPopup>()->Close(true);
  WaitForPopup<OutOfCoinsPopupController>()->Close(true);
  EXPECT_TRUE(payment.IsFailure());
  EXPECT_TRUE(OneTimeCoinsGiftPopup::IsAvailable());
  Services::LevelProgression().IncreaseCurrentLevel();
  EXPECT_FALSE(OneTimeCoinsGiftPopup::IsAvailable());
}

TEST_F(EmptyPurse, APriceIsTakenWholeOrNotAtAll) {
  StartAtHome(43, {.coins = 99, .items = {{ItemType::FreeEntry, 1}}});
  const rewards::Price price{rules::FreeEntry{1}, rules::Coins{100}};
  EXPECT_TRUE(rewards::PrepareToSpend(Services::Inventory(), price, false, ui::TooltipOrigin::NoTooltip).IsFailure());
  const levels::StartingGameOptions doubleStake(2, 0, levels::Admittance::FreeEntryTicket, false);
  EXPECT_FALSE(rewards::PayTheEntry(doubleStake, {}, [] { ADD_FAILURE() << "Marked"; }));
  EXPECT_EQ(Owned(ItemType::FreeEntry), 1);
  EXPECT_EQ(Coins(), 99);
}

TEST_F(EmptyPurse, FreeCoinsWaitInWhatStandsAtHome) {
  using kit::HomePlace;
  const auto pictureOf = [](const engine::Ref<engine::SceneObject>& node) {
    return node->Get<engine::Image>()->GetSprite()->Name();
  };
  StartAtHome(43);
  rewards::CoinRefillServiceSettings& jar = Settings::CoinRefillServiceSettings();
  jar.featureEnabled = true;
  for (const auto& [firstLevel, place, icon] :
       {std::tuple(44, HomePlace::CoinChest, "Chest/Icon"), {43, HomePlace::CoinRefill, "WidgetIcon"}}) {
    jar.availableFromLevel = firstLevel;
    scenes::OSceneManager::LoadMetaAsync();
    WaitForHome();
    const engine::Ref<kit::HomeScreen> home = kit::HomeScreen::Current();
    ASSERT_TRUE(home->Shows(place));
    const auto popup = OutOfCoinsPopupController::Open(true);
    EXPECT_EQ(pictureOf(popup->Owner().Find("Coins/Icon")), pictureOf(home->WidgetAt(place)->Find(icon)));
  }
}

TEST_F(EmptyPurse, WithoutEnergyTheWayLeadsToTheNextLevel) {
  StartAtHome(12);
  rewards::PrepareToSpend(Services::Inventory(), rules::Energy{5}, true, ui::TooltipOrigin::NoTooltip);
  Tap("ContinueButton");
  WaitForPopup<rewards::PlayPopupController>();
}

class SetClock : public EmptyPurse {
 protected:
  static economy::ITimeLimitedBoostersService& Boosters() { return Services::TimeLimitedBoostersService(); }
  static rewards::IPeriodicRewardService& Periodic() { return Services::PeriodicReward(); }
  static void Claim(ItemType item, int64_t amount) {
    Services::Rewards().ResolveAndClaim(rules::InventoryItem{item, amount}, rules::ItemTransactionContext::Empty());
  }
  static rewards::ICoinRefillService& Refill() {
    Settings::CoinRefillServiceSettings().featureEnabled = true;
    Services::CoinRefillService().RefreshCoins();
    return Services::CoinRefillService();
  }
};

TEST_F(SetClock, ABoosterRunsOnThroughARestartWarnsAndEnds) {
  constexpr auto freeEntry = TimeLimitedBooster::FreeEntry;
  StartAtHome(43);
  const economy::SingleReward shown = Boosters().Standardize({economy::ToRewardType(ItemType::UfoTLB2), 3});
  EXPECT_EQ(ui::Format(shown), "1h 30m");
  Claim(ItemType::UfoTLB1, 1);
  EXPECT_FALSE(Boosters().IsActivated(TimeLimitedBooster::UfoPreGameBooster)) << "It unlocks at level 45";

  Claim(ItemType::ColorBombTLB1, 1);
  Claim(ItemType::FreeEntryTLB2, 2);
  const base::DateTime end = Clock::UtcNow().AddMinutes(75);
  ComeBackAfter(20);
  EXPECT_EQ(Boosters().GetActiveTimeLimitedBoosters(), std::vector{freeEntry});
  Claim(ItemType::FreeEntryTLB1, 1);
  ComeBackAfter(20);
  EXPECT_EQ(Boosters().GetRemainingTime(freeEntry), end - Clock::UtcNow());
  EXPECT_EQ(Boosters().GetItemThatActivatedCurrentTLB(freeEntry), ItemType::FreeEntryTLB1);

  int updates = 0;
  const auto counting = Services::EventBus().Listen<economy::TimeLimitedBoosterUpdatedEvent>([&] { ++updates; });
  OpenThePlayPopup();
  Clock::Set(end.AddSeconds(-5));
  Step(2);
  EXPECT_EQ(updates, 1);
  EXPECT_TRUE(Boosters().IsActivatedAndCloseToExpiration(freeEntry));
  EXPECT_TRUE(Sees("Free entry"));
  Run(5);
  EXPECT_EQ(updates, 2);
  EXPECT_FALSE(Sees("Free entry"));
}

TEST_F(SetClock, ABoosterFromAWrongDateLastsNoLongerThanItsTime) {
  constexpr auto freeEntry = TimeLimitedBooster::FreeEntry;
  constexpr double aYear = 60 * 24 * 365;
  StartAtHome(43);
  MoveTheClock(aYear);
  Claim(ItemType::FreeEntryTLB2, 2);
  const TimeSpan whole = Boosters().GetRemainingTime(freeEntry);
  MoveTheClock(-aYear);
  EXPECT_EQ(Boosters().GetRemainingTime(freeEntry), whole);
  MoveTheClock(whole.TotalMinutes());
  Run(1);
  EXPECT_FALSE(Boosters().IsActivated(freeEntry));
  MoveTheClock(aYear - whole.TotalMinutes());
  EXPECT_FALSE(Boosters().IsActivated(freeEntry)) << "It has had its time";
}

TEST_F(SetClock, ABoosterThatAWrongDateHasEndedRunsOnToItsOwnEnd) {
  constexpr auto freeEntry = TimeLimitedBooster::FreeEntry;
  constexpr double aMonth = 60 * 24 * 30;
  StartAtHome(43);
  Claim(ItemType::FreeEntryTLB2, 2);
  const base::DateTime end = Clock::UtcNow() + Boosters().GetRemainingTime(freeEntry);
  ComeBackAfter(aMonth);
  EXPECT_FALSE(Boosters().IsActivated(freeEntry));
  ComeBackAfter(-aMonth);
  EXPECT_EQ(Boosters().GetRemainingTime(freeEntry), end - Clock::UtcNow());
  MoveTheClock(aMonth);
  Run(1);
  EXPECT_FALSE(Boosters().IsActivated(freeEntry));
  MoveTheClock(-aMonth);
  PlayTheNextLevel();
  GiveUp();

  OpenThePlayPopup();
  EXPECT_TRUE(Sees("Free entry"));
  Clock::Set(end);
  Run(1);
  EXPECT_FALSE(Sees("Free entry"));
  ComeBackAfter(-aMonth);
  EXPECT_FALSE(Boosters().IsActivated(freeEntry)) << "It has had its time";
}

TEST_F(SetClock, ABoosterThatIsExtendedOnAWrongDateKeepsItsOwnTime) {
  constexpr auto freeEntry = TimeLimitedBooster::FreeEntry;
  StartAtHome(43);
  Claim(ItemType::FreeEntryTLB2, 2);
  for (const double minutes : {30.0, -60.0 * 24}) {
    const TimeSpan before = Boosters().GetRemainingTime(freeEntry);
    MoveTheClock(minutes);
    Claim(ItemType::FreeEntryTLB2, 1);
    MoveTheClock(-minutes);
    EXPECT_EQ(Boosters().GetRemainingTime(freeEntry), before + TimeSpan::FromMinutes(30)) << minutes;
  }
}

TEST_F(SetClock, ThePeriodicRewardIsPaidThoughAListenerFails) {
  StartAtHome(43);
  const auto failing =
      Services::EventBus().Listen<rewards::CoinsFundUpdateEvent>([] { throw base::Error("A listener has failed"); });
  const int64_t expected = Coins() + Periodic().Reward().Amount();
  Tap("Chest");
  EXPECT_EQ(Coins(), expected);
  EXPECT_EQ(TakeErrors().size(), 1u);
}

TEST_F(SetClock, ThePeriodicRewardCountsOnThroughARestartAndAnewFromAnEarlierDate) {
  StartAtHome(43);
  Tap("Chest");
  const int64_t coins = Coins();
  ComeBackAfter(29);
  EXPECT_FALSE(Periodic().IsReady());
  ComeBackAfter(-600);
  EXPECT_GT(Periodic().RemainingTime(), TimeSpan::FromMinutes(29));
  Tap("Chest");
  EXPECT_EQ(Coins(), coins);
  ComeBackAfter(31);
  Tap("Chest");
  EXPECT_EQ(Coins(), coins + Fee());
}

TEST_F(SetClock, ACoinBoosterPaysAtOnceAndThenAtItsOwnPaceUntilItEnds) {
  StartAtHome(43, {.coins = 0});
  Claim(ItemType::CoinRewardTLB1, 1);
  EXPECT_EQ(Coins(), Fee());
  Await("the coins to land", [] { return ShownCoins() == Fee(); });
  ComeBackAfter(5);
  ASSERT_TRUE(Periodic().IsReady());
  ComeBackAfter(10);
  EXPECT_EQ(Periodic().CollectReward().Amount(), Fee());
  EXPECT_EQ(Periodic().Reward().Amount(), Fee());
  EXPECT_EQ(Periodic().RemainingTime(), TimeSpan::FromMinutes(30));
}

TEST_F(SetClock, TheRefillFillsThroughARestartAndAnewFromAnEarlierDate) {
  StartAtHome(43, {.coins = 0});
  Refill().StartTimer();
  ComeBackAfter(9);
  EXPECT_GT(Refill().Coins(), 0);
  EXPECT_FALSE(rewards::RewardReady()) << "It would not pay for a level yet";
  ComeBackAfter(300);
  EXPECT_TRUE(Refill().CoinsAreMaxed());
  rewards::ShowMissingCoinsPopup(ui::TooltipOrigin::NoTooltip);
  Tap("CollectCoins");
  EXPECT_EQ(Coins(), Refill().CoinsCap());

  Refill().StartTimer();
  ComeBackAfter(-300);
  EXPECT_EQ(Refill().Coins(), 0);
  EXPECT_GT(Refill().RemainingTime(), TimeSpan::FromMinutes(239));
  ComeBackAfter(60);
  EXPECT_NEAR(Refill().Coins(), static_cast<double>(Fee()), 0.02 * static_cast<double>(Fee()));
}

TEST_F(SetClock, TomorrowsCoinsAreThereOnceHoweverOftenTheDateIsWrong) {
  constexpr double aDay = 60 * 24;
  StartAtHome(43, {.coins = 0});
  const auto collectAll = [] {
    if (Periodic().IsReady()) Periodic().CollectReward();
    Refill().StartTimer();
    if (Refill().CoinsAreMaxed()) Refill().CollectCoins();
    Refill().StartTimer();
    return Coins();
  };
  collectAll();
  MoveTheClock(aDay);
  const int64_t coins = collectAll();
  for (int slip = 0; slip < 3; ++slip) {
    MoveTheClock(-aDay);
    EXPECT_EQ(collectAll(), coins);
    MoveTheClock(aDay);
    EXPECT_EQ(collectAll(), coins);
  }
  MoveTheClock(aDay);
  EXPECT_EQ(collectAll(), coins + Fee() + Refill().CoinsCap());
}

TEST_F(SetClock, WhoIsShortOfCoinsIsRemindedAsSoonAsTheRefillPaysForALevel) {
  StartAtHome(43, {.coins = 0});
  Refill().StartTimer();
  MoveTheClock(10);
  const Reminders planned = PlannedReminders(device::ReminderOrder::HourlyCoins);
  const double wait = (planned.at("General.HourlyCoins") - Services::TimeProvider().Now()).TotalMinutes();
  MoveTheClock(wait - 1);
  EXPECT_FALSE(rewards::RewardReady());
  MoveTheClock(1);
  EXPECT_TRUE(rewards::RewardReady());
}

TEST_F(SetClock, EmptiedInALevelTheRefillBeginsAnewAtOnce) {
  StartInLevel(43, {.coins = 0});
  Refill().SetFull();
  rewards::ShowMissingCoinsPopup(ui::TooltipOrigin::NoTooltip);
  Tap("CollectCoins");
  EXPECT_TRUE(Refill().TimerStarted());
  MoveTheClock(61);
  EXPECT_TRUE(rewards::RewardReady());
}

TEST_F(SetClock, AFullRefillPaysOnceWhereverTheGameIsKilled) {
  StartAtHome(43, {.coins = 0});
  Refill().SetFull();
  const auto collect = [] { Refill().CollectCoins(); };
  KillAtEveryWrite(collect, [&] {
    collect();
    EXPECT_NEAR(Coins(), Refill().CoinsCap(), 5) << "The next refill may have begun";
  });
}

}  // namespace
}  // namespace app
