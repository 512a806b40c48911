/*
 * Checks, on three widths of screen, that a tap too many changes nothing. One test taps the
 * buttons in sight at home once, then twice in quick succession, and compares which popups are
 * open. Another taps twice on a header button while the out-of-coins popup is up, and the last
 * keeps tapping a button of a popup that has just opened. They share a fixture that swaps the
 * machine for the length of a test, and each check closes its popups before the next one begins.
 */
#include <optional>

#include "app/testing/regular_player.h"
#include "base/text.h"
#include "engine/drawing/screen.h"
#include "engine/input/input.h"
#include "engine/input/ui_events.h"
#include "engine/testing/finger.h"
#include "engine/widgets/button.h"
#include "features/hi_lo/hi_lo_popups.h"
#include "features/rate_us/rate_us_popup.h"
#include "features/season_pass/screens/end_popups.h"
#include "features/shop/testing/shopper.h"
#include "rewards/coins/out_of_coins_popup_controller.h"
#include "scenes/scene_manager.h"

namespace whole_game {
namespace {

using engine::Finger;
using engine::Vec2;

class DoubleClicks : public app::RegularPlayer, public testing::WithParamInterface<engine::TestWorld::Machine> {
 protected:
  DoubleClicks() { machine = GetParam(); }
  ~DoubleClicks() override { machine = usual; }

  // A button counts only if a press at its point would land on the button's own object, so one
  // that is covered by something else is left out.
  static std::vector<Vec2> ButtonsInSight() {
    std::vector<Vec2> points;
    for (const auto& button : engine::SceneObject::FindAll<engine::Button>()) {
      const Vec2 point = Finger::PointOn(button->Owner());
      if (engine::UiEvents::PressTargetAt(point).Get() == &button->Owner()) points.push_back(point);
    }
    return points;
  }

  // Returns the names of the popups that are open a second after the last tap, joined by commas,
  // or an empty string if there are none. Without a second argument it taps once.
  std::string PopupsAfterAClickOn(Vec2 point, std::optional<float> secondsToTheNext = {}) {
    WaitUntilHomeIsFree();
    Run(1);
    Finger::Tap(point);
    if (secondsToTheNext) {
      Run(*secondsToTheNext);
      Finger::Tap(point);
    }
    Run(1);
    std::vector<std::string> names;
    for (const auto& popup : ui::PopupManager::Instance().ActivePopups()) names.push_back(popup->Name());
    ui::PopupManager::Instance().CloseAll();
    // The tap may have led to another scene. The wait at the start of the next call covers this
    // loading.
    scenes::OSceneManager::LoadMetaAsync();
    return base::Join(names, ", ");
  }

 private:
  // Initialised before the constructor's body runs, so it holds the machine from before GetParam()
  // replaced it.
  const Machine usual = machine;
};

TEST_P(DoubleClicks, AtHomeShowWhatOneClickShows) {
  StartAtHome(52, {.features = {app::all}, .activities = {app::all}});
  WaitUntilHomeIsFree();
  const Vec2 play = Finger::PointOn(*engine::SceneObject::FindNamed("PlayButton"));
  int popups = 0;
  // The points are gathered once, before the first tap. Points stay usable while the scene is
  // loaded again between the clicks.
  for (const Vec2 point : ButtonsInSight()) {
    if (point == play) continue;
    const std::string shown = PopupsAfterAClickOn(point);
    if (shown.empty()) continue;
    ++popups;
    // The whole list has to match, so "A, A" after two taps fails where one tap gave "A".
    EXPECT_EQ(PopupsAfterAClickOn(point, 0.3f), shown);
  }
  // Without this the test would pass if no button opened anything. It takes at least 11 that do.
  EXPECT_GT(popups, 10);
}

TEST_P(DoubleClicks, OnTheHeaderAboveOutOfCoinsOpenOnePopup) {
  StartAtHome(52, {.features = {"shop", "teams"}});
  shop::WaitForTheStore();
  for (const char* button : {"CoinsView/Plus", "ProfileButton/Dish"}) {
    SCOPED_TRACE(button);
    WaitUntilHomeIsFree();
    rewards::OutOfCoinsPopupController::Open(false);
    Run(1);
    Tap(button);
    Run(0.15f);
    // Taps where the finger last was and not the button by name, so it hits whatever lies there
    // 0.15 seconds later.
    Finger::Tap(engine::Input::Position());
    Run(1);
    // The out-of-coins popup and the one from the button. One more from the second tap would make
    // three.
    EXPECT_EQ(ui::PopupManager::Instance().ActivePopups().size(), 2U);
    ui::PopupManager::Instance().CloseAll();
  }
}

// These open by themselves, and so under taps that were meant for Play.
TEST_P(DoubleClicks, AndFurtherTapsAcceptNoInvitation) {
  StartAtHome(52, {.features = {"hi_lo", "rate_us", "season_pass"}});
  WaitUntilHomeIsFree();
  const std::pair<const char*, std::function<void()>> invitations[] = {
      {"PlayButton", [] { hi_lo::VuDaZuzuroStartPopupController::Open(); }},
      {"RateButton", [] { ui::PopupManager::Instance().Open<rate_us::RateUsPopup>(); }},
      {"SkipButton", [] { season_pass::SeasonPassCardBackSalePopup::Open({}); }},
  };
  for (const auto& [name, open] : invitations) {
    SCOPED_TRACE(name);
    open();
    Run(0.3f);
    const auto button = ui::PopupManager::Instance().ActivePopups().front()->Owner().Find(name)->Get<engine::Button>();
    bool isPressed = false;
    const base::Subscription listening = button->Clicked.Subscribe([&isPressed] { isPressed = true; });
    // Ten taps 0.3 seconds apart go on for three seconds, and not even the last may count as a
    // click.
    for (int taps = 0; taps < 10; ++taps) {
      Finger::Tap(button->Owner());
      Run(0.3f);
    }
    EXPECT_FALSE(isPressed);
    Run(0.3f);
    // By now 0.6 seconds have passed since the last tap, and the button has to take presses again.
    // A popup that stayed deaf for good would fail here.
    EXPECT_EQ(engine::UiEvents::PressTargetAt(Finger::PointOn(button->Owner())).Get(), &button->Owner());
    ui::PopupManager::Instance().CloseAll();
    Run(1);
  }
}

INSTANTIATE_TEST_SUITE_P(, DoubleClicks,
                         testing::Values(engine::TestWorld::Machine{"en", 1440, 1080},
                                         engine::TestWorld::Machine{"en", 1920, 1080},
                                         engine::TestWorld::Machine{"en", 2520, 1080}),
                         [](const auto& each) { return std::to_string(each.param.screenWidth); });

}  // namespace
}  // namespace whole_game
