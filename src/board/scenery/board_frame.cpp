#include <algorithm>
#include <cmath>

#include "engine/core/registry.h"
#include "engine/core/transform.h"
#include "engine/drawing/camera.h"
#include "engine/drawing/renderer.h"
#include "engine/drawing/screen.h"

namespace board {

using namespace engine;

// Fits the board to the window as a canvas fits itself, so that a board unit is always the same number of canvas units.
// The tableau stays in the middle; the awning and the counter keep to the upper and the lower edge.
// Fields: camera, top, bottom, ground (covers the screen), stretched (as wide as the screen).
class BoardFrame final : public Component {
 public:
  static void Describe(base::Describing<BoardFrame>& type);

 private:
  static constexpr float canvasUnitsPerBoardUnit = 29.44f;
  static constexpr Vec2 leastView{2436 / canvasUnitsPerBoardUnit, 1125 / canvasUnitsPerBoardUnit};
  // So that a shaking camera never looks past the edges.
  static constexpr float overhang = 1.03f;

  void OnCreated() override {
    eye = camera->Place().Position();
    Fit();
    Own(Screen::Resized.Subscribe([this] { Fit(); }));
  }

  void Fit() {
    const float height = std::max(leastView.y, leastView.x / Screen::Aspect());
    const float width = height * Screen::Aspect();
    camera->SetFieldOfView(2 * Degrees(std::atan(height / 2 / eye.y)));
    top->SetPosition({eye.x, 0, eye.z + height / 2});
    bottom->SetPosition({eye.x, 0, eye.z - height / 2});
    ground->SetSize(leastView * std::max(width / leastView.x, height / leastView.y) * overhang);
    for (const Ref<SpriteRenderer>& strip : stretched) strip->SetSize({width * overhang, strip->Size().y});
  }

  Ref<Camera> camera;
  Ref<Transform> top;
  Ref<Transform> bottom;
  Ref<SpriteRenderer> ground;
  std::vector<Ref<SpriteRenderer>> stretched;
  Vec3 eye{};
};

DESCRIBE(BoardFrame) {
  type.FIELD(camera).FIELD(top).FIELD(bottom).FIELD(ground).FIELD(stretched);
}
COMPONENT(BoardFrame);

}  // namespace board
