/*
 * Plays the trail through the game's own screens and checks what is recorded, paid and shown. The
 * fixture puts a player on a chosen day and follows the steps' shortcuts; the tests then play,
 * buy, move the clock or kill the game, and compare progress, tokens and owned items. Where the
 * deeds themselves don't matter, ShowProgress and Tamper write the state directly. Many expected
 * numbers rest on the configured days, tokens and milestones, so retuning those changes the
 * results here.
 */
#include <gmock/gmock.h>

#include "app/testing/planned_reminders.h"
#include "app/testing/regular_player.h"
#include "app/testing/server_copy.h"
#include "app/testing/tracked_events.h"
#include "engine/drawing/screen.h"
#include "engine/testing/finger.h"
#include "features/areas/tasks/tasks_popup.h"
#include "features/areas/testing/progress.h"
#include "features/card_backs/card_back_service.h"
#include "features/crown_cards/albums/albums_popup.h"
#include "features/dice/testing/roller.h"
#include "features/digging/testing/digger.h"
#include "features/shop/testing/shopper.h"
#include "features/tournaments/testing/competitor.h"
#include "features/tower/testing/climber.h"
#include "features/treat_trail/treat_trail_popup.h"
#include "kit/celebration/celebration_popup.h"
#include "kit/home/home_screen.h"
#include "rewards/boosters/booster_service.h"
#include "rewards/popup/rewards_popup.h"
#include "tutorials/testing/hint_log.h"

namespace treat_trail {
namespace {

using base::TimeSpan;
using rules::ItemType;
using testing::ElementsAre;
using enum TreatTrailStepType;

// The answer to a shortcut whose target can't be opened.
constexpr char notAvailable[] = "This isn't available right now.";
// Stands over the rewards that the end of the trail pays for unclaimed steps.
constexpr char leftOver[] = "These were still waiting for you!";

class TreatTrail : public tournaments::Competitor<app::RegularPlayer> {
 protected:
  static TreatTrailService& Trail() { return Services::TreatTrail(); }
  static bool ShowsTheButton() { return kit::HomeScreen::Current()->Shows(kit::HomePlace::TreatTrail); }
  static auto Tracked(std::string_view trigger) { return app::TrackedGenericEvents("treat_trail", trigger); }

  // Finds a step by its type, so that tests needn't know its place. Only the earliest is found; a
  // later one of the same type has to be read by its StepId, as with {4, 0} below.
  static StepId First(TreatTrailStepType type) {
    for (int32_t day = 0; day < Trail().DayCount(); ++day) {
      const auto& steps = Trail().GetStepsForDay(day);
      const auto step = std::ranges::find(steps, type, &TreatTrailStepDefinition::stepType);
      if (step != steps.end()) return {day, static_cast<int32_t>(step - steps.begin())};
    }
    // A type that has left the settings fails by its name here, instead of reading as a step with
    // progress 0.
    throw base::FormatError("No day has " + base::TextOf(type));
  }
  // Shows the first step of the type only, though ShowProgress moves every open one.
  static int32_t Progress(TreatTrailStepType type) { return Trail().StateOf(First(type)).cumulativeProgress; }

  // The trail is begun past its lesson, so that any level will do.
  void BeginOnDay(int32_t day, int32_t level, app::Beginning beginning = {}) {
    beginning.features.push_back("treat_trail");
    StartAtHome(level, beginning);
    Trail().StartFeature();
    // The day counts from 1 here, as on the buttons: day 4 lets 3 days pass, after which
    // CurrentDayIndex() is 4.
    PassTime(TimeSpan::FromDays(day - 1));
    WaitUntilHomeIsFree();
  }

  // Without the habit, which would claim.
  void FollowTheShortcutOf(TreatTrailStepType type) {
    WaitForNoPopup();
    Run(1);
    Tap("TreatTrailWidget/Dish");
    // Buttons count from 1 and StepId from 0, so the step {3, 1} is tapped as Day4 and Step2.
    Tap("Day" + base::TextOf(First(type).day + 1));
    Tap("Step" + base::TextOf(First(type).step + 1) + "/ShortcutButton");
  }

