/*
 * Presses the buttons of the developer console by name and checks what they do to a running game.
 * The first tests follow single buttons through their effects on the services and the screen. The
 * last one sweeps the console: Places lists the situations, each with a function that starts a
 * game there, and the buttons that belong to a situation are pressed one by one in new games. Both
 * ways go through Press, which finds a button by its group and text.
 */
#include <gmock/gmock.h>

#include "app/testing/scripted_player.h"
#include "app/testing/tracked_events.h"
#include "devtools/console/cmd.h"
#include "devtools/console/device_console_ui.h"
#include "features/bubblegum/testing/gum_player.h"
#include "features/daily_tasks/daily_tasks_service.h"
#include "features/dice/testing/roller.h"
#include "features/digging/testing/digger.h"
#include "features/hi_lo/testing/guesser.h"
#include "features/jigsaw/testing/puzzler.h"
#include "features/login_calendar/calendar_service.h"
#include "features/quests/quests_service.h"
#include "features/stickers/testing/collector.h"
#include "features/tower/testing/climber.h"
#include "features/treat_trail/treat_trail_service.h"
#include "features/troll_hunt/testing/hunter.h"
#include "framework/context/build_flags.h"
#include "kit/home/home_screen.h"

namespace whole_game {
namespace {

using app::ScriptedPlayer;
using devtools::CMD;
using framework::CMDWidget;
using kit::HomePlace;
using testing::ElementsAre;
using testing::HasSubstr;

std::string NameOf(const CMDWidget& widget) {
  // A widget without a group gets a name that begins with the slash.
  return widget.groupPath + "/" + widget.text;
}

void Press(const std::string& name) {
  // Works on a copy of the list, because a button may restart the game or change scenes and so
  // alter the registered sets during the loop. The first match is pressed and ends the search; a
  // name that is not found fails the test.
  for (const auto& set : std::vector(CMD::Instance().commandsManager.Sets())) {
    for (const CMDWidget& widget : set->declared.widgets) {
      if (NameOf(widget) == name) return CMD::Instance().commandsManager.Press(*set, widget);
    }
  }
  ADD_FAILURE() << "The console has no " << name;
}

class ConsoleButtons : public app::Story {
 protected:
  void SetUp() override {
    if (framework::GlobalContext::IsReleaseBuild) GTEST_SKIP();
  }
  // The flag is global and outlives a test that switches it off, so it is put back here for the
  // tests that follow, even after a failed assertion.
  ~ConsoleButtons() override { framework::BuildFlags::ShouldUseCheats = !framework::GlobalContext::IsReleaseBuild; }
};

TEST_F(ConsoleButtons, TheTrollsAndHiLosEventsStartOnADayOff) {
  // The date is a Sunday on which neither event runs by itself, as the next two checks confirm.
  StartAtHome(59, {.features = {"troll_hunt", "hi_lo"}, .date = base::DateTime::Utc(2026, 1, 11, 12)});
  EXPECT_FALSE(Services::CatchTheTroll().IsEventActive());
  EXPECT_FALSE(Services::HiLo().IsActive());
  Press("Troll Hunt/Start New Event");
  Press("Hi-Lo/Start New Event");
  Run(2);
  EXPECT_TRUE(Services::CatchTheTroll().IsEventActive());
  EXPECT_TRUE(Services::HiLo().IsActive());
}

TEST_F(ConsoleButtons, TheTrollsOverlayFollowsTheHuntIntoALevelAndLetsTapsThrough) {
  StartAtHome(59, {.features = {"troll_hunt"}});
  Press("Troll Hunt/Toggle Debug View");
  WaitToSee("<i>No currentHuntUserData</i>");
  troll_hunt::LureTheTroll(5);
  Press("Troll Hunt/Try New Activation");
  // The level is played with the overlay still open, so an overlay that caught the taps would stop
  // the test here.
  PlayTheNextLevel();
  // The line break after the number keeps a distance such as 50 from passing for 5.
  WaitToSee("TargetDistance: 5\n");
  Press("Troll Hunt/Toggle Debug View");
  Step(2);
  EXPECT_FALSE(Sees("TargetDistance"));
}

TEST_F(ConsoleButtons, AQuestIsBroughtToItsEndAndTheCalendarToItsNextDay) {
  StartAtHome(14, {.features = {"quests", "login_calendar"}});
  Run(2);
  Press("Daily Bonus/Reset Daily data");
  EXPECT_FALSE(Services::LoginCalendar().IsTodayRewardReady());
  Press("Daily Bonus/Fast-Forward A Day");
  EXPECT_TRUE(Services::LoginCalendar().IsTodayRewardReady());

  Press("Quests/Collect 1 item");
  Press("Quests/Collect 1 item");
  EXPECT_EQ(Services::Quests().ActiveCycle().amountCollected, 2);
  Press("Quests/FF to Quest End");
  // The button leaves about half a minute on the clock, so the quest ends by itself soon
  // afterwards instead of at once.
  EXPECT_NEAR(Services::Quests().RemainingTime().TotalSeconds(), 30, 1);
  WaitForHome();
  Press("Quests/Reset Quests");
  EXPECT_GT(Services::Quests().RemainingTime().TotalHours(), 1);
}

TEST_F(ConsoleButtons, TheBasicTierIsCompletedUnlessTheDayIsOver) {
  StartAtHome(56, {.features = {"daily_tasks"}});
  // With the cycle expired, completing the tier must change nothing. Only after a new day has
  // begun does the same button unlock the gold tier, and it closes the console as well.
  Press("Daily Tasks/ForceExpireCycle");
  Press("Daily Tasks/CompleteBasicTier");
  EXPECT_FALSE(Services::DailyTasks().IsGoldTierUnlocked());

  Press("Daily Tasks/TryStartNewDay");
  devtools::DeviceConsoleUI::Find()->Show(true);
  Press("Daily Tasks/CompleteBasicTier");
  EXPECT_TRUE(Services::DailyTasks().IsGoldTierUnlocked());
  EXPECT_FALSE(devtools::DeviceConsoleUI::Find()->IsConsoleVisible());
}

TEST_F(ConsoleButtons, AFeatureRefusesACheatInItsOwnWords) {
  StartAtHome(56, {.features = {"daily_tasks", "dice"}});
  // Switched off after the start, so the buttons still exist and can be pressed but the features
  // refuse. Both log an error, while only the dice also send a diagnostic event, hence the single
  // report.
  framework::BuildFlags::ShouldUseCheats = false;
  Press("Daily Tasks/GrantTokens 10");
  Press("Dice Board/Finish Lap");
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("cheat GrantTokens for DailyTasks"),
                                        HasSubstr("cheat FinishLap in DiceRoll scene")));
  EXPECT_EQ(Services::DiceRoll().Laps(), 0);
  const auto reports = app::TrackedGenericEvents("app_diagnostics", "context_validation");
  ASSERT_EQ(reports.size(), 1U);
  EXPECT_EQ(reports[0][1], "DiceRollCheats");
}

