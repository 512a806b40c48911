/*
 * Sets up scenes of the postcards, the tasks popup and the carousel for the gallery. Each scene
 * starts a player at home, puts the areas' record where it is wanted, and taps to the screen in
 * question.
 */
#include "app/testing/scripted_player.h"
#include "engine/testing/gallery.h"
#include "features/areas/testing/progress.h"

namespace areas {
namespace {

class Traveller : public app::ScriptedPlayer {
 protected:
  void StartIn(int32_t areaIndex, int32_t tasksDone, uint32_t energy = 0) {
    StartAtHome(30, {.coins = 12'450, .items = {{rules::ItemType::Lightning, energy}}});
    SetProgress(areaIndex, tasksDone);
  }
};

// The number of tasks must match the area's settings, or the finished scene is not finished. Half
// of an odd number rounds down: 7 tasks give 3.
#define POSTCARD(name, index, tasks)      \
  GALLERY(Traveller, name##_bare) {       \
    StartIn(index, 0);                    \
  }                                       \
  GALLERY(Traveller, name##_half_built) { \
    StartIn(index, tasks / 2, 3);         \
  }                                       \
  GALLERY(Traveller, name##_finished) {   \
    StartIn(index, tasks);                \
  }

POSTCARD(waikiki, 0, 6)
POSTCARD(paris, 1, 7)
POSTCARD(marrakesh, 2, 8)
POSTCARD(venice, 3, 8)
POSTCARD(giza, 4, 9)
POSTCARD(lapland, 5, 9)

GALLERY(Traveller, harbour) {
  StartAtHome(LastLevel() + 1);
}

GALLERY(Traveller, tasks_popup) {
  StartIn(1, 3, 3);
  Tap("TasksButton");
}

GALLERY(Traveller, tasks_popup_with_all_done) {
  StartIn(5, 9);
  Tap("TasksButton");
}

GALLERY(Traveller, task_being_built) {
  StartIn(0, 3, 2);
  Tap("TasksButton");
  Run(1);
  Tap("Build");
  // Stops a little after the tap, while the part is still being built.
  Run(1.2f);
}

GALLERY(Traveller, carousel) {
  StartIn(1, 3);
  Tap("Postcard");
  Tap("Previous");
}

GALLERY(Traveller, carousel_on_a_locked_postcard) {
  StartIn(2, 3);
  Tap("Postcard");
  Tap("Next");
}

}  // namespace
}  // namespace areas
