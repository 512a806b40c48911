/*
 * Plays hunts through the running game: won, lost while the game was closed, cut short by kills,
 * and refused. The fixture starts a player at level 59 and prepares the troll for a given
 * distance. Some stories then win real levels through the screens, while others call the service
 * and raise the level directly.
 */
#include <gmock/gmock.h>

#include "app/testing/planned_reminders.h"
#include "app/testing/regular_player.h"
#include "app/testing/server_copy.h"
#include "app/testing/tracked_events.h"
#include "contracts/levels/level_progression_service.h"
#include "features/achievements/local_platform.h"
#include "features/troll_hunt/testing/hunter.h"
#include "features/troll_hunt/troll_popups.h"
#include "framework/persistence/save_together.h"
#include "kit/home/home_screen.h"
#include "kit/home/play_button_controller.h"
#include "levels/progression/level_progression_settings.h"
#include "rewards/play/play_popup_controller.h"
#include "tutorials/testing/hint_log.h"

namespace troll_hunt {
namespace {

using base::TimeSpan;
using rules::ItemType;
using testing::ElementsAre;

// Stories begin on a Wednesday at noon, twelve hours into the event.
class TrollHunt : public app::RegularPlayer {
 protected:
  static CatchTheTrollService& Troll() { return Services::CatchTheTroll(); }
  // Raises the level without playing it. The service learns of it from the event on the bus, as
  // after a real win.
  static void CountAWin() { Services::LevelProgression().IncreaseCurrentLevel(); }
  static bool ShowsTheMarker() { return kit::HomeScreen::Current()->PlayButton()->Owner().Find("Pin")->IsActive(); }
  static size_t Tracked(std::string_view trigger) {
    return app::TrackedGenericEvents("catch_the_troll", trigger).size();
  }
  static double Achieved() {
    return Services::GetService<achievements::LocalPlatform>().BestOf(kit::Achievement::ThisIsHowWeTroll);
  }