  void ExpectNoWayTo(TreatTrailStepType type) {
    SCOPED_TRACE(base::TextOf(type));
    // A message left over from the type before would satisfy the wait below at once.
    ASSERT_FALSE(Sees(notAvailable));
    FollowTheShortcutOf(type);
    WaitToSee(notAvailable);
    EXPECT_TRUE(SeesPopup<TreatTrailPopup>());
    // Where the close button can't be tapped, a tap in the corner takes its place. Both the popup
    // and the message have to be gone, or the next type would start on top of them.
    Await("the popup to close", [] {
      if (!TapIfThere("TreatTrailPopup/CloseButton")) engine::Finger::Tap({1, 1});
      return !SeesPopup<TreatTrailPopup>() && !Sees(notAvailable);
    });
  }

  // A move needn't clear a card, so moves go on until the count of the tableau changes.
  void ClearACard() {
    const size_t before = Rules().Tableau().GetRemainingCards().size();
    while (Rules().Tableau().GetRemainingCards().size() == before) ASSERT_TRUE(PlayAMove());
  }

  // Time passes while the game is closed, so the launch has to work out the day from the record.
  // With 0 it is a plain restart, and a negative number turns the clock back.
  void ComeBackAfter(int32_t days) {
    Quit();
    PassTime(TimeSpan::FromDays(days));
    Launch();
  }

