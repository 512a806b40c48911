/*
 * Stages the picnic's button, popup, rules and farewell as gallery scenes, each reached from the
 * home screen by a scripted player.
 */
#include "app/testing/scripted_player.h"
#include "engine/testing/gallery.h"
#include "features/picnic/testing/picnic_popups.h"
#include "features/picnic/testing/picnic_service.h"

namespace picnic {
namespace {

class Picnicker : public app::ScriptedPlayer {
 public:
  void StartWithSweets(int32_t sweets) {
    // The start comes first, since the sweets go to the service of the running game.
    StartAtHome(8, {.features = {"picnic"}});
    Services::Picnic().AddSweets(sweets);
  }
};

GALLERY(Picnicker, picnic_button) {
  StartWithSweets(4);
}

GALLERY(Picnicker, picnic_popup) {
  StartWithSweets(4);
  Tap("PicnicButton/Dish");
}

GALLERY(Picnicker, picnic_rules) {
  StartWithSweets(0);
  Tap("PicnicButton/Dish");
  Tap("InfoButton");
}

GALLERY(Picnicker, picnic_farewell) {
  // The farewell needs sweets in the basket; an empty one ends without it.
  StartWithSweets(4);
  PassTimeUntil(Services::Picnic().Schedule().NextDeactivation());
  WaitForPopup<PicnicFarewellPopup>();
}

}  // namespace
}  // namespace picnic