TEST_F(ConsoleButtons, AForcedMigrationRunsOnceAndKeepsTheSaves) {
  StartAtHome(14, {.coins = 777});
  int steps = 0;
  const auto listening = engine::Console::OnEveryLine(
      [&steps](const engine::LogLine& line) { steps += line.text.find("Will upgrade from") != std::string::npos; });
  Press("Data/Force Migration (Restart)");
  // The old home screen is still up when the button has been pressed. Without waiting for it to
  // go, WaitForHome could be satisfied before the restart.
  Await("the restart", [] { return !IsAtHome(); });
  WaitForHome();
  // Two upgrade lines are logged on the forced run. The count staying at 2 after a plain restart
  // shows that the force does not last.
  EXPECT_EQ(steps, 2);
  RestartInPlace();
  EXPECT_EQ(steps, 2);
  EXPECT_EQ(LevelOrdinal(), 14);
  EXPECT_EQ(Coins(), 777);
}

class JigsawCheats : public jigsaw::Puzzler<ConsoleButtons> {};

TEST_F(JigsawCheats, AWholePuzzleIsUncoveredAtNoCost) {
  ArriveHavingFinished(0, 3);
  Visit();
  WaitForPopup<jigsaw::ZuradiZorodJigsawPopup>();
  Press("Jigsaw/Complete Current Puzzle");
  Await("the last piece", [] { return Jigsaw().IsComplete(0); });
  // The player arrived with 3 tokens and still has them, so the pieces were not paid for.
  EXPECT_EQ(jigsaw::GetTokenBalance(), 3);
}

using Game = std::unique_ptr<ScriptedPlayer>;

// Where the buttons of a group are meant to be pressed.
struct Place {
  // Becomes the name of the test, so it must be unique and made of letters and digits. That is why
  // the two places for Digging have different names.
  const char* name;
  // Empty for all that no other place names.
  std::string group;
  std::function<Game()> arrive;
};

template <class Player>
std::function<Game()> As(void (*arrive)(Player&)) {
  // Makes a new player on each call, so that no state passes from one button to the next. Player
  // must derive from ScriptedPlayer, as the pointer is returned as one.
  return [arrive]() -> Game {
    auto player = std::make_unique<Player>();
    arrive(*player);
    return player;
  };
}

// Its button at home proves that the feature runs.
std::function<Game()> Beside(HomePlace button, const char* feature, int32_t level, int dayOfJanuary = 5) {
  // The feature is captured as a bare pointer, so it has to outlive the function; the callers pass
  // literals.
  return [=] {
    auto player = std::make_unique<ScriptedPlayer>();
    player->StartAtHome(level, {.features = {feature}, .date = base::DateTime::Utc(2026, 1, dayOfJanuary, 12)});
    ScriptedPlayer::Await(feature, [button] { return kit::HomeScreen::Current()->Shows(button); });
    return player;
  };
}

const app::Beginning everything{.features = {app::all}, .activities = {app::all}};

