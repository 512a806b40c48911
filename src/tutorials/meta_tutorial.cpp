#include "tutorials/meta_tutorial.h"

#include "base/json_text.h"
#include "engine/core/time.h"
#include "engine/input/input.h"
#include "kit/home/play_button_controller.h"
#include "scenes/connecting_screen_controller.h"
#include "telemetry/gui_tracking.h"
#include "ui/tooltips/tooltip_view.h"

namespace tutorials {

using base::Routine;
using engine::Ref;

static bool IsHomeUncovered() {
  const Ref<kit::HomeScreen> home = kit::HomeScreen::Current();
  return home && home->View() == kit::ViewMode::Full && !scenes::ConnectingScreenController::Instance()->IsShown();
}

Ref<engine::Button> MetaTutorial::HomeButton(HomePlace place) {
  return Home() ? Home()->ButtonAt(place) : nullptr;
}

Ref<engine::Button> MetaTutorial::PlayButton() {
  return Home() ? Home()->PlayButton()->PlayButton() : nullptr;
}

bool MetaTutorial::LevelWon() {
  return Home() && Home()->LevelWon();
}

bool MetaTutorial::LevelNotWon() {
  return Home() && Home()->ArrivedAfterGame() && !Home()->LevelWon();
}

Routine MetaTutorial::WaitOutWinCelebration() {
  return base::Until(&IsHomeUncovered);
}

Routine MetaTutorial::WaitForNoPopup() {
  return base::Until([] { return !ui::PopupManager::Instance().HasActivePopups(); });
}

Routine MetaTutorial::WaitForAQuietHome() {
  co_yield WaitOutWinCelebration();
  co_yield WaitForNoPopup();
}

Routine MetaTutorial::WaitUntilHomeStaysQuiet(float seconds) {
  do {
    co_yield WaitForAQuietHome();
    co_yield BlockInputFor(seconds);
  } while (!IsHomeUncovered() || ui::PopupManager::Instance().HasActivePopups());
}

Routine MetaTutorial::ShowATip(std::function<void()> show) {
  constexpr float secondsToRead = 3;
  co_yield WaitUntilHomeStaysQuiet(0.5f);
  show();
  const auto tip = engine::SceneObject::FindFirst<ui::TooltipView>();
  // The tap that closes it may be one on Play, which counts when the finger goes up.
  const auto isClosed = [tip] { return !tip && !engine::Input::IsDown(); };
  co_yield engine_support::WaitForAny(base::Until(isClosed), Pause(secondsToRead));
}

Routine MetaTutorial::WaitForTheHighlightToGo() {
  // One that stays longer belongs to another lesson, which may be waiting for a tap.
  constexpr float longestFadeSeconds = 1;
  const auto isGone = [] { return !Spotlight::IsAnyLit(); };
  co_yield engine_support::WaitForAny(base::Until(isGone), BlockInputFor(longestFadeSeconds));
}

Routine MetaTutorial::ButtonStep(std::string_view key, ScreenPos place, const Ref<engine::Button>& button,
                                 float scale) {
  return Say(key, place).At(button, scale).UntilClick(button);
}

Routine MetaTutorial::TextStep(std::string_view key, ScreenPos place) {
  return Say(key, place).Dimmed().UntilTap();
}

void MetaTutorial::TrackStep(telemetry::GuiPlace place, int32_t id, std::string_view name) {
  base::JsonObjectBuilder details(base::Blanks::None);
  details.Add("step_id", id).Add("step_name", name);
  telemetry::TrackGuiShown(Services::Tracking(), place, details.ToString());
}

Routine MetaTutorial::Expect(std::function<bool()> condition) {
  constexpr float longestWaitSeconds = 10;
  for (float seconds = 0; !condition(); seconds += engine::Time::Delta()) {
    if (seconds >= longestWaitSeconds) co_yield End();
    co_yield base::nextFrame;
  }
}

}  // namespace tutorials
