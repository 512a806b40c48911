#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "app/testing/running_game.h"
#include "ui/popups/popup_manager.h"

namespace app {

// The eyes and the finger of a scripted player, for everything but the cards.
class ScreenReader : public RunningGame {
 public:
  // The words of all labels that are switched on, and of none that is faded out.
  static std::vector<std::string> TextsOnScreen();
  // Whether one of them contains the text.
  static bool Sees(std::string_view text);
  static void WaitToSee(std::string_view text);
  // The error says "Waited in vain", then `what`, then what is on the screen.
  static void AwaitOnScreen(const std::string& what, const std::function<bool()>& condition);

  // A control is named as its node is, "Collect", or with a node above it, "QuitPopup/Leave".
  // Whether it is there, usable and covered by nothing.
  static bool CanTap(std::string_view control);
  // Both wait until they can. The second finds the control by words on it.
  static void Tap(std::string_view control);
  static void TapText(std::string_view text);
  // At once or not at all.
  static bool TapIfThere(std::string_view control);
  // Takes any of the usual ways out of a popup. Whether there was one.
  static bool BackOut();
  // The same for a sheet of the device. Whether one stood there.
  static bool BackOutOfASheet();

  template <class Popup>
  static bool SeesPopup() {
    return ui::PopupManager::Instance().HasPopupOfType<Popup>();
  }
  template <class Popup>
  static engine::Ref<Popup> WaitForPopup() {
    Await("a " + base::NameOf<Popup>(), SeesPopup<Popup>);
    return ui::PopupManager::Instance().Find<Popup>();
  }
  static void WaitForNoPopup();

  // For whoever writes a story: the screen as it is, in a PNG file.
  static void TakePicture(const std::filesystem::path& file);
};

}  // namespace app
