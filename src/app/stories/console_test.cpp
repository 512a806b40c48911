#include <gmock/gmock.h>

#include <thread>

#include "app/testing/scripted_player.h"
#include "app/testing/scrolling.h"
#include "app/testing/tracked_events.h"
#include "contracts/levels/level_progression_service.h"
#include "device/quality/hardware.h"
#include "devtools/console/cmd.h"
#include "devtools/console/device_console_ui.h"
#include "engine/core/time.h"
#include "engine/testing/finger.h"
#include "framework/context/build_flags.h"
#include "levels/data/level_data.h"

namespace app {
namespace {

using devtools::CMD;
using engine::Finger;
using rules::ItemType;
using testing::ElementsAre;
using testing::HasSubstr;

class Console : public Story {
 protected:
  void SetUp() override {
    if (framework::GlobalContext::IsReleaseBuild) GTEST_SKIP();
  }
  ~Console() override { framework::BuildFlags::ShouldUseCheats = !framework::GlobalContext::IsReleaseBuild; }

  static void Open(std::string_view group = {}) {
    Finger::HitKey("F1");
    Step(2);
    if (!group.empty()) Press(group);
  }
  static void Press(std::string_view widget) { ScrollToAndTap("CommandPanel", "CommandPanel/" + std::string(widget)); }
  static void Enter(std::string_view line) {
    Finger::Type(line);
    Finger::HitKey("Return");
    Step(2);
  }
  static const devtools::LogEntry& LastLine() { return CMD::Instance().logManager.Entries().back(); }
};

TEST_F(Console, ItCoversALevelAndEndsIt) {
  StartInLevel(14);
  Open("Cheats");
  const size_t stock = Rules().StockPile().Count();
  Finger::Tap(Finger::PointOn(Mat().Owner()));
  EXPECT_FALSE(TapCardIn(board::CardMatLocation::StockPile));
  EXPECT_EQ(Rules().StockPile().Count(), stock);
  EXPECT_FALSE(Sees("Give 5 Energy"));
  Press("Win");
  Finger::HitKey("F1");
  CollectTheRewards();
  EXPECT_EQ(LevelOrdinal(), 15);

  PlayTheNextLevel();
  Open();
  Press("Lose");
  Tap("ShowHideButton");
  Tap("ContinueButton");
  WaitForHome();
  EXPECT_EQ(LevelOrdinal(), 15);
}

TEST_F(Console, AutoPlayPlaysTheLevel) {
  StartInLevel(3);
  Open("Cheats");
  Press("Auto Play");
  Await("the win", HasWon, 120);
}

TEST_F(Console, ALevelPickedAtHomeIsTheNextOneAlsoAfterARestart) {
  StartAtHome(14);
  Open();
  Press("RestartGame");
  Await("the restart", [] { return !IsAtHome(); });
  WaitForHome();
  Open("LevelSelector");
  EXPECT_FALSE(Sees("Auto Play"));
  Press("Level/Choice");
  Press("Option(Clone)");
  Finger::HitKey("F1");
  EXPECT_EQ(LevelOrdinal(), 1);
  WaitToSee("Level 1");
}

TEST_F(Console, TypedLinesAreSuggestedRunAndRemembered) {
  StartAtHome(14);
  Open();
  Tap("ShowLog");
  Step(2);
  Finger::Type("aps");
  WaitToSee("<u>Ap</u>p<u>S</u>peedSet");
  Finger::HitKey("Tab");
  Enter(" 2");
  EXPECT_EQ(engine::Time::Scale(), 2);

  for (const char* wrong : {"NoSuchThing", "AppSpeedSet fast", "AppSpeedSet 1 2", "SetLocalOverrides"}) {
    Enter(wrong);
    EXPECT_EQ(LastLine().type, engine::Console::Error) << wrong;
  }
  std::thread([] { engine::Console::Write(engine::Console::Warning, "From afar"); }).join();
  WaitToSee("From afar");

  Quit();
  Launch();
  Open();
  Tap("ShowLog");
  Step(2);
  Finger::HitKey("Down");
  WaitToSee("AppSpeedSet 2");
}

TEST_F(Console, TheDevicesReportHasTheProcessorsSpeed) {
  StartAtHome(14);
  Open();
  Tap("ShowLog");
  Step(2);
  Enter("AutomationDeviceInfo");
  const std::string speed = base::TextOf(device::HWCapabilities().ProcessorMegahertz());
  EXPECT_THAT(LastLine().message, HasSubstr(R"("processorFrequency":")" + speed + '"'));
}

TEST_F(Console, WithoutCheatsACheatIsRefusedAndReported) {
  StartAtHome(14);
  Open("Inventory");
  Press("Give 5 WildCards");
  EXPECT_EQ(Owned(ItemType::WildCard), 5);

  framework::BuildFlags::ShouldUseCheats = false;
  Press("Give 5 WildCards");
  EXPECT_EQ(Owned(ItemType::WildCard), 5);
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("someone tried to use cheat Give5WildCards")));
  const auto report = TrackedGenericEvents("app_diagnostics", "context_validation").at(0);
  EXPECT_EQ(report[1], "MetaConsoleCommands");
  EXPECT_EQ(report[2], "Give5WildCards");
}

TEST_F(Console, ALocalOverrideHoldsFromTheNextStart) {
  StartAtHome(3);
  Open("Local Overrides");
  Press("Override Level 3 stockpile");
  RestartInPlace();
  EXPECT_EQ(Services::LevelProgression().LevelData()->StockPileCount, 20);
}

}  // namespace
}  // namespace app
