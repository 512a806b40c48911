#include "app/testing/regular_player.h"
#include "engine/testing/gallery.h"
#include "features/areas/testing/progress.h"

namespace whole_game {
namespace {

// On the first Wednesday of the server's fortnight. The README shows it.
GALLERY(app::RegularPlayer, home_with_everything_on) {
  StartAtHome(75, {.features = {app::all},
                   .activities = {app::all},
                   .date = base::DateTime::Utc(2026, 1, 7, 12),
                   .coins = 24'850,
                   .items = {{rules::ItemType::Lightning, 4}}});
  WaitUntilHomeIsFree();
  areas::SetProgress(3, 6);
}

}  // namespace
}  // namespace whole_game
