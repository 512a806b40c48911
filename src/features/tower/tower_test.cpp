/*
 * Plays the tower through a started app: a test arrives, enters a climb free or by ticket, finds
 * chosen cards, then leaves, loses, gets killed or lets time pass. What is checked afterwards is
 * the outcome: coins, tickets, the tracked endings and what a relaunch finds. Loot stays with the
 * climb until it is collected, so balances are read before and after that step. The running event
 * and the current climb are looked up afresh through global accessors, because a relaunch or an
 * expiry replaces or removes them. Dates matter throughout: the event fills the last seven days of
 * a fourteen-day cycle.
 */
#include <fmt/core.h>
#include <gmock/gmock.h>

#include <fstream>

#include "app/testing/planned_reminders.h"
#include "app/testing/regular_player.h"
#include "app/testing/server_copy.h"
#include "app/testing/tracked_events.h"
#include "contracts/economy/catalog_service.h"
#include "contracts/tutorials/tutorial_service.h"
#include "engine/core/time.h"
#include "engine/input/input.h"
#include "engine/platform/files.h"
#include "features/achievements/local_platform.h"
#include "features/shop/screen/shop_popup.h"
#include "features/shop/testing/shopper.h"
#include "features/tower/testing/climber.h"
#include "liveops/activity_service.h"
#include "native/commerce/catalog_files.h"
#include "rewards/popup/rewards_popup.h"
#include "sdk/testing/sdk_fixture.h"
#include "tutorials/testing/hint_log.h"

