/*
 * Sets up sample sheets and banners in the gallery's UI world, with the town behind them. Each
 * entry covers another arrangement of the views, and the sheets built by hand share one helper.
 */
#include "device/full_disk_service.h"
#include "device/screens/sheet_view.h"
#include "engine/testing/gallery.h"
#include "ui/testing/ui_world.h"

namespace device {
namespace {

using native::Words;
using ui::UiWorld;

void ShowSheet(const native::Sheet& sheet) {
  UiWorld::Build("Sheet : device/sheet", UiWorld::ShowTown())->Get<SheetView>()->Show(sheet);
}

GALLERY(UiWorld, sheet_with_a_field) {
  // The buttons have no captions, so their words come from the keys made of their names. The last
  // one gets the main look.
  ShowSheet({.icon = "device-icon-account",
             .title = Words::Plain("Your account"),
             .text = Words::Plain("Add an e-mail address to find your game again. Accounts live on this machine only."),
             .field = Words::Plain("pip@example.com"),
             .buttons = {{"Cancel"}, {"Close"}, {"Ok"}}});
}

GALLERY(UiWorld, sheet_with_stars) {
  // The last button here depends on the choice of a star.
  ShowSheet({.title = Words::Plain("Ostrel"), .hasStars = true, .buttons = {{"Cancel"}, {"Ok"}}});
}

GALLERY(UiWorld, sheet_with_choices) {
  // Six equal choices show how the list looks when it is long.
  ShowSheet({.icon = "device-icon-help",
             .title = Words::Plain("Help"),
             .text = Words::Plain("Level 31, with 12,400 coins"),
             .choices = std::vector<native::SheetButton>(6, {"Question", Words::Plain("How do streaks work?")}),
             .buttons = {{"Close"}}});
}

GALLERY(UiWorld, full_disk) {
  ShowTown();
  // Goes through the service itself, so the entry shows the sheet that the game would show.
  FullDiskService(context).Tell();
}

GALLERY(UiWorld, banner) {
  // With 0 seconds no timer is started, and the banner stays in place for the picture.
  Build("Banner : device/banner", ShowTown())
      ->Get<BannerView>()
      ->Show({"device-icon-trophy", Words::Plain("Achievement earned"), Words::Plain("Five wins in a row"), 0});
}

}  // namespace
}  // namespace device
