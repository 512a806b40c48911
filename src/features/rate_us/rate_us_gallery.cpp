/*
 * Pictures of the rating popup and of the review sheet behind it, each taken from the same start
 * at home with only this feature named.
 */
#include "app/testing/scripted_player.h"
#include "engine/testing/gallery.h"
#include "features/rate_us/rate_us_popup.h"

namespace rate_us {
namespace {

using app::ScriptedPlayer;

GALLERY(ScriptedPlayer, rate_us) {
  StartAtHome(37, {.features = {"rate_us"}});
  ui::PopupManager::Instance().Open<RateUsPopup>();
}

// Stops at the sheet as it first appears, before a star is chosen.
GALLERY(ScriptedPlayer, store_review_without_a_star) {
  StartAtHome(37, {.features = {"rate_us"}});
  ui::PopupManager::Instance().Open<RateUsPopup>();
  Tap("RateButton");
}

GALLERY(ScriptedPlayer, store_review) {
  StartAtHome(37, {.features = {"rate_us"}});
  ui::PopupManager::Instance().Open<RateUsPopup>();
  Tap("RateButton");
  Tap("Sheet/Star4");
}

}  // namespace
}  // namespace rate_us
