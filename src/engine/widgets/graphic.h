#pragma once

#include <optional>

#include "engine/drawing/renderer.h"

namespace engine {

class Canvas;

// Something drawn in its node's rectangle. Off a canvas it stands in the world and is sorted like
// any renderer. Field: touch (whether it catches touches; light that is added never does).
class Graphic : public Renderer {
 public:
  static void Describe(base::Describing<Graphic>& type);

  Ref<Canvas> DrawnOn() const;
  std::optional<Rect> TouchBox() const override;

 protected:
  explicit Graphic(bool catchesTouches) : touch(catchesTouches) {}
  // The node's rectangle; a point if it has none.
  Rect Box() const;

 private:
  bool touch;
};

// Catches touches and shows nothing.
class TouchArea : public Graphic {
 public:
  TouchArea() : Graphic(true) {}
};

}  // namespace engine
