/*
 * Plays the picnic through the real home screen, levels and popups, with time moved by hand. The
 * stories cover winning and claiming, the level and the days it needs, ends that fall into a level
 * or an absence, wrong clocks, and kills between writes. Most compare what the player owns before
 * and after, so a prize paid twice fails just as one that is missing.
 */
#include <gmock/gmock.h>

#include "app/testing/regular_player.h"
#include "engine/widgets/label.h"
#include "features/picnic/testing/picnic_assets.h"
#include "features/picnic/testing/picnic_popups.h"
#include "features/picnic/testing/picnic_service.h"
#include "kit/home/home_screen.h"
#include "rewards/popup/rewards_popup.h"

namespace picnic {
namespace {

using base::TimeSpan;
using rules::ItemType;

// Stories begin on a Wednesday at noon.
class Picnic : public app::RegularPlayer {
 protected:
  static PicnicService& Event() { return Services::Picnic(); }
  static bool ShowsTheButton() { return kit::HomeScreen::Current()->Shows(kit::HomePlace::OtherRight); }

  // The words on a part of the button; empty while that is off.
  static std::string OnTheButton(std::string_view part) {
    // Gives the button time to catch up with the service before its label is read.
    Run(0.3f);
    const auto node = kit::HomeScreen::Current()->WidgetAt(kit::HomePlace::OtherRight)->Find(part);
    return node->IsActiveInTree() ? node->FirstBelow<engine::Label>()->Text() : "";
  }

