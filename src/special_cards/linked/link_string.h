#pragma once

#include <vector>

#include "engine/drawing/renderer.h"

namespace special_cards {

// A sagging string of sweets between two points of the world. Fields: thread, paleBead, beads.
class LinkString final : public engine::Renderer {
 public:
  struct End {
    engine::Vec3 position{};
    // How far the sweets have their colours, from this end (0) to the middle (1).
    float candies = 0;
  };

  static void Describe(base::Describing<LinkString>& type);

  void Hang(End newFirst, End newSecond);
  // The share runs from the first end to the second.
  engine::Vec3 PointAt(float share) const;
  void Draw(engine::Painter& painter) override;

 private:
  void DrawAt(engine::Painter& painter, const engine::Sprite* picture, float share, float width) const;

  engine::Ref<engine::Sprite> thread;
  engine::Ref<engine::Sprite> paleBead;
  std::vector<engine::Ref<engine::Sprite>> beads;
  End first;
  End second;
};

}  // namespace special_cards
