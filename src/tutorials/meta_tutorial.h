#pragma once
// All that a lesson of the home screen needs. The recipe is in docs/tutorials.md.

#include "contracts/tutorials/tutorial_service.h"
#include "kit/home/home_screen.h"
#include "telemetry/gui_ids_fwd.h"
#include "tutorials/lesson.h"
#include "tutorials/tutorial.h"
#include "ui/popups/waits.h"

namespace tutorials {

class MetaTutorial : public Tutorial {
 protected:
  using HomePlace = kit::HomePlace;

  // Keeps lessons that may begin during a visit, such as the chase's, to a later one. Override it where they may
  // follow.
  void OnTutorialStarted() override { FtueFlags().HasMetaTutorial = true; }

  // All absent or false away from home. A step that points at an absent button ends the lesson.
  static engine::Ref<kit::HomeScreen> Home() { return kit::HomeScreen::Current(); }
  static engine::Ref<engine::Button> HomeButton(HomePlace place);
  static engine::Ref<engine::Button> PlayButton();
  static bool LevelWon();
  // The player has come from a level that they did not win.
  static bool LevelNotWon();

  // Until a win's rewards have been handed out, and the screen is uncovered.
  static base::Routine WaitOutWinCelebration();
  static base::Routine WaitForNoPopup();
  // The one and then the other: how most lessons begin.
  static base::Routine WaitForAQuietHome();
  // For so long on end, in which a popup still comes that the player has just asked for. They can touch nothing then.
  static base::Routine WaitUntilHomeStaysQuiet(float seconds);
  // For a tooltip, which any popup closes: none comes by itself before there has been time to read it.
  static base::Routine ShowATip(std::function<void()> show);
  // Until the last step's shade has faded away. Nothing can be touched meanwhile.
  static base::Routine WaitForTheHighlightToGo();

  // The text, the button lit, and its click.
  base::Routine ButtonStep(std::string_view key, ScreenPos place, const engine::Ref<engine::Button>& button,
                           float scale = GuidedStep::usualScale);
  // The text on a dimmed screen, and a tap.
  base::Routine TextStep(std::string_view key, ScreenPos place);

  static void TrackStep(telemetry::GuiPlace place, int32_t id, std::string_view name);

  template <class T>
  static engine::Ref<T> Popup() {
    return ui::PopupManager::Instance().Find<T>();
  }
  // For as long as it takes the player to open it.
  template <class T>
  static base::Routine WaitForPopup() {
    return base::Until([] { return Popup<T>() != nullptr; });
  }
  // One that the last step should have opened. If it doesn't come, the lesson ends.
  template <class T>
  base::Routine ExpectPopup() {
    return Expect([] { return Popup<T>() != nullptr; });
  }
  template <class T>
  static base::Routine WaitUntilClosed() {
    return base::Until([] { return !Popup<T>(); });
  }
  // Anything else that should come by itself within seconds.
  base::Routine Expect(std::function<bool()> condition);
};

}  // namespace tutorials
