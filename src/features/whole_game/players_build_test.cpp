// ./test --long playersBuild: what the release build must not have.

#include <gmock/gmock.h>

#include "app/testing/scripted_player.h"
#include "contracts/devtools/play_mode.h"
#include "devtools/console/cmd.h"
#include "devtools/console/console_services.h"
#include "devtools/console/device_console_ui.h"
#include "engine/platform/files.h"
#include "engine/testing/finger.h"

namespace whole_game {
namespace {

class LongPlayersBuild : public app::Story {
 protected:
  void SetUp() override {
    StartAtHome(14, {.features = {app::all}, .activities = {app::all}});
    // Some features pay as the player arrives.
    Run(3);
    // Taken only after those payments, because the tests below expect exactly this sum again.
    coins = Coins();
  }

  int64_t coins = 0;
};

// The key alone would prove little, so the window, the service and the registered commands are
// each looked for as well.
TEST_F(LongPlayersBuild, HasNoConsole) {
  engine::Finger::HitKey("F1");
  Step(2);
  EXPECT_FALSE(Sees("Commands"));
  EXPECT_FALSE(devtools::DeviceConsoleUI::Find());
  EXPECT_EQ(Services::TryGetService<devtools::CorvelConsoleService>(), nullptr);
  EXPECT_THAT(devtools::CMD::Instance().commandsManager.Sets(), testing::IsEmpty());
}

// Entering the scope comes first, so that there are command sets to search. ElementsAre demands
// exactly one error, so the test also fails if no widget has this text or if several do.
TEST_F(LongPlayersBuild, RefusesACheat) {
  auto& commands = devtools::CMD::Instance().commandsManager;
  commands.Enter(framework::CommandScope::Everywhere);
  for (const auto& set : commands.Sets()) {
    for (const framework::CMDWidget& widget : set->declared.widgets) {
      if (widget.text == "Add 50K Currency") commands.Press(*set, widget);
    }
  }
  commands.LeaveAll();
  EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr("someone tried to use cheat Add50KCurrency")));
  EXPECT_EQ(Coins(), coins);
}

// Each value of the preset differs from what the fixture's game has, so a preset that took effect
// even in part would show in the level, the coins or the year.
TEST_F(LongPlayersBuild, IgnoresAPreset) {
  Quit();
  engine::Files::Replace(Folder() / "preset.json", R"({"levelOrdinal": 60, "coins": 5000, "year": 2030})");
  Launch({"-playMode", (Folder() / "preset.json").string()});
  Run(3);
  EXPECT_EQ(LevelOrdinal(), 14);
  EXPECT_EQ(Coins(), coins);
  EXPECT_EQ(Services::TimeProvider().UtcNow().Year(), 2025);
  EXPECT_FALSE(devtools::CustomPlayModeSettings::UseCustomPlayModeInitializer);
}

}  // namespace
}  // namespace whole_game