  // Steps of days to come move only if CanCompletePreUnlock allows their type, so what this
  // finishes depends on the day it is called on.
  static void DoEverythingBut(const std::vector<TreatTrailStepType>& left) {
    for (const TreatTrailStepType type : base::ValuesOf<TreatTrailStepType>()) {
      if (std::ranges::count(left, type) == 0) Trail().ShowProgress(type, 100'000);
    }
  }
};

TEST_F(TreatTrail, ItsLessonStartsItAndLeadsToTheFirstClaimWhereverTheGameIsKilled) {
  // Winning level 3 brings the player to level 4, the default unlockLevel.
  StartInLevel(3, {.features = {"treat_trail"}, .lessons = {"TreatTrailTutorial"}});
  PlayToTheWin();
  Run(3);
  const auto takeTheLesson = [this] {
    const tutorials::HintLog log;
    Tap("CollectButton");
    WaitToSee("Captain Crackle");
    FollowTheLesson();
    EXPECT_EQ(log.texts, tutorials::TextsOf({"Tutorials.Meta.TreatTrail.Text1", "Tutorials.Meta.TreatTrail.Text2",
                                             "Tutorials.Meta.TreatTrail.Text3"}));
    EXPECT_EQ(Trail().TokensCollected(), 5);
    EXPECT_THAT(Tracked("event_start"), testing::SizeIs(1));
  };
  // Whichever write the kill follows, the lesson has to come to the same end: one login, the
  // button on the home screen, and a play button that nothing blocks.
  KillAtEveryWrite(takeTheLesson, [this] {
    WaitUntilHomeIsFree();
    EXPECT_TRUE(ShowsTheButton());
    EXPECT_EQ(Progress(Login), 1);
    EXPECT_TRUE(CanTap("PlayButton"));
  });
}

TEST_F(TreatTrail, NoOtherLessonKeepsANewPlayerFromIt) {
  // With every feature and lesson on, the others compete with the trail's lesson for the same few
  // levels.
  Prepare({.features = {app::all}, .lessons = {app::all}});
  Launch();
  WaitForTheDeal();
  isInAHurry = true;
  while (LevelOrdinal() < 4) {
    // The first deal has already put the player into a level, so only later rounds have to start
    // one.
    if (!IsInLevel()) PlayTheNextLevel();
    PlayToTheWin();
    Tap("CollectButton");
    WaitUntilHomeIsFree();
  }
  EXPECT_TRUE(ShowsTheButton());
  EXPECT_THAT(Tracked("event_start"), testing::SizeIs(1));
}

TEST_F(TreatTrail, APlayerWhoIsPastItsLevelNeverGetsIt) {
  // The trail begins at exactly unlockLevel, so a player who is first seen at 5 has missed it.
  StartAtHome(5, {.features = {"treat_trail"}, .lessons = {"TreatTrailTutorial"}});
  WaitUntilHomeIsFree();
  EXPECT_FALSE(ShowsTheButton());
}

TEST_F(TreatTrail, DaysTurnAtMidnightUtcAndOnlyThoseWithAVisitAreLogins) {
  // 23:00 UTC is already 8:00 of the next day in Tokyo, so days counted by the local date wouldn't
  // turn an hour later.
  BeginOnDay(1, 6, {.date = base::DateTime::Utc(2026, 1, 6, 23), .zone = "Asia/Tokyo"});
  Tap("TreatTrailWidget/Dish");
  Tap("Day2");
  WaitToSee("This day is still to come");
  EXPECT_FALSE(Sees("Choose another song"));
  // ChangeSong isn't a type that gathers progress before its day, so this is lost and the pair
  // below has 0 for it. The turn of the day brings the second login.
  Trail().ShowProgress(ChangeSong, 1);
  PassTime(TimeSpan::FromHours(1));
  WaitToSee("Choose another song");
  EXPECT_EQ(std::pair(Progress(Login), Progress(ChangeSong)), std::pair(2, 0));
  // The second of seven days has just begun, which leaves 6.
  EXPECT_NEAR(Trail().RemainingTime().TotalDays(), 6, 0.01);

  // Three days after day 2 is day 5. Only days 1, 2 and 5 had a visit, which makes 3 logins, and
  // the restart on the same day adds none.
  ComeBackAfter(3);
  ComeBackAfter(0);
  EXPECT_EQ(std::pair(Trail().CurrentDayIndex(), Trail().StateOf({4, 0}).cumulativeProgress), std::pair(5, 3));
  // From before its start it begins anew.
  PassTime(TimeSpan::FromDays(-9));
  EXPECT_EQ(std::pair(Trail().IsActive(), Trail().CurrentDayIndex()), std::pair(true, 1));
}

TEST_F(TreatTrail, ItRemindsOfOpenStepsInTheEveningAndOfEachDayThatIsStillToCome) {
  BeginOnDay(1, 6);
  app::ExpectReminders(device::ReminderOrder::TreatTrail,
                       {{"Events.TreatTrailEvening", base::DateTime::Of(2025, 6, 4, 19)},
                        {"Events.TreatTrailMorning", base::DateTime::Of(2025, 6, 5, 9)}});
  // This is the seventh and last day, so there is an evening reminder but no morning one for a day
  // to follow.
  PassTime(TimeSpan::FromDays(6));
  app::ExpectReminders(device::ReminderOrder::TreatTrail,
                       {{"Events.TreatTrailEvening", base::DateTime::Of(2025, 6, 10, 19)}});
  // Once the trail is over, reminders planned earlier have to be gone too.
  PassTime(TimeSpan::FromDays(1));
  app::ExpectReminders(device::ReminderOrder::TreatTrail, {});
}

TEST_F(TreatTrail, LevelsCountWithTheirRetriesAndWithoutWhatWasUndone) {
  BeginOnDay(4, 31);
  JumpIntoLevel(31);
  // A win clears the whole tableau, so the count at the deal is the progress to expect.
  const auto cards = static_cast<int32_t>(Rules().Tableau().GetRemainingCards().size());
  const int64_t coins = Coins();
  PlayToTheWin();
  WaitForRest();
  EXPECT_EQ(Progress(ClearCards), cards) << "A kill in the win popup would lose them";
  CollectTheRewards();
  // ReachLevel holds the level itself and not a count: winning level 31 makes it 32.
  EXPECT_THAT((std::vector{Progress(ClearCards), Progress(WinLevelsInRow), Progress(ReachLevel)}),
              ElementsAre(cards, 1, 32));
  EXPECT_GT(Progress(MakeStreaks), 0);
  // The bound is cut at 3000: a gain of 900 coins asks for at least 900, one of 3400 only for
  // 3000.
  EXPECT_GE(Progress(EarnCoins), std::min<int64_t>(Coins() - coins, 3000));
  EXPECT_GT(Progress(EarnCoins), 0);

  const int32_t boosters = Progress(UseBoosters);
  JumpIntoLevel(31);
  // Three cards less the undone one, and one more after the retry, make the 3 that are added
  // below. Of the two wildcards the undone one doesn't count, and giving up sets the row of wins
  // back to 0.
  for (int card = 0; card < 3; ++card) ClearACard();
  Undo();
  TryAgain();
  ClearACard();
  PlayAWildcard();
  Undo();
  PlayAWildcard();
  GiveUp();
  EXPECT_THAT((std::vector{Progress(ClearCards), Progress(WinLevelsInRow), Progress(UseBoosters)}),
              ElementsAre(cards + 3, 0, boosters + 1));
}

TEST_F(TreatTrail, ABoosterCountsWhenItIsTakenAlongAndItsRefundEarnsNothing) {
  BeginOnDay(4, 59);
  const int64_t coins = Coins();
  const int32_t earned = Progress(EarnCoins);
  FollowTheShortcutOf(UseBoosters);
  Tap("ColorBombBooster/Plate");
  // The price has to be paid before the refund, or equal coins would prove nothing.
  Await("the booster to be paid", [&] { return Coins() < coins; });
  Services::BoosterService().Refund([](const auto&) { return true; }, 0);
  EXPECT_EQ(std::pair(Coins(), Progress(EarnCoins)), std::pair(coins, earned));
  JumpIntoLevel(59, {.boosters = {ItemType::UfoPreGameBooster}});
  WaitForRest();
  GiveUp();
  // Only the booster taken into the level counts. The refunded one would have made it 2.
  EXPECT_EQ(Progress(UseBoosters), 1);
}

TEST_F(TreatTrail, ShortcutsLeadToTheDeedsThatMoveTheirSteps) {
  // The shortcuts are tapped inside their days, so each type followed here needs its first day
  // unlocked by the sixth.
  BeginOnDay(6, 30, {.features = {"shop", "teams"}, .items = {{ItemType::CardBack8, 1}, {ItemType::Lightning, 10}}});
  shop::WaitForTheStore();

  FollowTheShortcutOf(ChangeSong);
  Tap("ForwardButton");
  Tap("SettingsPopup/CloseButton");
  EXPECT_EQ(Progress(ChangeSong), 1);

  FollowTheShortcutOf(SpinStoreBonusWheel);
  Tap("ShopPopup/ClaimButton");
  shop::CollectThePurchase();
  Tap("ShopPopup/CloseButton");
  // The wheel's prize is collected like a purchase, but mustn't count as one.
  EXPECT_EQ(std::pair(Progress(SpinStoreBonusWheel), Progress(MakePurchase)), std::pair(1, 0));

  FollowTheShortcutOf(MakePurchase);
  Tap("PQXHCPack1/PriceButton");
  // The same pack is first cancelled and then paid for, so that only the payment can have moved
  // the step.
  Tap("Sheet/Cancel");
  WaitToSee("Nothing was bought");
  TapText("Close");
  EXPECT_EQ(Progress(MakePurchase), 0);
  Run(1);
  Tap("PQXHCPack1/PriceButton");
  shop::PayAndCollect();
  WaitUntilHomeIsFree();
  EXPECT_EQ(Progress(MakePurchase), 1);

  FollowTheShortcutOf(ChangeCardDeck);
  Tap("Classic");
  Run(0.6f);
  Tap("CardBack8");
  Tap("EquipButton");
  WaitUntilHomeIsFree();
  EXPECT_EQ(Progress(ChangeCardDeck), 1);

  FollowTheShortcutOf(JoinOrCreateTeam);
  Await("the teams' screen",
        [] { return !SeesPopup<TreatTrailPopup>() && ui::PopupManager::Instance().HasActivePopups(); });
  // Opening the screen isn't the deed; the step moves when a team is joined.
  EXPECT_EQ(Progress(JoinOrCreateTeam), 0);
  // The regular player joins a team that is suggested there.
  WaitUntilHomeIsFree();
  EXPECT_EQ(Progress(JoinOrCreateTeam), 1);

  // Area 0 starts with so much done that the regular player finishes it during one wait. The tasks
  // use energy on the way, which moves UsePostcardEnergy as well.
  areas::SetProgress(0, 5);
  FollowTheShortcutOf(FinishPostcards);
  WaitForPopup<areas::TasksPopup>();
  WaitUntilHomeIsFree();
  EXPECT_EQ(Progress(FinishPostcards), 1);
  EXPECT_GE(Progress(UsePostcardEnergy), 2);

  // The step {0, 3} has to be the first of type ClearCards, because FollowTheShortcutOf looks that
  // one up. If the settings move it, the test would follow a shortcut that wasn't changed.
  Settings::TreatTrail().days[0].steps[3].shortcut = TreatTrailShortcut::AlbumScreen;
  FollowTheShortcutOf(ClearCards);
  WaitForPopup<crown_cards::AlbumsPopup>();
}

TEST_F(TreatTrail, PlacesThatAreGainedInATournamentCount) {
  BeginOnDay(6, 40, {.date = base::DateTime::Utc(2026, 1, 3, 12)});
  PlayTheNextLevel();
  PlayToTheWin();
  Tap("CollectButton");
  WaitUntilHomeIsFree();
  PassTime(TimeSpan::FromHours(10));
  WaitUntilHomeIsFree();
  ReachRank(6);
  // Reaching rank 6 may already have moved the steps. Emptying the record leaves only the climb
  // from here to be counted.
  Trail().Tamper([](TreatTrailUserData& data) {
    for (TreatTrailDayData& day : data.dayData) std::ranges::fill(day.steps, TreatTrailStepData{});
  });
  const int32_t rank = Services::LocalLeaderboard().GetPlayerRank();
  // From a rank of 3 or better the step could be claimable before the climb, and the check below
  // would show nothing.
  ASSERT_GT(rank, 3);
  FollowTheShortcutOf(BeInTopWeeklyChallenge);
  Await("the league", [] { return !SeesPopup<TreatTrailPopup>() && ui::PopupManager::Instance().HasActivePopups(); });
  WaitUntilHomeIsFree();

  EXPECT_FALSE(Trail().IsStepClaimable(First(BeInTopWeeklyChallenge)));
  ReachRank(2);
  // Each place gained is one player passed: from rank 6 to rank 2 makes 4. Both ranks are read
  // from the leaderboard, so the sum holds wherever the climb really starts and ends.
  EXPECT_EQ(Progress(PassPlayersWeeklyChallenge), rank - Services::LocalLeaderboard().GetPlayerRank());
  EXPECT_TRUE(Trail().IsStepClaimable(First(BeInTopWeeklyChallenge)));
}

TEST_F(TreatTrail, TheEventsShortcutLeadsToTheChocolateHuntWhereASpoonCounts) {
  // BeginOnDay lets 4 days pass, so the fifth day falls on the Friday of the hunt.
  BeginOnDay(5, 42, {.features = {"digging"}, .date = digging::friday.AddDays(-4)});
  Give(ItemType::DiggingSpoon, 2);
  FollowTheShortcutOf(PlayAnyEvent);
  WaitForPopup<digging::DiggingEventPopup>();
  // Opening the event isn't enough; the step waits until a spoon is used on a square.
  EXPECT_EQ(Progress(PlayAnyEvent), 0);
  Tap(digging::NameOfSquare(Services::DiggingEventService().ChocolatesCoordinatesLeftToClear().front()));
  Await("the step", [] { return Trail().IsStepClaimable(First(PlayAnyEvent)); });
}

TEST_F(TreatTrail, OnOtherDaysItLeadsToTheDiceBoardWhereARollCounts) {
  // Digging is switched on as well, so the shortcut has to choose the event that runs on this day.
  // The fifth day falls on the Tuesday of the dice.
  BeginOnDay(5, 49, {.features = {"dice", "digging"}, .date = dice::tuesday.AddDays(-4)});
  Give(ItemType::Dices, 2);
  FollowTheShortcutOf(PlayAnyEvent);
  WaitForScene(scenes::OstrelScene::DiceRoll);
  EXPECT_EQ(Progress(PlayAnyEvent), 0);
  dice::BeginToRoll(2);
  dice::FinishTheRoll();
  EXPECT_TRUE(Trail().IsStepClaimable(First(PlayAnyEvent)));
}

TEST_F(TreatTrail, TheTowersShortcutLeadsToAClimbWhereAFloorCounts) {
  using Climber = tower::TowerVisit<app::ScriptedPlayer>;
  StartAtHome(52, {.features = {"treat_trail", "tower"}, .activities = {tower::liveopsType}, .date = tower::towerDay});
  Tap("CloseButton");
  Trail().StartFeature();
  // Moving the start back by 4 days makes this the fifth day while the clock stays on the tower's
  // day. BeginOnDay would have moved the clock instead.
  Trail().Tamper([](TreatTrailUserData& data) { data.startTimestampSeconds -= 4 * 24 * 60 * 60; });
  FollowTheShortcutOf(PlayGreatClimb);
  Climber::Enter();
  EXPECT_EQ(Progress(PlayGreatClimb), 0);
  Tap("Tableau/Card1");
  Await("the step", [] { return Trail().IsStepClaimable(First(PlayGreatClimb)); });
}

TEST_F(TreatTrail, AShortcutToWhatIsNotThereYetSaysSo) {
  // The sixth day unlocks the steps, but their targets stay shut. Shop and teams are switched on
  // as in the test at level 30, where their shortcuts work, so here it is level 6 that keeps them
  // closed.
  BeginOnDay(6, 6, {.features = {"shop", "teams"}});
  for (const auto type :
       {SpinStoreBonusWheel, ChangeCardDeck, BeInTopWeeklyChallenge, JoinOrCreateTeam, PlayAnyEvent, PlayGreatClimb}) {
    ExpectNoWayTo(type);
  }
}

TEST_F(TreatTrail, ADeckThatIsChangedOnTheFirstDayIsClaimableTheMomentItsDayUnlocks) {
  BeginOnDay(1, 10);
  Tap("CollectionsButton/Dish");
  Tap("CardBacksTile");
  Tap("CardBack2");
  Tap("EquipButton");
  // ChangeCardDeck may gather progress before its day, so the change made on the first day is kept
  // until then.
  const StepId step = First(ChangeCardDeck);
  // The trail began on 4 June, so this is the last minute of its second day, and the step belongs
  // to the third.
  PassTimeUntil(base::DateTime::Utc(2025, 6, 5, 23, 59));
  EXPECT_FALSE(Trail().IsStepClaimable(step));
  PassTime(TimeSpan::FromMinutes(1));
  EXPECT_TRUE(Trail().IsStepClaimable(step));
  // Reaching the amount makes a step claimable, while isCompleted is a flag of its own that the
  // turn of the day doesn't set.
  EXPECT_FALSE(Trail().StateOf(step).isCompleted);
}

TEST_F(TreatTrail, TheLastMilestoneNeedsNeitherTheTowerNorAPurchaseAndIsCelebratedOnce) {
  BeginOnDay(7, 6);
  const int64_t undos = Owned(ItemType::Undo);
  Trail().RecordDailyLogin();
  DoEverythingBut({PlayGreatClimb, MakePurchase});
  Tap("TreatTrailWidget/Dish");
  // Does one thing for each call and is called until it returns true: it taps rewards away, claims
  // in the open day, or else opens a day that still has something to claim. The celebration ends
  // it.
  const auto claimOn = [] {
    if (SeesPopup<kit::CelebrationPopup>()) return true;
    if (SeesPopup<rewards::RewardsPopup>()) engine::Finger::Tap(engine::Screen::Size() / 2.0f);
    if (TapIfThere("StepsContainer/ClaimButton")) return false;
    for (int32_t day = 0; day < 7; ++day) {
      if (Trail().HasAnyClaimableStep(day) && TapIfThere("Day" + base::TextOf(day + 1))) break;
    }
    return false;
  };
  Await("the celebration", claimOn, 120);
  WaitUntilHomeIsFree();
  // All milestones together hold 3 undos: fewer would mean that one was skipped, more that one was
  // paid twice.
  EXPECT_EQ(Owned(ItemType::Undo), undos + 3);
  EXPECT_TRUE(kit::HomeScreen::Current()->WidgetAt(kit::HomePlace::TreatTrail)->Find("AllClaimedBadge")->IsActive());
  // The two types left out keep two of the seven days open.
  EXPECT_THAT(Tracked("day_completed"), testing::SizeIs(5));
  // The first four fields are skipped, and the seven after them are compared.
  const std::vector<std::string> claim = Tracked("tokens_claimed").at(0);
  EXPECT_THAT(std::vector(claim.begin() + 4, claim.begin() + 11),
              ElementsAre("7", "28", "Day 7", "26", "Login", "15", "15"));

  DoEverythingBut({});
  // The end claims the steps finished just now, which brings the tokens to 300. The last milestone
  // was paid before, so no popup may appear.
  PassTime(TimeSpan::FromDays(1));
  Run(3);
  EXPECT_EQ(Trail().TokensCollected(), 300);
  EXPECT_FALSE(ui::PopupManager::Instance().HasActivePopups());
  // This is the seventh day again, but a trail whose 300 tokens are taken mustn't return, unlike
  // the unfinished one in OutlivesAWrongDateAndPaysNothingTwice.
  PassTime(TimeSpan::FromDays(-1));
  Run(1);
  EXPECT_FALSE(ShowsTheButton());
  app::ExpectTheServersCopyToBeWhole<TreatTrailUserData>();
}

TEST_F(TreatTrail, AClaimPaysItsMilestoneOnceWhereverTheGameIsKilled) {
  BeginOnDay(2, 6);
  // The login step gives 5 tokens, so 55 is just short of the milestone at 60.
  Trail().Tamper([](TreatTrailUserData& data) { data.tokensCollected = 55; });
  const int64_t undos = Owned(ItemType::Undo);
  const auto claim = [] { Trail().ClaimStep(First(Login)); };
  KillAtEveryWrite(claim, [&] {
    // Claiming again covers both cases: if the kill came after the claim was saved, this finds
    // nothing to claim; if before, it does the work. Either way there are 60 tokens and 2 more
    // undos.
    claim();
    EXPECT_EQ(std::pair(Trail().TokensCollected(), Owned(ItemType::Undo)), std::pair(60, undos + 2));
  });
}

TEST_F(TreatTrail, AnEndDuringALevelPaysWhatUnclaimedStepsReachOnceAndAtHome) {
  BeginOnDay(3, 9);
  DoEverythingBut({});
  const int64_t undos = Owned(ItemType::Undo);
  PlayTheNextLevel();
  // Five days after the third is past the seventh, so the trail ends while the level is being
  // played. Nothing may open over it, and the rewards wait for the home screen.
  PassTime(TimeSpan::FromDays(5));
  Run(2);
  EXPECT_FALSE(ui::PopupManager::Instance().HasActivePopups());
  GiveUp();
  WaitToSee(leftOver);
  WaitUntilHomeIsFree();
  // The restart after the payment would show a pending end that wasn't cleared, as it would pay
  // and send event_end again.
  ComeBackAfter(0);
  WaitUntilHomeIsFree();
  EXPECT_EQ(std::pair(Trail().TokensCollected(), Owned(ItemType::Undo)), std::pair(170, undos + 2));
  EXPECT_FALSE(ShowsTheButton());
  EXPECT_THAT(Tracked("event_end"), testing::SizeIs(1));
}

TEST_F(TreatTrail, OutlivesAWrongDateAndPaysNothingTwice) {
  BeginOnDay(3, 9);
  DoEverythingBut({});
  const int64_t undos = Owned(ItemType::Undo);
  // Two weeks back is before the start, where nothing ends and nothing is paid. Two weeks ahead
  // ends the trail and pays 2 undos, and the second such visit must add none.
  for (const int days : {-14, 14, 14}) {
    SCOPED_TRACE(days);
    LookInOnAWrongDate(days);
    EXPECT_EQ(std::pair(Trail().IsActive(), Trail().CurrentDayIndex()), std::pair(true, 3));
    EXPECT_TRUE(ShowsTheButton());
    EXPECT_EQ(Owned(ItemType::Undo), undos + (days > 0 ? 2 : 0)) << "Only an end pays";
  }
}

TEST_F(TreatTrail, LosesNeitherADayNorALoginByAWrongDate) {
  BeginOnDay(1, 6);
  // Each row adds up to 0, so its last visit is on the first day again: {-7, 14, -7} goes a week
  // back, then a week ahead, then home.
  for (const std::vector<int32_t>& visits : std::vector<std::vector<int32_t>>{{3, -3}, {-3, 3}, {-7, 14, -7}}) {
    SCOPED_TRACE(testing::PrintToString(visits));
    for (const int32_t days : visits) {
      ComeBackAfter(days);
      WaitUntilHomeIsFree();
      // More than 7 days left would mean a start that lies in the future.
      EXPECT_LE(Trail().RemainingTime(), TimeSpan::FromDays(7));
    }
    EXPECT_EQ(Trail().CurrentDayIndex(), 1);
  }
  // The first day and these four launches make 5 logins, so the visits on wrong dates mustn't have
  // used one up.
  for (int day = 2; day <= 5; ++day) ComeBackAfter(1);
  EXPECT_EQ(std::pair(Trail().CurrentDayIndex(), Trail().StateOf({4, 0}).cumulativeProgress), std::pair(5, 5));
}

TEST_F(TreatTrail, AnEndThatCompletesItIsCelebratedFirstAndPaidOnceWhereverTheGameIsKilled) {
  BeginOnDay(7, 6);
  DoEverythingBut({});
  // The popup stays open over the turn of the day, so the end has to close it before it
  // celebrates.
  Tap("TreatTrailWidget/Dish");
  Run(1);
  Trail().ShowProgress(Login, 7);
  Trail().ShowProgress(ReachLevel, 60);
  const int64_t undos = Owned(ItemType::Undo);
  const auto end = [this] {
    PassTime(TimeSpan::FromDays(1));
    WaitForPopup<kit::CelebrationPopup>();
    EXPECT_FALSE(SeesPopup<TreatTrailPopup>() || Sees(leftOver));
    // The celebration stays until it is tapped, and only then do the rewards appear.
    Await("the rewards", [] {
      if (SeesPopup<kit::CelebrationPopup>()) engine::Finger::Tap(engine::Screen::Size() / 2.0f);
      return Sees(leftOver);
    });
  };
  KillAtEveryWrite(end, [&] {
    WaitUntilHomeIsFree();
    // The end pays every milestone at once, and the sums are those of a trail claimed by hand: 300
    // tokens and 3 undos.
    EXPECT_EQ(std::pair(Trail().TokensCollected(), Owned(ItemType::Undo)), std::pair(300, undos + 3));
  });
}

}  // namespace
}  // namespace treat_trail
