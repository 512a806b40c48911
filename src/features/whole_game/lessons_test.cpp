/*
 * Checks that the lessons in the tutorial table can be given and come at the right time. The
 * shorter stories ask single rows whether they are due, or watch a tip on the screen. The long one
 * plays level after level until no lesson is due any more, on six machines that combine two
 * languages with three widths.
 */
#include <gmock/gmock.h>

#include "app/testing/regular_player.h"
#include "contracts/tutorials/tutorial_service.h"
#include "features/bubblegum/testing/gum_player.h"
#include "features/login_calendar/daily_login_popup.h"
#include "features/teams/team_service.h"
#include "sdk/host/ystra_device_info_service.h"
#include "tutorials/lesson.h"
#include "tutorials/testing/hint_log.h"
#include "tutorials/tutorial_definitions.h"

namespace whole_game {
namespace {

using tutorials::TutorialDefinition;
using tutorials::TutorialDefinitions;

class Lessons : public app::Story {
 protected:
  // Asks only the row's own condition. Whether the player has finished the lesson is a separate
  // question, which the long test puts to the tutorial service.
  static bool IsDue(std::string_view lesson) { return TutorialDefinitions::GetTutorialDefinition(lesson)->ShouldRun(); }
};

// A row without one is passed over in silence.
TEST_F(Lessons, EveryRowHasItsScript) {
  StartAtHome(75, {.features = {app::all}});
  for (const TutorialDefinition& row : TutorialDefinitions::Tutorials()) {
    // An EXPECT lets the loop go on, so one run names all rows that lack a script.
    EXPECT_NE(tutorials::LessonEntry::Find(row.TutorialId), nullptr) << row.TutorialId;
  }
}

TEST_F(Lessons, TheTeamEventKeepsNoOtherBackWhileItsButtonIsLocked) {
  using bubblegum::GumPlayer;
  StartAtHome(44, {.features = {"bubblegum"}, .date = bubblegum::monday.AddHours(1)});
  GumPlayer::WaitForTheButton();
  GumPlayer::Join(teams::cupcakeCrew);
  Await("the event to start", [] { return GumPlayer::Event().CanTakePart(); });
  // The player has to leave the present team first, and its id is fetched anew for each move.
  const auto moveTo = [](base::Id team) {
    GumPlayer::Finish(Services::Teams().LeaveTeam(GumPlayer::Fetch()->Id));
    GumPlayer::Join(team);
  };
  moveTo(teams::teamOfThree);
  EXPECT_FALSE(IsDue("BubblegumEventTutorial"));
  moveTo(teams::cupcakeCrew);
  EXPECT_TRUE(IsDue("BubblegumEventTutorial"));
  Services::GetService<sdk::YstraDeviceInfoService>().ForceOffline();
  // Only the connection has changed since the check above, so it alone must make the lesson not
  // due.
  EXPECT_FALSE(IsDue("BubblegumEventTutorial"));
}

TEST_F(Lessons, ATipCanBeReadBeforeTheLoginCalendarComes) {
  for (const auto& [level, lesson, tip] : {std::tuple(21, "Level21MetaTutorial", "favourite song"),
                                           {22, "PlayerProfileTooltipMetaTutorial", "This is you!"}}) {
    SCOPED_TRACE(lesson);
    StartAtHome(level, {.features = {"login_calendar", "teams"}, .lessons = {lesson}});
    WaitToSee(tip);
    // The tip has to last these two seconds, and only then is the calendar's popup awaited.
    Run(2);
    EXPECT_TRUE(Sees(tip));
    WaitForPopup<login_calendar::DailyLoginPopup>();
    Quit();
    // Both rounds wait for the daily popup, so the second needs a new day.
    PassTime(base::TimeSpan::FromDays(1));
  }
}

using engine::TestWorld;

class LongLessons : public app::RegularPlayer, public testing::WithParamInterface<TestWorld::Machine> {
 protected:
  LongLessons() { TestWorld::machine = GetParam(); }
  ~LongLessons() override { TestWorld::machine = usual; }

 private:
  // Initialised before the constructor's body sets the new machine, so the destructor can put the
  // old one back.
  const TestWorld::Machine usual = TestWorld::machine;
};

// A visit has one lesson, so one that stays due without ever being given would keep all later rows back.
TEST_P(LongLessons, OneWhoHasHadNoneAtHomeGetsThemAllInTurn) {
  // These are the lessons still to be given: this one by name, then each row of the table that
  // belongs to the Meta scene.
  std::vector<std::string> lessons{"BubblegumEventNoTeamNotification"};
  for (const TutorialDefinition& row : TutorialDefinitions::Tutorials()) {
    if (row.Scene == scenes::OstrelScene::Meta) lessons.emplace_back(row.TutorialId);
  }
  StartAtHome(
      75,
      {.features = {app::all}, .activities = {app::all}, .lessons = lessons, .date = base::DateTime::Utc(2026, 1, 6)});
  const auto due = [] {
    std::vector<std::string_view> ids;
    for (const TutorialDefinition& row : TutorialDefinitions::Tutorials()) {
      if (!Services::Tutorials().HasFinishedTutorial(row.TutorialId) && row.ShouldRun()) ids.push_back(row.TutorialId);
    }
    return ids;
  };
  const tutorials::HintLog log;
  WaitUntilHomeIsFree();
  // With fewer than six lessons due at the start the test would prove little, so it stops before
  // the long loop.
  ASSERT_THAT(due(), testing::SizeIs(testing::Gt(5)));
  // The limit of 40 ends the loop if a lesson stays due for good, and the check below then prints
  // its id. The list is only asked for at home.
  for (int visit = 0; visit < 40 && !(IsAtHome() && due().empty()); ++visit) {
    WinTheNextLevel();
    WaitUntilHomeIsFree();
  }
  EXPECT_THAT(due(), testing::IsEmpty());
}

INSTANTIATE_TEST_SUITE_P(, LongLessons,
                         testing::Values(TestWorld::Machine{"en-US", 1200, 900}, TestWorld::Machine{"en-US", 1440, 810},
                                         TestWorld::Machine{"en-US", 1680, 720}, TestWorld::Machine{"de-DE", 1200, 900},
                                         TestWorld::Machine{"de-DE", 1440, 810},
                                         TestWorld::Machine{"de-DE", 1680, 720}),
                         [](const auto& each) {
                           // German at a width of 1440 is named de1440. The width alone would give
                           // two cases the same name.
                           return each.param.locale.substr(0, 2) + std::to_string(each.param.screenWidth);
                         });

}  // namespace
}  // namespace whole_game
