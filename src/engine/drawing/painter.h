#pragma once

#include <array>
#include <span>

#include "engine/math/color.h"
#include "engine/math/shapes.h"
#include "engine/raster/draw_list.h"
#include "engine/raster/raster.h"

namespace engine {

class Sprite;

enum class Blend { Normal, Add };

struct Paint {
  Color color = {};
  Blend blend = Blend::Normal;
  Filter filter = Filter::None;
  // The part that is drawn, in shares of the whole from its lower left corner.
  Rect part{0, 0, 1, 1};
};

// What a component draws with. Places are in its own x-y plane unless they are said to be in the
// world. A sprite that is null is a plain colour.
class Painter {
 public:
  // A cross-piece of a band.
  struct Rung {
    Vec3 lower;
    Vec3 upper;
  };

  Painter(DrawList& list, Artwork::Need need);

  // Stretched over the box.
  void Picture(const Sprite* sprite, const Rect& box, const Paint& paint);
  void Picture(Artwork& artwork, const Rect& box, const Paint& paint);
  // For the many and the fleeting: neither this nor `Quad` makes pixels for each size.
  void Picture(const Sprite* sprite, Vec2 middle, Vec2 size, float degrees, const Paint& paint);
  // World corners, from the lower left one clockwise.
  void Quad(const Sprite* sprite, const std::array<Vec3, 4>& corners, const Paint& paint);
  // By the sprite's slices. `zoom` enlarges the corners of nine slices.
  void Sliced(const Sprite& sprite, const Rect& box, float zoom, const Paint& paint);
  // Side by side in that size, from the lower left corner on.
  void Tiled(const Sprite& sprite, const Rect& box, Vec2 tileSize, const Paint& paint);
  // A share of the picture, clockwise from twelve o'clock; a negative one runs the other way.
  void Sector(const Sprite* sprite, const Rect& box, float share, const Paint& paint);
  // The picture from left to right over evenly spaced rungs in local space.
  void Band(const Sprite* sprite, std::span<const Rung> rungs, const Paint& paint);

  // Changes the local space for the rest of this component's drawing.
  void Apply(const Matrix& change);
  // From here on local x-y is the x-z plane, seen from above.
  void LieFlat();
  const Matrix& LocalToWorld() const { return localToWorld; }
  // False when the local plane is seen from behind.
  bool FacesViewer() const;
  // The screen's axes in the world, for what always faces the viewer.
  Vec3 ViewRight() const;
  Vec3 ViewUp() const;

  // For the stage. `worldToScreen` gives pixels from the lower left corner, times w.
  void SetView(const Matrix& worldToScreen, Quat viewRotation);
  void Begin(const Matrix& toWorld, float groupAlpha, const PixelBox& clipBox);
  // The upright box of pixels around a local one.
  PixelBox Around(const Rect& box) const;

 private:
  // What the pieces of one picture have in common.
  struct Brush {
    std::shared_ptr<Raster> raster;
    Pixel tint = 0;
    // Edges move to whole pixels, which keeps an upright picture sharp.
    bool snaps = false;
  };

  Vec4 Project(Vec3 local) const;
  Corner CornerAt(Vec3 local, Vec2 source) const;
  Vec2 PixelsPerUnit(Vec2 at) const;
  bool IsUpright(const Rect& box) const;
  bool IsHidden(const Rect& box, const Paint& paint) const;
  Brush BrushFor(Artwork* artwork, Vec2 pixelSize, const Paint& paint) const;
  void Whole(Artwork* artwork, const Rect& box, const Paint& paint);
  void Replay(const DrawList& seen, const Rect& box, const Paint& paint);
  void Piece(const Brush& brush, const Rect& box, const Rect& source, const Rect& shown);
  void Cell(const Brush& brush, const Rect& box, const Rect& source);
  void Add(const Brush& brush, const std::array<Corner, 4>& corners);
  // Moves those of all quads from that one on to whole pixels, so that neighbours still share them.
  void SnapEdges(size_t firstQuad);
  void Fleeting(const Sprite* sprite, const Matrix& unitSquareToWorld, const Paint& paint);

  DrawList& list;
  Artwork::Need need;
  Matrix view{1};
  Quat rotation = noRotation;
  Matrix localToWorld{1};
  Matrix localToScreen{1};
  float alpha = 1;
  PixelBox clip;
};

}  // namespace engine