std::vector<Place> Places() {
  using Digger = digging::Digger<ScriptedPlayer>;
  using Puzzler = jigsaw::Puzzler<ScriptedPlayer>;
  using Climber = tower::TowerVisit<ScriptedPlayer>;
  // Home and Level leave the group empty, so the buttons that no other place claims are pressed in
  // both. A feature added here takes its group away from those two.
  return {
      {"Home", "", As<ScriptedPlayer>([](auto& player) { player.StartAtHome(75, everything); })},
      {"Level", "", As<ScriptedPlayer>([](auto& player) { player.StartInLevel(75, everything); })},
      {"Bubblegum", "Bubblegum", As<bubblegum::GumPlayer>([](auto& player) { player.StartInATeam(); })},
      {"Chase", "Chase", Beside(HomePlace::Chase, "chase", 40)},
      {"DailyTasks", "Daily Tasks", Beside(HomePlace::DailyTasks, "daily_tasks", 56)},
      {"Dice", "Dice Board", As<dice::Roller<ScriptedPlayer>>([](auto& player) { player.StartOn(3, 1, 5); })},
      {"Digging", "Digging", As<Digger>([](auto& player) { player.ArriveWith(5); })},
      {"DiggingBoard", "Digging", As<Digger>([](auto& player) {
         player.ArriveWith(5);
         player.OpenTheBoard();
       })},
      {"EndOfContent", "End Of Content",
       Beside(HomePlace::EndOfContent, "end_of_content", ScriptedPlayer::LastLevel() + 1)},
      {"GlobeTrotting", "Globe Trotting", Beside(HomePlace::GlobeTrotting, "globe_trotting", 60, 8)},
      {"HiLo", "Hi-Lo", As<hi_lo::Guesser<ScriptedPlayer>>([](auto& player) { player.Enter(); })},
      {"Jigsaw", "Jigsaw", As<Puzzler>([](auto& player) {
         player.ArriveHavingFinished(0, 0);
         player.Visit();
         player.template WaitForPopup<jigsaw::ZuradiZorodJigsawPopup>();
       })},
      {"Quests", "Quests", Beside(HomePlace::Quests, "quests", 14)},
      {"Stickers", "Stickers", As<ScriptedPlayer>([](auto& player) { stickers::BeginCollecting(player); })},
      {"Tower", "Tower", As<Climber>([](auto& player) {
         player.Arrive();
         player.Enter();
       })},
      {"TreatTrail", "Treat Trail", As<ScriptedPlayer>([](auto& player) {
         player.StartAtHome(14, {.features = {"treat_trail"}});
         Services::TreatTrail().StartFeature();
       })},
  };
}

class LongDevConsoleButtons : public testing::TestWithParam<Place> {
 protected:
  static bool BelongsHere(const CMDWidget& widget) {
    const bool isButton = std::holds_alternative<framework::CMDButton>(widget.kind) ||
                          std::holds_alternative<framework::CMDButtonAlias>(widget.kind);
    // A widget without a visibility test counts as visible. One that ends the process would take
    // the whole test run with it.
    if (!isButton || widget.endsTheProcess || (widget.isVisible && !widget.isVisible())) return false;
    if (!GetParam().group.empty()) return widget.groupPath == GetParam().group;
    // The check for an empty path is needed because Home and Level have an empty group themselves:
    // counting it would give 2, and buttons without a group would belong nowhere.
    return widget.groupPath.empty() || std::ranges::count(Places(), widget.groupPath, &Place::group) == 0;
  }

  static std::vector<std::string> Buttons() {
    // Starts a game only to read the console as it stands in this place. Names are returned
    // instead of widgets, since this game is gone when the buttons are pressed.
    const Game game = GetParam().arrive();
    std::vector<std::string> names;
    for (const auto& set : CMD::Instance().commandsManager.Sets()) {
      for (const CMDWidget& widget : set->declared.widgets) {
        if (BelongsHere(widget)) names.push_back(NameOf(widget));
      }
    }
    return names;
  }
};

// Each is pressed in a game of its own, for many end the level or restart.
TEST_P(LongDevConsoleButtons, NoneLogsAnErrorThatItDoesNotMeanTo) {
  const std::vector<std::string> buttons = Buttons();
  // A misspelt group would find no buttons, and the loop would then pass without having tested
  // anything.
  ASSERT_FALSE(buttons.empty());
  for (const std::string& button : buttons) {
    const Game game = GetParam().arrive();
    Press(button);
    game->Run(5);
    // Quitting comes before the errors are taken, so those logged during the shutdown count too.
    game->Quit();
    const std::vector<std::string> errors = game->TakeErrors();
    // Buttons that crash on purpose or read the clipboard are still pressed, but their errors are
    // accepted.
    const bool meansTo = button.find("Crash") != std::string::npos || button.ends_with("from Clipboard");
    if (!meansTo) {
      EXPECT_THAT(errors, testing::IsEmpty()) << button;
    }
  }
  fmt::print("{}: {} buttons\n", GetParam().name, buttons.size());
}

INSTANTIATE_TEST_SUITE_P(, LongDevConsoleButtons, testing::ValuesIn(Places()),
                         [](const auto& place) { return place.param.name; });

}  // namespace
}  // namespace whole_game
