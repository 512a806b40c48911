/*
 * Measures what a whole frame costs on a busy canvas: the step of the world with its tweens, then
 * the collecting of what to draw. Building the scene comes first and isn't timed.
 */
#include <algorithm>

#include "base/figure.h"
#include "engine/animation/tween.h"
#include "engine/core/transform.h"
#include "engine/drawing/stage.h"
#include "engine/templates/template.h"
#include "engine/testing/test_world.h"

namespace engine {
namespace {

constexpr std::string_view tile = R"(
Tile  size=100,80  +Image sprite=reward-plate
  Icon  at=-20,10 size=40  +Image sprite=coin
  Star  at=20,10 size=40  +Image sprite=star
  Count  at=0,-24 size=90,30  +Label look=Tag text=1250
)";

// A frame of 2,000 objects, 500 of them tweening, up to the list of what is to be drawn. The median of 300.
FIGURE(scene_frame_ms) {
  const TestWorld world;
  const Ref<SceneObject> canvas = TestWorld::Build("Screen +Canvas");
  const Ref<Template> pattern = Template::Parse(tile);
  // Each tile has four nodes, which makes 2,000 objects.
  for (int i = 0; i < 500; ++i) {
    Transform& place = pattern->Instantiate(canvas)->Place();
    // 25 columns 90 apart and 20 rows 50 apart, both centred: x runs from -1080 to 1080, y from
    // -475 to 475. The integer division yields the row.
    const Vec3 home(i % 25 * 90 - 1080, i / 25 * 50 - 475, 0);
    place.SetLocalPosition(home);
    // Looping forever keeps all 500 tweens busy through the last frame.
    Tweens::MoveLocal(place, home + Vec3(30, 20, 0), 1).Loop(Tween::forever, true);
  }
  std::vector<double> seconds;
  for (int frame = 0; frame < 300; ++frame) {
    seconds.push_back(base::SecondsFor([] {
      TestWorld::Step();
      Stage().Draw(Artwork::Need::Soon);
    }));
  }
  std::ranges::sort(seconds);
  // The median keeps a few slow frames from moving the figure.
  return seconds[seconds.size() / 2] * 1000;
}

}  // namespace
}  // namespace engine
