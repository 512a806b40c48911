#pragma once

#include <vector>

#include "board/mat/mat_part.h"
#include "engine/math/shapes.h"
#include "rules/level/tableau_layout.h"

namespace engine {
class Camera;
class SpriteRenderer;
}  // namespace engine

namespace board {

// Fits the board to the window. The awning and the counter keep to the upper and the lower edge, at the scale of the
// HUD's canvas. Between them the camera comes as close to the tableau as the level's shape allows.
// Fields: camera, rig (carries the camera), top, bottom, ground (covers the screen), stretched (as wide as the screen),
// maxZoom.
class BoardFrame final : public MatPart {
 public:
  static void Describe(base::Describing<BoardFrame>& type);

  void Init(rules::DuvedodozSimulator& simulator) override;
  void Show(const rules::TableauLayout& layout);

  // The box around all slots, in the plane of the board.
  static engine::Rect ExtentOf(const rules::TableauLayout& layout);

 private:
  struct Shot {
    float zoom = 1;
    // The z in the middle of the screen.
    float middle = 0;
  };

  void OnCreated() override;
  Shot ShotFor(engine::Vec2 view) const;
  void Fit();

  engine::Ref<engine::Camera> camera;
  engine::Ref<engine::Transform> rig;
  engine::Ref<engine::Transform> top;
  engine::Ref<engine::Transform> bottom;
  engine::Ref<engine::SpriteRenderer> ground;
  std::vector<engine::Ref<engine::SpriteRenderer>> stretched;
  float maxZoom = 1;

  engine::Rect extent;
};

}  // namespace board