  void Begin(int32_t distance) {
    StartAtHome(59, {.features = {"troll_hunt", "achievements"}});
    LureTheTroll(distance);
  }
  void BeginAHunt(int32_t distance) {
    Begin(distance);
    // The order is that of a real win: the hunt starts first, then the same win is counted, which
    // takes a distance of 4 from 5 left to 4. Marking it as seen stands in for the popup.
    ASSERT_TRUE(Troll().TryNewHuntActivation());
    CountAWin();
    Troll().MarkHuntActivationAsSeen();
  }
  void WinALevel() {
    PlayTheNextLevel();
    PlayToTheWin();
    Tap("CollectButton");
  }
};

TEST_F(TrollHunt, AHuntOfFourNeedsFourWinsAfterTheFirstWhateverIsLostBetween) {
  Begin(4);
  const tutorials::HintLog log;
  WinALevel();
  Tap("TrollPopup/Found");
  WaitToSee("has grabbed your chest");
  FollowTheLesson();
  ASSERT_EQ(log.texts.size(), 2u);
  // 4 levels at 130 seconds each are 520 seconds, which is 8 whole minutes.
  EXPECT_EQ(log.texts[1], "After him! Win 4 levels within 8m to get it back.");
  EXPECT_TRUE(ShowsTheMarker());

  WaitToSee("Win 4 more levels");
  Tap("TrollPlayWidget/InfoButton");
  Tap("TrollInfoPopup/DoneButton");
  PayTheEntry();
  // A round that is given up must not change the count, so the loop still starts at 4.
  GiveUp();
  for (int32_t left = 4; left > 1; --left) {
    EXPECT_EQ(Troll().Hunt().targetDistanceLeft, left);
    WinALevel();
  }
  // The fourth win is outside the loop because it ends the hunt and brings up the popup.
  WinALevel();
  WaitToSee("Got him!");
  const int64_t undos = Owned(ItemType::Undo);
  WaitUntilHomeIsFree();
  EXPECT_EQ(Owned(ItemType::Undo), undos + 2);
  EXPECT_EQ(Achieved(), 100);
  EXPECT_FALSE(ShowsTheMarker());
  // The hunt starts twice because the level that was given up is begun again with 4 still left.
  // The six rounds are the win that uncovered the chest, the one given up and the four wins after
  // it.
  EXPECT_THAT((std::array{Tracked("hunt_start"), Tracked("hunt_won"), Tracked("gameround")}), ElementsAre(2, 1, 6));
}

TEST_F(TrollHunt, ADeadlineThatPassesWhileTheGameIsClosedLosesTheChest) {
  BeginAHunt(4);
  // The reminder is due 300 seconds before the deadline, by the default setting.
  const base::DateTime warning = Troll().Hunt().deactivationDateTime.Value().AddMinutes(-5);
  EXPECT_EQ(app::PlannedReminders(device::ReminderOrder::TrollHunt),
            (app::Reminders{{"Events.CatchTheTroll.Normal", warning}}));
  Quit();
  // Exactly the length of the hunt, so no time is left at the launch.
  PassTime(TimeSpan::FromSeconds(4 * 130));
  Launch();
  EXPECT_EQ(Troll().CurrentHuntState(), HuntState::Failed);
  // This win comes too late to count. It only leads back home, where the loss is shown.
  WinALevel();
  WaitToSee("He got away!");
  const int64_t undos = Owned(ItemType::Undo);
  WaitUntilHomeIsFree();
  // Showing the loss is enough to free the way for a next hunt.
  EXPECT_EQ(Troll().CurrentHuntState(), HuntState::Cooldown);
  EXPECT_EQ(Owned(ItemType::Undo), undos);
  EXPECT_EQ(Achieved(), 0);
  EXPECT_TRUE(app::PlannedReminders(device::ReminderOrder::TrollHunt).empty());
  app::ExpectTheServersCopyToBeWhole<CatchTheTrollUserData>();
}

TEST_F(TrollHunt, TheChestIsPaidOnceWhereverTheGameIsKilledEvenIfTheEventEndsMeanwhile) {
  StartAtHome(59, {.features = {"troll_hunt"}});
  // With a single tier the chest is the same whatever distance is drawn.
  Settings::CatchTheTroll().tierSettingsList.resize(1);
  // The session must have lasted 10 minutes before a hunt may begin.
  PassTime(TimeSpan::FromMinutes(10));
  // Half of the attempts fail by chance, so it has to be tried repeatedly.
  Await("a hunt", [] { return Troll().TryNewHuntActivation(); });
  while (Troll().Hunt().targetDistanceLeft > 1) CountAWin();
  const base::DateTime end = Troll().Schedule().NextDeactivation();
  const int64_t undos = Owned(ItemType::Undo);
  KillAtEveryWrite(
      [&] {
        // The last win is made inside the part that is killed, so the change to Succeeded is
        // covered too.
        framework::SaveTogether(&CountAWin);
        CatchTheTrollRewardsPopupController::Open();
        WaitUntilHomeIsFree();
      },
      [&] {
        PassTimeUntil(end);
        WaitUntilHomeIsFree();
        // Whether the popup paid the chest or the event's end left it as a debt, the player must
        // have it once.
        EXPECT_EQ(Owned(ItemType::Undo), undos + 1);
      });
}

TEST_F(TrollHunt, NoHuntBeginsTooSoonOrTooLate) {
  Begin(4);
  CatchTheTrollSettings& settings = Settings::CatchTheTroll();
  // Changes one setting for a single attempt and puts it back, so each refusal comes from that
  // setting alone.
  const auto isRefusedWith = [](int32_t& setting, int32_t value) {
    const int32_t before = std::exchange(setting, value);
    const bool hasBegun = Troll().TryNewHuntActivation();
    setting = before;
    return !hasBegun;
  };
  EXPECT_TRUE(isRefusedWith(settings.unlockLevel, 60));
  EXPECT_TRUE(isRefusedWith(settings.randomSpawnChancePercentage, 0));
  EXPECT_TRUE(isRefusedWith(settings.sessionInitialTimeInMinutes, 100'000'000));
  // The event is only twelve hours old, and without an earlier hunt the rest counts from its
  // start.
  EXPECT_TRUE(isRefusedWith(settings.cooldownTimeInMinutes, 13 * 60));
  // Four levels at 21 hours each make a hunt of 84 hours.
  EXPECT_TRUE(isRefusedWith(settings.timerMultiplierInSeconds, 21 * 3600)) << "It would outlast the event";

  const int32_t levelsLeft = Settings::LevelProgression().LevelsCount() - 59;
  // From level 59 this distance, plus the win that starts the hunt, goes one level past the last.
  // One less ends exactly on it.
  LureTheTroll(levelsLeft);
  EXPECT_FALSE(Troll().TryNewHuntActivation());
  LureTheTroll(levelsLeft - 1);
  ASSERT_TRUE(Troll().TryNewHuntActivation());

  LureTheTroll(4);
  // Four minutes into the rest of five, so after the outcome is marked as shown one more minute is
  // needed.
  PassTimeUntil(Troll().Hunt().deactivationDateTime.Value().AddMinutes(4));
  EXPECT_TRUE(isRefusedWith(settings.cooldownTimeInMinutes, 0)) << "The outcome has not been shown";
  Troll().MarkHuntStateAsCooldown();
  EXPECT_FALSE(Troll().TryNewHuntActivation());
  PassTime(TimeSpan::FromMinutes(1));
  EXPECT_TRUE(Troll().TryNewHuntActivation());
}

TEST_F(TrollHunt, TheShippedTiersLeaveNoGapAndWithoutAnyThereIsNoHunt) {
  StartAtHome(59, {.features = {"troll_hunt"}});
  // Goes one step beyond each end, so 3 and 12 must have no tier.
  for (int32_t distance = 3; distance <= 12; ++distance) {
    EXPECT_EQ(Settings::CatchTheTroll().TierFor(distance) != nullptr, distance >= 4 && distance <= 11) << distance;
  }
  LureTheTroll(4);
  Settings::CatchTheTroll().tierSettingsList.clear();
  EXPECT_FALSE(Troll().TryNewHuntActivation());
  EXPECT_THAT(TakeErrors(), ElementsAre(testing::HasSubstr("tiers")));
}

}  // namespace
}  // namespace troll_hunt
