#include "app/testing/scripted_player.h"
#include "engine/core/time.h"
#include "engine/testing/finger.h"

namespace app {
namespace {

using HastyTaps = Story;

TEST_F(HastyTaps, ThatHurryAWinStayAtHomeUntilTheFingerHasRested) {
  StartAtHome(31);
  const engine::Vec2 play = engine::Finger::PointOn(*engine::SceneObject::FindNamed("PlayButton"));
  const auto hasPopups = [] { return ui::PopupManager::Instance().HasActivePopups(); };
  for (const float pause : {0.15f, 0.2f, 0.3f, 0.4f}) {
    SCOPED_TRACE(pause);
    JumpIntoLevel(31);
    PlayToTheWin();
    Tap("CollectButton");
    Await("home", IsAtHome);
    bool isHurried = false;
    for (float passed = 0; passed < 8; passed += pause) {
      engine::Finger::Tap(play);
      isHurried = isHurried || engine::Time::Scale() > 1;
      Run(pause);
    }
    EXPECT_TRUE(isHurried);
    EXPECT_TRUE(IsAtHome() && !hasPopups());
    Run(0.6f);
    engine::Finger::Tap(play);
    Run(0.5f);
    EXPECT_TRUE(hasPopups());
    ui::PopupManager::Instance().CloseAll();
    Run(1);
  }
}

}  // namespace
}  // namespace app