namespace tower {
namespace {

using base::TimeSpan;
using economy::RewardType;
using economy::SingleReward;
using rules::ItemType;
using scenes::OstrelScene;
using testing::ElementsAre;

constexpr ItemType ticket = ItemType::DeredIrUravediTicket;
constexpr ItemType part = ItemType::DeredIrUravediJackpotPart;
constexpr ItemType jackpot = ItemType::DeredIrUravediJackpot;

// Text number 10 of a climb event is its result, by the numbering that the tracker uses for game
// events. The list has one entry for each ended climb, oldest first, so it also shows when an
// ending is reported twice.
std::vector<std::string> Endings() {
  return app::TrackedTexts("LiveopsEvent", "climb_end", 10);
}

engine::Ref<DeredIrUravediGameTableau> Row() {
  return engine::SceneObject::FindFirst<DeredIrUravediGameTableau>();
}

// Nearly every first pick there is the troll.
void PutATrollOn(int32_t floor) {
  // The None entry is the troll. Its weight is 1'000'000 out of 1'000'003, so about three first
  // picks in a million miss him. The other entries are all two undos, so whichever card follows
  // the bribe, the loot grows by the same amount.
  Settings::Tower().Override(DeredIrUravediFloorConfig{floor,
                                                       {{RewardType::None, 0, 1'000'000},
                                                        {RewardType::Undo, 2, 1},
                                                        {RewardType::Undo, 2, 1},
                                                        {RewardType::Undo, 2, 1}}});
}

class Tower : public TowerVisit<app::Story> {
 public:
  // The day's free climb is over.
  void ArriveWithOnlyATicket() {
    Arrive();
    WaitForPopup<DeredIrUravediIntroPopup>();
    Run(1);
    // Dating the free entry to the tower's day uses it up without playing a climb, so the single
    // ticket given next is the only way in.
    DeredIrUravediModel::Running()->Record().SetFreeEntryTimestamp(base::UnixTimestamp::FromDateTime(towerDay));
    Give(ticket, 1);
    Run(1);
  }
  static void ListTheTowerAs(std::string_view more) {
    // The stream is a temporary, so the file is flushed and closed at the end of this statement,
    // before the fetch reads it. The text passed in lands after a comma inside the object and must
    // therefore be one or more whole JSON members.
    std::ofstream(ServerFolder() / "activities.json")
        << R"([{"type": "DeredIrUravedi", "content": "SugarPeak", "when": "days 8-14 of 14", )" << more << "}]";
    Services::Activities().Fetch(true);
    Run(3);
  }
  static void OpenTheIntro() {
    WaitForTheEvent();
    Tap("TowerButton/Dish");
  }
  static void JumpTo(int32_t floor) {
    // Floors count from 1 and the index from 0: JumpTo(40) sets index 39. The steps let the new
    // row begin before it is waited for.
    CurrentClimb()->CheatFloorIndex(floor - 1);
    Step(3);
    WaitForTheRow();
  }
};

TEST_F(Tower, ALessonAFreeClimbABribeTicketsAndALoss) {
  Arrive({tutorialId});
  const tutorials::HintLog log;
  PutATrollOn(2);
  for (int hint = 0; hint < 2; ++hint) AwaitOnScreen("for a hint to follow", [this] { return FollowAHint(); });
  EXPECT_EQ(log.texts, tutorials::TextsOf({"Tutorials.Meta.TOF.Text1", "Tutorials.Meta.TOF.Text2"}));
  Tap("TapArea");
  WaitToSee("A jackpot card opens them all");
  Tap("TapArea");
  WaitForTheRow();
  Find({RewardType::Coins, 300});
  Tap("Card3");
  // RejectButton is the one that pays the troll and goes on, as the coins show. AcceptButton, used
  // further down, gives in to him and ends the climb as lost.
  Tap("TowerBribePopup/RejectButton");
  const int64_t afterTheBribe = 10'000 - CoinsFor(1000);
  EXPECT_EQ(Coins(), afterTheBribe);
  Tap("Card1");
  Await("the third floor", [] { return CurrentClimb()->Floor() == 3; });
  // Floor 2 has been won by now, but its two undos are still loot and not yet owned, so this count
  // is the one from before the payout.
  const int64_t undos = Owned(ItemType::Undo);
  Leave();
  CollectTheLoot();
  EXPECT_EQ(Coins(), afterTheBribe + 300);
  EXPECT_EQ(Owned(ItemType::Undo), undos + 2);

  shop::WaitForTheStore();
  Tap("EnterButton");
  Tap("TowerTicketsPopup/BuyButton");
  shop::PayAndCollect();
  EXPECT_EQ(Owned(ticket), 3);
  Enter();
  // The day's free climb went to the lesson, so this entry takes one of the three tickets.
  EXPECT_EQ(Owned(ticket), 2);
  Find({RewardType::Coins, 300});
  Find(troll);
  Tap("TowerBribePopup/AcceptButton");
  WaitToSee("Free again in");
  // The second climb had found 300 coins as well. Losing to the troll forfeits them, so the
  // balance stays where the first climb left it.
  EXPECT_EQ(Coins(), afterTheBribe + 300);
  EXPECT_THAT(Endings(), ElementsAre("Exit", "Lost"));

  PassTimeUntil(towerDay.Date().AddDays(1));
  WaitToSee("Climb free");
  Tap("TowerIntroPopup/CloseButton");
  WaitForScene(OstrelScene::Meta);
}

TEST_F(Tower, TheButtonsOwnLessonAlsoShowsTheRules) {
  Arrive();
  Tap("TowerIntroPopup/CloseButton");
  WaitForNoPopup();
  Services::Tutorials().UnmarkTutorialAsFinished(tutorialId);
  Tap("TowerButton/Dish");
  for (int hint = 0; hint < 2; ++hint) AwaitOnScreen("for a hint to follow", [this] { return FollowAHint(); });
  Tap("TapArea");
  // A double click turns one page.
  engine::Finger::Tap(engine::Input::Position());
  WaitToSee("A jackpot card opens them all");
  // The climb starts only when the last page is tapped away. Had the double click turned two
  // pages, there would be a climb already.
  EXPECT_FALSE(CurrentClimb());
  Tap("TapArea");
  WaitForTheRow();
}

TEST_F(Tower, TheShippedFloorsAreDrawnByTheirWeights) {
  Arrive();
  DeredIrUravediSettings& settings = Settings::Tower();
  EXPECT_THAT(settings.GetCamps(), ElementsAre(1, 5, 10, 15, 20, 25, 30, 35, 40));
  // A fixed seed makes the draws the same on each run, so the tolerance below cannot fail by
  // chance now and then.
  base::Random random(1);
  for (const DeredIrUravediFloorConfig& floor : settings.floors) {
    ASSERT_EQ(floor.rewards.size(), 4u);
    std::array<int, 4> drawn{};
    for (int pick = 0; pick < 4000; ++pick) {
      ++drawn.at(settings.GetRandomReward(floor.floor, random, true)->place);
      // With false as the last argument the troll is left out of the draw, whatever his weight.
      ASSERT_FALSE(settings.GetRandomReward(floor.floor, random, false)->IsTroll());
    }
    // Of 4000 picks, 40 make one percent, so the quotient is a percentage: an entry drawn 1000
    // times gives 25. Comparing it with the raw weight works only while the weights of a floor add
    // up to about 100.
    for (int place = 0; place < 4; ++place) EXPECT_NEAR(drawn[place] / 40.0, floor.rewards[place].weight, 3);
  }
}

TEST_F(Tower, WhicheverCardIsTappedShowsTheDrawAndTheRowEachEntryOnce) {
  Arrive();
  // Only the entry at place 1 has any weight, so it is drawn each time. The entry at place 0 has
  // the same reward, which is why the checks compare places: by reward the two could not be told
  // apart.
  const std::vector<economy::WeightReward> table{
      {RewardType::Undo, 1, 0}, {RewardType::Undo, 1, 1}, {RewardType::Coins, 5, 0}, {RewardType::None, 0, 0}};
  for (int32_t floor = 1; floor <= 4; ++floor) Settings::Tower().Override(DeredIrUravediFloorConfig{floor, table});
  Enter();
  for (int32_t tapped = 0; tapped < 4; ++tapped) {
    Tap(fmt::format("Card{}", tapped + 1));
    // The other cards turn after the tapped one, so the wait is for a neighbour. The remainder
    // wraps around: after the fourth card, index 3, it looks at index 0.
    Await("the row to turn", [=] { return Row()->GetCard((tapped + 1) % 4)->IsFaceUp(); });
    std::vector<int32_t> places;
    for (int32_t card = 0; card < 4; ++card) places.push_back(Row()->GetCard(card)->Entry().place);
    EXPECT_EQ(places[tapped], 1);
    EXPECT_THAT(places, testing::UnorderedElementsAre(0, 1, 2, 3));
  }
}

TEST_F(Tower, AKillAtTheTrollComesBackToHimAndABribeIsAskedOnce) {
  Arrive();
  Give(ticket, 1);
  Enter();
  Find({RewardType::Undo, 3});
  Find(troll);
  // Copied before the kill, since the climb itself does not outlive it. The resumed climb must
  // match it in full, or a relaunch could change the loot, the troll's card or the price.
  const DeredIrUravediGameData before = CurrentClimb()->Data();
  const int32_t price = CurrentClimb()->BribePrice();
  Kill();
  Launch();
  OpenTheIntro();
  WaitToSee("Continue");
  Tap("EnterButton");
  WaitForPopup<DeredIrUravediGameLosePopup>();
  EXPECT_EQ(CurrentClimb()->Data(), before);
  EXPECT_EQ(CurrentClimb()->BribePrice(), price);
  EXPECT_TRUE(Row()->GetCard(before.trollIndex)->Entry().IsTroll());
  // The first climb was free and continuing it costs nothing, so the ticket is still there.
  EXPECT_EQ(Owned(ticket), 1);

  // The record's own flag says whether the troll has gone, and the coins must agree with it. A
  // kill between the two may leave the bribe unpaid and asked for again, or paid and done, but
  // never half of each.
  const auto isPaidOrAskedFor = [=] {
    WaitForTheEvent();
    EXPECT_EQ(Coins(), DeredIrUravediModel::Running()->Record().Data()->isTrollScat ? 10'000 - price : 10'000);
  };
  // The result must be above zero, or the check would have passed without a single kill.
  EXPECT_GT(KillAtEveryWrite([] { Tap("TowerBribePopup/RejectButton"); }, isPaidOrAskedFor), 0);
}

TEST_F(Tower, APlayerWhoIsShortOfTheBribeCanBuyCoinsAndPay) {
  Arrive();
  shop::WaitForTheStore();
  Enter();
  Find(troll);
  // Give sets a balance and does not add to it, so this leaves the player exactly one coin short.
  // Adding to the starting 10'000 would have left enough for the bribe.
  Give(ItemType::Coins, CurrentClimb()->BribePrice() - 1);
  Tap("TowerBribePopup/RejectButton");
  WaitForPopup<shop::ShopPopup>();
  shop::ShopPopupHelper::Buy("PQXHCPack1", {});
  shop::PayAndCollect();
  EXPECT_GT(Coins(), CurrentClimb()->BribePrice());
  Tap("ShopPopup/CloseButton");
  // Exactly the price, down from the larger balance the purchase left. It has to be enough, and
  // paying it must end at zero.
  Give(ItemType::Coins, CurrentClimb()->BribePrice());
  Tap("TowerBribePopup/RejectButton");
  WaitForTheRow();
  EXPECT_EQ(Coins(), 0);
}

TEST_F(Tower, AKillAtTheTopPaysLootAndJackpotOnce) {
  Arrive();
  Enter();
  Find({RewardType::Coins, 300});
  JumpTo(40);
  // Worked out before the last card is tapped: what is owned, the 300 coins still held as loot,
  // and the jackpot that the top pays.
  const int64_t coinsAtTheEnd = Coins() + 300 + CoinsFor(2000);
  Tap("Card2");
  Run(1);
  KillAtEveryWrite([] { WaitForPopup<rewards::RewardsPopup>(); },
                   [=] {
                     WaitForTheEvent();
                     // If the kill came before the payout was recorded, the climb still exists and
                     // has to be entered again to be paid. Otherwise the payout is already done.
                     // Both ways must end with the same coins and one card back.
                     if (DeredIrUravediModel::Running()->IsGameExist()) {
                       OpenTheIntro();
                       Tap("EnterButton");
                       WaitForPopup<rewards::RewardsPopup>();
                     }
                     EXPECT_EQ(Coins(), coinsAtTheEnd);
                     EXPECT_EQ(Owned(ItemType::CardBack13), 1);
                   });
}

TEST_F(Tower, AClimbThatIsResumedAtTheTopEndsAtOnce) {
  Arrive();
  Enter();
  JumpTo(40);
  Tap("Card2");
  Run(1);
  // The last card is taken but nothing has been collected. The resumed climb must go straight to
  // its loot, with no further card to tap, and report its ending once.
  Kill();
  Launch();
  OpenTheIntro();
  Tap("EnterButton");
  WaitForScene(OstrelScene::DeredIrUravedi);
  CollectTheLoot();
  EXPECT_EQ(Owned(ItemType::CardBack13), 1);
  EXPECT_THAT(Endings(), ElementsAre("Done"));
}

TEST_F(Tower, ACampAndTheTopAreAchievementsAndTheRemindersFollowWhatIsLeft) {
  features.push_back("achievements");
  Arrive();
  const auto achieved = [] {
    const auto& platform = Services::GetService<achievements::LocalPlatform>();
    return std::vector{platform.BestOf(kit::Achievement::Mountaineer), platform.BestOf(kit::Achievement::SummitKing)};
  };
  // While the free climb is unused there is nothing to wait for but the end of the event. Once it
  // is spent, the reminder below is for the next day's free climb instead.
  app::ExpectReminders(device::ReminderOrder::Tower, {{"Events.TOF.EventEnd", base::DateTime::Utc(2026, 1, 18)}});
  Enter();
  JumpTo(4);
  EXPECT_THAT(achieved(), ElementsAre(0, 0));
  // Floor 5 is a camp, so winning floor 4 is what brings the climber there. Standing on floor 4
  // has earned nothing yet.
  Find({RewardType::Coins, 300});
  EXPECT_THAT(achieved(), ElementsAre(100, 0));
  JumpTo(40);
  Tap("Card2");
  CollectTheLoot();
  EXPECT_THAT(achieved(), ElementsAre(100, 100));
  app::ExpectReminders(device::ReminderOrder::Tower, {{"Events.TOF.FreeEntry", base::DateTime::Utc(2026, 1, 13)}});
}

TEST_F(Tower, TheServerKeepsAClimb) {
  Arrive();
  Enter();
  Find({RewardType::Coins, 300});
  Find(troll);
  // Compared in the middle of a climb, with loot found and the troll on the table, so that the
  // record has both to carry over.
  app::ExpectTheServersCopyToBeWhole<DeredIrUravediData>();
}

TEST_F(Tower, PartsMakeAJackpotThatWaitsForAJackpotCard) {
  Arrive();
  Give(ticket, 2);
  Give(part, 90);
  const auto climbFor = [](const SingleReward& reward) {
    Enter();
    Find(reward);
    Leave();
    CollectTheLoot();
  };
  // A hundred parts make a jackpot: 90 and 60 are 150, which leaves 50 parts and one jackpot. It
  // is only kept for now, so the coins do not move.
  climbFor({RewardType::DeredIrUravediJackpotPart, 60});
  EXPECT_EQ(Owned(part), 50);
  EXPECT_EQ(Owned(jackpot), 1);
  EXPECT_EQ(Coins(), 10'000);

  climbFor({RewardType::DeredIrUravediJackpot, 1});
  EXPECT_EQ(Owned(jackpot), 0);
  // Two jackpots are paid: the one on the card and the one made from parts, which the card opens
  // along with its own. The card back still comes once.
  EXPECT_EQ(Coins(), 10'000 + 2 * CoinsFor(2000));
  EXPECT_EQ(Owned(ItemType::CardBack13), 1);

  Give(jackpot, 1);
  Quit();
  // Fourteen days is one full cycle, so this is the next event at the same point. Parts and
  // jackpots belong to their own event and do not carry over.
  PassTime(TimeSpan::FromDays(14));
  Launch();
  WaitForTheEvent();
  EXPECT_EQ(Owned(part), 0);
  EXPECT_EQ(Owned(jackpot), 0);
}

TEST_F(Tower, AnExpiryUnderTheTrollPaysTheLootAndLeadsHome) {
  Arrive();
  Enter();
  Find({RewardType::Coins, 300});
  Find(troll);
  // Seven days lead past the end of the event from any of its days. The app is still running, so
  // the open climb is closed as an exit and its loot is paid.
  PassTime(TimeSpan::FromDays(7));
  WaitToSee("The tower has closed");
  EXPECT_FALSE(SeesPopup<DeredIrUravediGameLosePopup>());
  CollectTheLoot();
  WaitForHome();
  EXPECT_EQ(Coins(), 10'300);
  EXPECT_THAT(Endings(), ElementsAre("Exit"));
  EXPECT_FALSE(Services::Liveops().GetModel<DeredIrUravediModel>());
}

TEST_F(Tower, AnExpiryElsewhereForfeitsTheClimbUnlessItCameByAWrongDate) {
  Arrive();
  Enter();
  Find({RewardType::Coins, 300});
  Quit();
  // Here the app is off while the event ends, so the climb is reported as gone and the 300 coins
  // are not paid.
  PassTime(TimeSpan::FromDays(7));
  Launch();
  Run(5);
  EXPECT_THAT(Endings(), ElementsAre("Gone"));
  EXPECT_EQ(Coins(), 10'000);

  Quit();
  // Turning the clock back shows that the forfeited climb was kept: with the right date it can be
  // continued.
  PassTime(TimeSpan::FromDays(-7));
  Launch();
  Tap("TowerButton/Dish");
  WaitToSee("Continue");
}

// By so many days.
class TowerOnAWrongDate : public Tower, public testing::WithParamInterface<int> {};
// Whole cycles of fourteen days, so each slip lands inside another event and not in a gap between
// two.
INSTANTIATE_TEST_SUITE_P(, TowerOnAWrongDate, testing::Values(14, -14, 28));

TEST_P(TowerOnAWrongDate, KeepsTheJackpotOfEachEvent) {
  using Jackpot = std::pair<int64_t, int64_t>;
  const TimeSpan slip = TimeSpan::FromDays(GetParam());
  const auto comeBackAfter = [this](TimeSpan span) {
    Quit();
    PassTime(span);
    Launch();
    WaitForTheEvent();
    return Jackpot(Owned(part), Owned(jackpot));
  };
  Arrive();
  Give(part, 50);
  Give(jackpot, 1);
  // The other event starts empty. The 7 parts given next are its own and must not mix with the 50
  // parts and the jackpot of the first.
  EXPECT_EQ(comeBackAfter(slip), Jackpot(0, 0));
  Give(part, 7);
  EXPECT_EQ(comeBackAfter(-slip), Jackpot(50, 1));
  EXPECT_EQ(comeBackAfter(TimeSpan::FromDays(1)), Jackpot(50, 1));
  // A day later in the first event, the same slip leads to the second day of the other one, which
  // still has its 7 parts.
  EXPECT_EQ(comeBackAfter(slip), Jackpot(7, 0));
}

TEST_F(Tower, TomorrowsFreeClimbIsThereOnceHoweverOftenTheDateIsWrong) {
  Arrive();
  const auto climb = [] {
    const auto tower = DeredIrUravediModel::Running();
    if (!tower->IsFreeEntry()) return false;
    // Marks the free entry as taken at the present time without playing a climb. The answer says
    // whether there was one to take.
    tower->Record().SetFreeEntryTimestamp(base::UnixTimestamp::FromDateTime(base::Clock::UtcNow()));
    return true;
  };
  EXPECT_TRUE(climb());
  PassTime(TimeSpan::FromDays(1));
  EXPECT_TRUE(climb());
  for (int slip = 0; slip < 3; ++slip) {
    // Both dates have had their free climb by now, so moving back and forth between them must not
    // bring either one back.
    PassTime(TimeSpan::FromDays(-1));
    EXPECT_FALSE(climb());
    PassTime(TimeSpan::FromDays(1));
    EXPECT_FALSE(climb());
  }
  PassTime(TimeSpan::FromDays(1));
  EXPECT_TRUE(climb());
}

TEST_F(Tower, AFreeClimbOnTomorrowsDateCostsTomorrowsAndNotTodays) {
  Arrive();
  const auto climb = [] {
    if (!DeredIrUravediModel::Running()->IsFreeEntry()) return false;
    Enter();
    Leave();
    CollectTheLoot();
    return true;
  };
  PassTime(TimeSpan::FromDays(1));
  EXPECT_TRUE(climb());
  PassTime(TimeSpan::FromDays(-1));
  // The climb on the later date was charged to that date, so today's is still there, once.
  EXPECT_TRUE(climb());
  EXPECT_FALSE(climb());
  // Some six hours short of the moment at which the later date's climb was taken. A plain check of
  // whether that moment has passed would not be enough: the date decides.
  PassTime(TimeSpan::FromHours(18));
  EXPECT_FALSE(climb()) << "Earlier in the day than it was taken";
  PassTime(TimeSpan::FromDays(1));
  EXPECT_TRUE(climb());
}

TEST_F(Tower, ATapSpeedsUpTheDealHoweverItEnds) {
  Arrive();
  Enter();
  const auto hurryADeal = [] {
    // Setting the floor deals a new row, and the tap has to fall within that deal. The time scale
    // is global, so a deal that did not reset it would leave the rest of the game running at 1.5.
    CurrentClimb()->CheatFloorIndex(3);
    Step(4);
    engine::Finger::Tap(engine::Vec2(20));
    Step();
    EXPECT_FLOAT_EQ(engine::Time::Scale(), 1.5f);
  };
  hurryADeal();
  WaitForTheRow();
  EXPECT_FLOAT_EQ(engine::Time::Scale(), 1);
  hurryADeal();
  // Leaves in the middle of the deal, so the scale has to be reset on this way out too, and not
  // only when the row is complete.
  CurrentClimb()->Exit(DeredIrUravediGameResult::Exit);
  EXPECT_FLOAT_EQ(engine::Time::Scale(), 1);
}

class WithdrawnTower : public Tower, public testing::WithParamInterface<std::string> {};
INSTANTIATE_TEST_SUITE_P(, WithdrawnTower, testing::Values("Halted", "Hidden"));

TEST_P(WithdrawnTower, LetsTheClimbGoOnAndPaysIt) {
  Arrive();
  Enter();
  ListTheTowerAs(R"("status": ")" + GetParam() + '"');
  // The event no longer counts as running, yet the climb goes on. The steps below must manage with
  // the current climb alone, and the model goes once the player is home.
  ASSERT_FALSE(DeredIrUravediModel::Running());
  Find({RewardType::Coins, 300});
  Leave();
  CollectTheLoot();
  WaitForHome();
  EXPECT_EQ(Coins(), 10'300);
  EXPECT_FALSE(Services::Liveops().GetModel<DeredIrUravediModel>());
}

TEST_F(Tower, AnEntryComesBackWhenTheSceneCannotBeBuilt) {
  Arrive();
  // Names a component that does not exist, so building the scene fails after the entry has been
  // taken.
  AddAsset("tower/sugar_peak.templet", "SugarPeak  +NoSuchComponent");
  Tap("TowerIntroPopup/CloseButton");
  const auto failToEnter = [this] {
    Run(1);
    DeredIrUravediModel::Running()->Enter(false);
    Run(1);
    WaitForHome();
    EXPECT_FALSE(TakeErrors().empty());
  };
  failToEnter();
  EXPECT_TRUE(DeredIrUravediModel::Running()->IsFreeEntry());

  // The second round covers the other kind of entry: with the free one used up, the ticket is
  // taken and has to come back.
  DeredIrUravediModel::Running()->Record().SetFreeEntryTimestamp(base::UnixTimestamp::FromDateTime(towerDay));
  Give(ticket, 1);
  failToEnter();
  EXPECT_EQ(Owned(ticket), 1);
}

TEST_F(Tower, AKillWhileTheSceneLoadsGivesTheTicketBackOnceWhateverTheServerKeeps) {
  ArriveWithOnlyATicket();
  const auto hasTheTicket = [] {
    WaitForTheEvent();
    Run(2);
    EXPECT_EQ(Owned(ticket), 1);
  };
  const auto payTheEntry = [] {
    DeredIrUravediModel::Running()->Enter(false);
    // In a lambda this leaves only the lambda and not the test, but the failure is still recorded.
    ASSERT_EQ(Owned(ticket), 0);
  };
  EXPECT_GT(KillAtEveryWrite(payTheEntry, hasTheTicket), 0);
}

TEST_F(Tower, ADoubleTapThatClosesItsRulesSpendsNoTicket) {
  ArriveWithOnlyATicket();
  // The point is taken while the button is in view. The taps below go to that bare position, so
  // the first can close the rules and the others fall where the button is.
  const engine::Vec2 entry = engine::Finger::PointOn(*engine::SceneObject::FindNamed("EnterButton"));
  Tap("InfoButton");
  Run(1);
  for (int taps = 0; taps < 3; ++taps) engine::Finger::Tap(entry);
  Run(1);
  EXPECT_FALSE(SeesPopup<DeredIrUravediInfoPopup>());
  EXPECT_EQ(Owned(ticket), 1);
}

TEST_F(Tower, AnEventThatEndsWhileTheSceneLoadsSendsThePlayerHomeWithTheirTicket) {
  Arrive();
  WaitForPopup<DeredIrUravediIntroPopup>();
  Run(1);
  // Held on to, because the event ends below and the model is still asked for its count
  // afterwards. That count must be 0: an entry that was given back is not a climb.
  const auto tower = DeredIrUravediModel::Running();
  tower->Record().SetFreeEntryTimestamp(base::UnixTimestamp::FromDateTime(towerDay));
  Give(ticket, 1);
  tower->Enter(false);
  ASSERT_EQ(Owned(ticket), 0);
  PassTime(TimeSpan::FromDays(7));
  Run(1);
  WaitForHome();
  EXPECT_EQ(Owned(ticket), 1);
  EXPECT_EQ(tower->GameOrdinal(), 0);
}

TEST_F(Tower, TheCatalogReplacesSingleFloorsAndPricesAndABadFloorFailsTheCheck) {
  Arrive();
  DeredIrUravediSettings& settings = Settings::Tower();
  std::string catalog = native::CatalogFiles::Read(engine::Files::Shipped() / "catalog").Joined();
  // The text is put in around the head of the troll group: two floors at the end of the group
  // before it, one price at the start of its own. The details of the first product are cut off on
  // purpose, which accounts for the single error expected below.
  catalog = base::ReplaceAll(catalog, "group DeredIrUravediTrollGroup", R"(
      product Broken floor=1 gives:Coins*1@{weight
      product F floor=3 gives:Coins*8@{"weight":30}
    group DeredIrUravediTrollGroup
      product R retry=5 costs:Coins*9)");
  sdk::Control().Command("catalog.publish", catalog);
  Services::Catalog().ResolveAllProductsOnline();
  Run(2);
  EXPECT_EQ(TakeErrors().size(), 1u);
  EXPECT_EQ(settings.GetRandomReward(3, base::SharedRandom(), true)->reward, SingleReward(RewardType::Coins, 8));
  // The new price is for retry 5: four trolls still cost 3000, while six cost 9.
  for (const auto& [trolls, price] : std::map<int32_t, int32_t>{{0, 1000}, {2, 2000}, {4, 3000}, {6, 9}}) {
    EXPECT_EQ(settings.GetPrice(trolls).amount, price);
  }
  EXPECT_TRUE(settings.Validate(2));
  EXPECT_FALSE(settings.Validate(3));

  const economy::WeightReward never{RewardType::Undo, 1, 0};
  // Only the troll has a weight here. When he is left out of the draw, nothing remains that could
  // be drawn, so the floor must not pass.
  settings.Override(DeredIrUravediFloorConfig{2, {{RewardType::None, 0, 5}, never, never, never}});
  EXPECT_FALSE(settings.Validate(2));
}

// The numbers of parts and floors, and whether it opens.
class SmallTower : public Tower, public testing::WithParamInterface<std::tuple<int, int, bool>> {};
// Each refused case differs from the accepted one in a single number, so each shows one of the two
// conditions.
INSTANTIATE_TEST_SUITE_P(, SmallTower,
                         testing::Values(std::tuple(0, 2, false), std::tuple(1, 1, false), std::tuple(1, 2, true)));

TEST_P(SmallTower, NeedsAPartAndASecondFloor) {
  const auto [parts, floors, opens] = GetParam();
  StartAtHome(52, {.features = {"tower"}, .date = towerDay});
  // The doubled braces are how fmt writes a plain brace; the two single pairs take the numbers.
  ListTheTowerAs(fmt::format(R"("payload": {{"partsTotal": {}, "floorTotal": {}}})", parts, floors));
  EXPECT_EQ(DeredIrUravediModel::Running() != nullptr, opens);
}

class TowerRegular : public app::RegularPlayer {};

// The test itself taps nothing: the base class plays, and this waits until the lesson has come and
// home is free again.
TEST_F(TowerRegular, ClimbsAndComesHomeWithTheBooksRight) {
  StartAtHome(52, {.features = {"tower"}, .activities = {liveopsType}, .lessons = {tutorialId}, .date = towerDay});
  AwaitOnScreen("for the lesson", &SeesAHint);
  WaitUntilHomeIsFree();
  Run(2);
  EXPECT_THAT(Endings(), ElementsAre("Exit"));
  ExpectTheBooksToBeRight();
}

}  // namespace
}  // namespace tower
