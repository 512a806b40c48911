#include <gmock/gmock.h>

#include "app/testing/scripted_player.h"
#include "contracts/features/feature_events.h"
#include "contracts/session/control_events.h"
#include "features/achievements/local_platform.h"
#include "sdk/sheet_door.h"
#include "tutorials/lessons_under_way.h"
#include "ui/localization/localization.h"

namespace achievements {
namespace {

using enum kit::Achievement;
using testing::IsEmpty;
using testing::Not;

class Achievements : public app::Story {
 protected:
  // The titles' keys, each as often as it was shown.
  std::vector<std::string> TakeBanners() {
    std::vector<std::string> keys;
    Run(1);
    while (const auto* banner = sdk::Sheets().FrontBanner()) {
      keys.push_back(banner->content.title.key);
      sdk::Sheets().Dismiss(banner->id, false);
      Run(1);
    }
    return keys;
  }
  static double BestOf(kit::Achievement achievement) {
    return Services::GetService<LocalPlatform>().BestOf(achievement);
  }
};

TEST_F(Achievements, AHammerIsNamedOnce) {
  StartInLevel(31, {.features = {"achievements"}});
  TakeBanners();
  PlayALollipop();
  UseTheBoosterOn(Rules().Tableau().GetCardsOnTop().front());
  WaitToSee("Hammer time");
  TakeBanners();
  PlayALollipop();
  UseTheBoosterOn(Rules().Tableau().GetCardsOnTop().front());
  WaitForRest();
  EXPECT_THAT(TakeBanners(), IsEmpty());
  EXPECT_EQ(BestOf(AnEven100), 30);

  Quit();
  Launch();
  EXPECT_THAT(TakeBanners(), IsEmpty());
}

TEST_F(Achievements, OneThatIsReachedBehindAPopupIsNamedAfterIt) {
  StartAtHome(5, {.features = {"achievements"}});
  TakeBanners();
  Tap("SettingsButton");
  kit::GooglePlayGamesAchievements::Unlock(MakesTheDreamWork);
  Run(1);
  EXPECT_THAT(TakeBanners(), IsEmpty());
  Tap("Done");
  WaitToSee("Better together");

  Tap("SettingsButton");
  kit::GooglePlayGamesAchievements::Unlock(SomethingFishy);
  Quit();
  Launch();
  WaitToSee("Something fishy");
}

TEST_F(Achievements, ABannerMakesWayForAPopupAndComesAgainAfterIt) {
  StartAtHome(5, {.features = {"achievements"}});
  TakeBanners();
  kit::GooglePlayGamesAchievements::Unlock(MakesTheDreamWork);
  WaitToSee("Better together");
  Tap("SettingsButton");
  Run(0.5f);
  EXPECT_FALSE(Sees("Better together"));
  Tap("Done");
  WaitToSee("Better together");
  Tap("SettingsButton");
  Tap("Done");
  EXPECT_THAT(TakeBanners(), IsEmpty());
}

TEST_F(Achievements, OneThatIsReachedInALessonIsNamedAfterIt) {
  StartInLevel(1, {.features = {"achievements"}, .lessons = {"Level2MetaTutorial"}});
  PlayToTheWin();
  CollectTheRewards();
  TakeBanners();
  kit::GooglePlayGamesAchievements::Unlock(MakesTheDreamWork);
  Await("the lesson", SeesAHint);
  while (tutorials::IsAnyLessonUnderWay()) {
    ASSERT_FALSE(sdk::Sheets().FrontBanner());
    if (!FollowAHint()) Step();
  }
  WaitToSee("Better together");
}

TEST_F(Achievements, OneThatIsReachedDuringTheStartIsNamedInThePlayersLanguage) {
  const base::Subscription english([locale = machine.locale] { machine.locale = locale; });
  machine.locale = "de-DE";
  Prepare({.features = {"achievements"}});
  BeginLaunch();
  Await("the platform", [] { return Services::TryGetService<LocalPlatform>() != nullptr; });
  kit::GooglePlayGamesAchievements::Unlock(MakesTheDreamWork);
  LeaveBoot();
  WaitToSee("Gemeinsam stark");
}

TEST_F(Achievements, ANewPlayersFirstWinIsNamed) {
  Prepare({.features = {"achievements"}});
  Launch();
  WaitForTheDeal();
  EXPECT_EQ(BestOf(BabysFirstGame), 0);
  PlayToTheWin();
  WaitToSee("First taste");
}

TEST_F(Achievements, FiveWinsInARowAreAHotStreakAndAQuitBeginsAnew) {
  StartInLevel(14, {.features = {"achievements"}});
  const auto winAndGoOn = [this] {
    EXPECT_EQ(BestOf(HotStreak), 0);
    Services::EventBus().Publish(session::CheatWinGameEvent{});
    CollectTheRewards();
    PlayTheNextLevel();
  };
  winAndGoOn();
  TakeBanners();
  GiveUp();
  PlayTheNextLevel();
  for (int win = 1; win <= 5; ++win) winAndGoOn();
  EXPECT_EQ(BestOf(HotStreak), 100);
}

TEST_F(Achievements, PostcardsAndDiceCountInSteps) {
  StartAtHome(5, {.features = {"achievements"}});
  Services::EventBus().Publish(areas::AreaCompletedEvent{0});
  Services::EventBus().Publish(dice::DiceRolledEvent{});
  EXPECT_EQ(BestOf(JustNeedsAStamp), 100);
  EXPECT_EQ(BestOf(PostmanAlwaysRingsTwice), 50);
  EXPECT_EQ(BestOf(PostalInspector), 10);
  EXPECT_EQ(BestOf(RollThemBones), 2);

  for (const auto achievement : base::ValuesOf<kit::Achievement>()) {
    for (const char* part : {".Title", ".Text"}) {
      const std::string key = "Achievements." + base::TextOf(achievement) + part;
      EXPECT_THAT(ui::Localization::Get(key).Value, Not(testing::HasSubstr("Achievements.")));
    }
  }
}

}  // namespace
}  // namespace achievements
