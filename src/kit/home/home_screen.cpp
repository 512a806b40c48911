/*
 * Answers questions about the current visit from the scene manager and the finished game's data,
 * and holds the program-wide restart flag. Null results pass through: no home screen, game data or
 * shown widget gives a null or false answer.
 */
#include "kit/home/home_screen.h"

#include "contracts/session/end_game_data.h"
#include "engine/core/loop.h"
#include "engine/widgets/button.h"
#include "scenes/scene_manager.h"

namespace kit {
namespace {

using scenes::OSceneManager;
using session::FinishedGameReasonType;

bool isAppRestarting = false;
// The flag is static and so would outlast a reset within the same process.
const engine::ResetHook forgetRestart([] { isAppRestarting = false; });

}  // namespace

engine::Ref<HomeScreen> HomeScreen::Current() {
  if (!Services::TryGetService<OSceneManager>()) return nullptr;
  return OSceneManager::GetCurrentSceneRoot().As<HomeScreen>();
}

bool HomeScreen::LevelWon() const {
  return Data() && Data()->Reason == FinishedGameReasonType::Win;
}

bool HomeScreen::LevelQuit() const {
  return Data() && Data()->Reason == FinishedGameReasonType::Quit;
}

engine::Ref<engine::Button> HomeScreen::ButtonAt(HomePlace place) const {
  // Shows is asked first, since WidgetAt may also return a hidden widget.
  return Shows(place) ? WidgetAt(place)->FirstBelow<engine::Button>() : nullptr;
}

bool HomeScreen::Press(HomePlace place) const {
  const engine::Ref<engine::Button> button = ButtonAt(place);
  if (!button) return false;
  // Emitting the signal directly bypasses input handling, so this works while taps are ignored.
  button->Clicked.Emit();
  return true;
}

bool IsIdleAtHome() {
  return !isAppRestarting && HomeScreen::Current() && OSceneManager::IsInMetaWithoutPopups();
}

bool IsAppRestarting() {
  return isAppRestarting;
}

void SetAppRestarting(bool isRestarting) {
  isAppRestarting = isRestarting;
}

}  // namespace kit
