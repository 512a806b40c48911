#pragma once

#include <algorithm>
#include <array>
#include <memory>
#include <vector>

#include "engine/raster/bitmap.h"

namespace engine {

class Raster;

// Whole pixels from the upper left corner; right and bottom lie just outside.
struct PixelBox {
  int left = 0;
  int top = 0;
  int right = 0;
  int bottom = 0;

  bool IsEmpty() const { return right <= left || bottom <= top; }
  PixelBox Within(const PixelBox& other) const {
    return {std::max(left, other.left), std::max(top, other.top), std::min(right, other.right),
            std::min(bottom, other.bottom)};
  }
  bool operator==(const PixelBox&) const = default;
};

// A place on the screen and the place of the raster, border included, that is shown there; both in pixels.
struct Corner {
  float x = 0;
  float y = 0;
  float u = 0;
  float v = 0;

  bool operator==(const Corner&) const = default;
};

constexpr int noStencil = -1;

// The only thing that is ever drawn. A triangle repeats its last corner.
struct Quad {
  std::array<Corner, 4> corners;
  // None: plain colour.
  std::shared_ptr<Raster> raster;
  // Multiplies the raster. Light is added by a tint whose alpha is 0.
  Pixel tint = 0xFFFFFFFF;
  PixelBox clip;
  // Its place among the frame's stencils.
  int stencil = noStencil;

  // The pixels that it may touch.
  PixelBox Bounds() const;
  bool operator==(const Quad&) const = default;
};

// Quads that are not seen themselves: what has the stencil is seen as far as they are opaque. They may have an earlier
// stencil in their turn.
using Stencil = std::vector<Quad>;

// One frame, back to front.
struct DrawList {
  int width = 0;
  int height = 0;
  Pixel ground = 0;
  std::vector<Quad> quads;
  std::vector<Stencil> stencils = {};

  bool operator==(const DrawList&) const = default;
};

}  // namespace engine
