#include <gmock/gmock.h>

#include "app/testing/scripted_player.h"
#include "devtools/console/cmd.h"
#include "features/login_calendar/calendar_service.h"
#include "features/quests/quests_service.h"
#include "features/troll_hunt/troll_service.h"
#include "framework/context/build_flags.h"

namespace whole_game {
namespace {

using devtools::CMD;
using framework::CommandScope;

void Press(const std::string& name) {
  for (const auto& set : std::vector(CMD::Instance().commandsManager.Sets())) {
    for (const auto& widget : set->declared.widgets) {
      if (widget.groupPath + "/" + widget.text == name) return CMD::Instance().commandsManager.Press(*set, widget);
    }
  }
}

class ConsoleButtons : public app::Story {
 protected:
  void SetUp() override {
    if (framework::GlobalContext::IsReleaseBuild) GTEST_SKIP();
  }
};

TEST_F(ConsoleButtons, TheTrollsEventStartsOnADayOff) {
  StartAtHome(59, {.features = {"troll_hunt"}, .date = base::DateTime::Utc(2026, 1, 5, 12)});
  EXPECT_FALSE(Services::CatchTheTroll().IsEventActive());
  Press("Troll Hunt/Start New Event");
  Run(2);
  EXPECT_TRUE(Services::CatchTheTroll().IsEventActive());
}

TEST_F(ConsoleButtons, AQuestIsBroughtToItsEndAndTheCalendarToItsNextDay) {
  StartAtHome(14, {.features = {"quests", "login_calendar"}});
  Run(2);
  Press("Quests/FF to Quest End");
  EXPECT_NEAR(Services::Quests().RemainingTime().TotalSeconds(), 30, 1);
  Press("Quests/Reset Quests");
  EXPECT_GT(Services::Quests().RemainingTime().TotalHours(), 1);

  Press("Daily Bonus/Reset Daily data");
  EXPECT_FALSE(Services::LoginCalendar().IsTodayRewardReady());
  Press("Daily Bonus/Fast-Forward A Day");
  EXPECT_TRUE(Services::LoginCalendar().IsTodayRewardReady());
}

// Each is pressed in a game of its own, for many end the level or restart.
class LongConsoleButtons : public app::Story, public testing::WithParamInterface<CommandScope> {
 protected:
  static bool IsHarmless(const framework::CMDWidget& widget) {
    const bool isButton = std::holds_alternative<framework::CMDButton>(widget.kind) ||
                          std::holds_alternative<framework::CMDButtonAlias>(widget.kind);
    return isButton && !widget.endsTheProcess && (!widget.isVisible || widget.isVisible());
  }

  static std::string NameOf(const framework::CMDWidget& widget) { return widget.groupPath + "/" + widget.text; }

  static std::vector<std::string> ButtonsInScope() {
    std::vector<std::string> names;
    for (const auto& set : CMD::Instance().commandsManager.Sets()) {
      if (set->origin.scope != GetParam()) continue;
      for (const auto& widget : set->declared.widgets) {
        if (IsHarmless(widget)) names.push_back(NameOf(widget));
      }
    }
    return names;
  }

  void Arrive() {
    Await("the home screen", IsAtHome);
    if (GetParam() != CommandScope::Level) return Run(1);
    ui::PopupManager::Instance().CloseAll();
    JumpIntoLevel(60);
  }
};

TEST_P(LongConsoleButtons, NoneLogsAnErrorThatItDoesNotMeanTo) {
  if (framework::GlobalContext::IsReleaseBuild) GTEST_SKIP();
  StartAtHome(60, {.features = {app::all}, .activities = {app::all}});
  Arrive();
  const std::vector<std::string> buttons = ButtonsInScope();
  ASSERT_FALSE(buttons.empty());
  for (const std::string& button : buttons) {
    Press(button);
    Run(2);
    const std::vector<std::string> errors = TakeErrors();
    const bool meansTo = button.find("Crash") != std::string::npos || button.ends_with("from Clipboard");
    if (!meansTo) {
      EXPECT_THAT(errors, testing::IsEmpty()) << button;
    }
    Quit();
    Launch();
    Arrive();
  }
}

INSTANTIATE_TEST_SUITE_P(, LongConsoleButtons,
                         testing::Values(CommandScope::Everywhere, CommandScope::Home, CommandScope::Level));

}  // namespace
}  // namespace whole_game
