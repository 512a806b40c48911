#include "app/testing/scripted_player.h"
#include "engine/testing/gallery.h"

namespace app {
namespace {

constexpr int32_t pastTheLastLevel = 121;

GALLERY(ScriptedPlayer, home_of_a_new_player) {
  StartAtHome(2, {.coins = 5'000});
}

GALLERY(ScriptedPlayer, home_before_a_hard_level) {
  StartAtHome(120, {.coins = 12'450, .items = {{rules::ItemType::Lightning, 27}, {rules::ItemType::Stars, 358}}});
}

GALLERY(ScriptedPlayer, home_coming_soon) {
  StartAtHome(pastTheLastLevel);
  Tap("Play/PlayButton");
}

}  // namespace
}  // namespace app