  void StartWithSweets(int32_t sweets) {
    StartAtHome(8, {.features = {"picnic"}});
    Event().AddSweets(sweets);
  }
  // The time is taken from the schedule, so this means the end of the picnic that is running at
  // the call.
  void PassTheEnd() { PassTimeUntil(Event().Schedule().NextDeactivation()); }
};

// A real feature's are checked with all that ship.
TEST_F(Picnic, ItsTemplatesAreSound) {
  // The check looks through the catalogues, so the picnic's own has to be added before it.
  AddPicnicAssets();
  EXPECT_THAT(engine::CheckAssets("templates/picnic"), testing::IsEmpty());
}

TEST_F(Picnic, AWinFillsTheBasketAndItsPrizeIsClaimedInThePopup) {
  StartAtHome(8, {.features = {"picnic"}});
  // From Wednesday noon, 1 day and 11 hours lead to late Thursday evening.
  EXPECT_EQ(OnTheButton("Tag"), "1d 11h");
  EXPECT_EQ(OnTheButton("News"), "!");
  Tap("PicnicButton/Dish");
  WaitToSee("Sweets to the next prize: 1");
  Tap("PicnicPopup/PlayButton");
  Tap("StartButton");
  WaitForTheDeal();
  PlayToTheWin();
  CollectTheRewards();
  // The count is that of prizes to claim, not of sweets. The one win brought the first sweet, and
  // the first goal is 1.
  EXPECT_EQ(OnTheButton("Count"), "1");
  EXPECT_EQ(OnTheButton("News"), "");

  const int64_t undos = Owned(ItemType::Undo);
  Tap("PicnicButton/Dish");
  Tap("ClaimButton");
  WaitForPopup<rewards::RewardsPopup>();
  // Restarts while the rewards are still on show: the prize must be there already, and only once.
  RestartInPlace();
  WaitForHome();
  EXPECT_EQ(Owned(ItemType::Undo), undos + 1);
  // Claiming doesn't use up sweets, but the prize no longer counts on the button.
  EXPECT_EQ(Event().Sweets(), 1);
  EXPECT_EQ(OnTheButton("Count"), "");
}

TEST_F(Picnic, ItWaitsForItsLevelAndItsDays) {
  StartAtHome(7, {.features = {"picnic"}});
  EXPECT_FALSE(ShowsTheButton());
  // Reaching level 8 is enough; it need not be won.
  JumpIntoLevel(8);
  GiveUp();
  EXPECT_TRUE(ShowsTheButton());

  Tap("PicnicButton/Dish");
  WaitForPopup<PicnicPopup>();
  // The end comes while the popup is open, which has to close by itself.
  PassTheEnd();
  Run(1);
  EXPECT_FALSE(ShowsTheButton());
  EXPECT_FALSE(ui::PopupManager::Instance().HasActivePopups()) << "An empty basket gets no farewell";

  PassTimeUntil(Event().Schedule().NextActivation());
  // The next picnic is news again, though the popup of the last one was opened.
  EXPECT_EQ(OnTheButton("News"), "!");
}

TEST_F(Picnic, AnEndDuringALevelLeavesItAloneAndIsToldAtHome) {
  StartWithSweets(1);
  const int64_t undos = Owned(ItemType::Undo);
  JumpIntoLevel(8);
  PassTheEnd();
  Run(2);
  EXPECT_FALSE(ui::PopupManager::Instance().HasActivePopups());
  PlayToTheWin();
  CollectTheRewards();

  // Still 1: the win came after the end and adds no sweet to the finished picnic.
  WaitToSee("Sweets in your basket: 1");
  WaitUntilHomeIsFree();
  EXPECT_EQ(Owned(ItemType::Undo), undos + 1);
  EXPECT_FALSE(ShowsTheButton());
}

TEST_F(Picnic, AWinJustBeforeTheEndStillCounts) {
  // The win is worth 2 sweets at this multiplier, hence the 2 in the farewell.
  StartInLevel(8, {.features = {"picnic"}, .multiplier = 2});
  PlayToTheWin();
  // By now the level is won but its rewards are not collected, and the end is put between the two.
  Await("the win popup", [] { return CanTap("CollectButton"); });
  PassTheEnd();
  CollectTheRewards();
  WaitToSee("Sweets in your basket: 2");
}

TEST_F(Picnic, AfterAWeekAwayTheOldOnePaysAndANewOneRuns) {
  StartWithSweets(3);
  const int64_t coins = Coins();
  Quit();
  // Seven days on it is Wednesday noon again, so the next picnic is already running when the old
  // one is paid out.
  PassTime(TimeSpan::FromDays(7));
  Launch();
  WaitToSee("Sweets in your basket: 3");
  WaitUntilHomeIsFree();
  EXPECT_EQ(Coins(), coins + 2'000);
  EXPECT_TRUE(Event().IsRunning());
  EXPECT_EQ(Event().Sweets(), 0);

  // A clock that is set back doesn't bring a finished picnic round again.
  PassTheEnd();
  // An hour before the end that was just passed the schedule alone would say yes, but this picnic
  // is over.
  PassTime(TimeSpan::FromHours(-1));
  EXPECT_FALSE(Event().IsRunning());
}

TEST_F(Picnic, OneThatAWrongDateHasEndedBeginsAnewOnItsDays) {
  StartWithSweets(1);
  for (const int days : {30, -30, 365}) {
    LookInOnAWrongDate(days);
    EXPECT_TRUE(Event().IsRunning()) << days;
    // The sweet from the start is gone, which shows that a new picnic began and the old one didn't
    // go on.
    EXPECT_EQ(Event().Sweets(), 0);
  }
}

TEST_F(Picnic, AnEndThatIsFirstSeenOnADateBehindPaysOnceTheDateIsRight) {
  StartWithSweets(3);
  const int64_t coins = Coins();
  // The steps add up: the game is opened 23 days behind, then 7 days ahead, then 8 days ahead of
  // the start.
  for (const int days : {7 - 30, 30, 1}) {
    PassTime(TimeSpan::FromDays(days));
    RestartInPlace();
    WaitUntilHomeIsFree();
    // Nothing is paid on the early date, 2,000 coins on the second, and no more on the third.
    EXPECT_EQ(Coins(), coins + (days < 0 ? 0 : 2'000));
  }
  // Eight days on is Thursday noon, before that picnic's end in the evening.
  EXPECT_TRUE(Event().IsRunning());
}

TEST_F(Picnic, EachPrizeIsPaidOnceWhereverTheGameIsKilled) {
  StartWithSweets(3);
  const int64_t undos = Owned(ItemType::Undo);
  const int64_t coins = Coins();
  // Taken once at the start, because after the end the schedule would name the next picnic's.
  const base::DateTime end = Event().Schedule().NextDeactivation();
  const auto seeItThrough = [&] {
    PassTimeUntil(end + TimeSpan::FromHours(1));
    Run(0.5f);
    WaitUntilHomeIsFree();
  };
  KillAtEveryWrite(
      [&] {
        // The first prize is claimed by hand and the other is left to the farewell, so both ways
        // of paying are interrupted.
        Event().Claim(0);
        seeItThrough();
      },
      [&] {
        // Whatever the kill cut short is finished first; only then must the totals be exact.
        seeItThrough();
        EXPECT_EQ(Owned(ItemType::Undo), undos + 1);
        EXPECT_EQ(Coins(), coins + 2'000);
      });
}

TEST_F(Picnic, TheRegularPlayerClaimsWhatTheyHaveReached) {
  StartWithSweets(1);
  WinTheNextLevel();
  EXPECT_TRUE(Event().IsClaimed(0));
  // One sweet from the start and one from the win; the claim took none away.
  EXPECT_EQ(Event().Sweets(), 2);
}

}  // namespace
}  // namespace picnic
