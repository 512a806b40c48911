#pragma once

#include <functional>
#include <vector>

#include "engine/core/scene_object.h"
#include "engine_support/screen/screen_position.h"

namespace tutorials {

// What a step points at. The rest of the screen is dimmed.
struct Spot {
  // A node of a canvas. Touches get through on it and nowhere else; the scale enlarges only what is lit.
  static Spot Around(engine::Ref<engine::SceneObject> widget, engine::Vec2 scale);

  // Where its things are on the screen just now, with the one to tap first. None if they are gone.
  std::function<std::vector<engine_support::UiRect>()> things;
  engine::Vec2 scale{1};
  bool isRound = true;
  // How far a light with corners reaches beyond its things, in shares of the screen's height.
  float margin = 0.05f;
  bool blocksTheRest = false;
  // Where in the first thing the hand points, from its upper left corner.
  engine::Vec2 fingertip{0.5f};
  // For a button below something that the text speaks of.
  bool isPointedAtFromTheSide = false;
  // Whether the first thing would take a tap just now. Until it does, no hand points at it. Without it, always.
  std::function<bool()> takesATap = {};
  // What it lies around, if that is a node of a canvas.
  engine::Ref<engine::SceneObject> widget = {};
};

// Dims the screen around a spot, for as long as it lives.
class Spotlight {
 public:
  // The hand shows where to tap.
  Spotlight(const Spot& spot, bool showsHand);
  Spotlight(const Spotlight&) = delete;
  ~Spotlight();

  void Follow(const std::vector<engine_support::UiRect>& things);
  // The upright box around what it lights.
  const engine_support::UiRect& Lit() const { return lit; }
  // Whether any is on the screen, also one that is fading away.
  static bool IsAnyLit();

 private:
  struct Views;

  void PointAt(const engine_support::UiRect& thing);
  bool HasWordsAtItsFoot(const engine_support::UiRect& thing) const;

  Spot spot;
  engine_support::UiRect lit;
  std::unique_ptr<Views> views;
};

}  // namespace tutorials
