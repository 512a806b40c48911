#include "app/testing/scripted_player.h"
#include "engine/testing/gallery.h"
#include "engine/widgets/label.h"
#include "kit/home/home_screen.h"

namespace app {
namespace {

GALLERY(ScriptedPlayer, home_of_a_new_player) {
  StartAtHome(2, {.coins = 5'000});
}

// The street's light follows the next level.
GALLERY(ScriptedPlayer, home_before_a_regular_level) {
  StartAtHome(28);
}

GALLERY(ScriptedPlayer, home_before_a_hard_level) {
  StartAtHome(31);
}

GALLERY(ScriptedPlayer, home_before_a_super_hard_level) {
  StartAtHome(120, {.coins = 12'450, .items = {{rules::ItemType::Lightning, 27}, {rules::ItemType::Stars, 358}}});
}

GALLERY(ScriptedPlayer, home_before_a_bonus_level) {
  StartAtHome(27);
}

GALLERY(ScriptedPlayer, home_after_the_last_level) {
  StartAtHome(LastLevel() + 1);
}

void AddButtons(kit::HomePlace place, int count) {
  for (int index = 0; index < count; ++index) {
    const auto dish = kit::HomeScreen::Current()->AddWidget(place, "kit/dish");
    dish->Find("Tag")->SetActive(true);
    dish->Find("Tag")->FirstBelow<engine::Label>()->SetText("19h 24m");
  }
}

GALLERY(ScriptedPlayer, home_with_3_buttons) {
  StartAtHome(12);
  AddButtons(kit::HomePlace::OtherLeft, 2);
  AddButtons(kit::HomePlace::OtherRight, 1);
}

GALLERY(ScriptedPlayer, home_with_22_buttons) {
  StartAtHome(75);
  AddButtons(kit::HomePlace::OtherLeft, 9);
  AddButtons(kit::HomePlace::OtherRight, 13);
}

GALLERY(ScriptedPlayer, home_coming_soon) {
  StartAtHome(LastLevel() + 1);
  Tap("Play/PlayButton");
}

}  // namespace
}  // namespace app
