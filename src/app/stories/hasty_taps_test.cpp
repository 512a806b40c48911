#include "app/testing/scripted_player.h"
#include "engine/core/time.h"
#include "engine/testing/finger.h"
#include "rewards/play/play_popup_controller.h"

namespace app {
namespace {

using engine::Finger;
using engine::SceneObject;

class HastyTaps : public Story {
 protected:
  void TapOnFor(float seconds, engine::Vec2 point, float pause) {
    for (float passed = 0; passed < seconds; passed += pause) {
      Finger::Tap(point);
      Run(pause);
    }
  }
};

TEST_F(HastyTaps, ThatHurryAWinPressPlayAfterASecondAndPayNothing) {
  StartAtHome(31);
  const engine::Vec2 play = Finger::PointOn(*SceneObject::FindNamed("PlayButton"));
  for (const float pause : {0.15f, 0.2f, 0.3f, 0.4f}) {
    SCOPED_TRACE(pause);
    JumpIntoLevel(31);
    PlayToTheWin();
    Tap("CollectButton");
    Await("home", IsAtHome);
    bool isHurried = false;
    float secondsFree = 0;
    while (secondsFree < 3 && !SeesPopup<rewards::PlayPopupController>()) {
      TapOnFor(pause, play, pause);
      isHurried = isHurried || engine::Time::Scale() > 1;
      if (CanTap("SettingsButton")) secondsFree += pause;
    }
    EXPECT_TRUE(isHurried);
    EXPECT_TRUE(secondsFree > 0.9f && secondsFree < 2) << secondsFree;
    TapOnFor(3, play, pause);
    EXPECT_TRUE(IsAtHome() && SeesPopup<rewards::PlayPopupController>());
    ui::PopupManager::Instance().CloseAll();
    Run(1);
  }
}

TEST_F(HastyTaps, OnPlayStartTheLevelIfTheyHaveBegunThere) {
  StartAtHome(31);
  TapOnFor(1, Finger::PointOn(*SceneObject::FindNamed("PlayButton")), 0.2f);
  EXPECT_TRUE(IsLeavingHome());
}

}  // namespace
}  // namespace app
