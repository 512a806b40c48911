/*
 * Draws a list of quads into a bitmap on the processor, tile by tile, and answers the boxes of the
 * tiles that changed. Each tile gets the quads that touch it, in order, with a running hash, and
 * comparing these hashes with those of the last picture shows which tiles to redraw and from which
 * quad on. A tile also keeps a base picture of its unchanged lower quads, so that only those above
 * are drawn anew. Sorting comes first and makes the rasters' pixels. Then the tiles are drawn in
 * parallel, each within its own box of the shared picture.
 */
#include "engine/raster/software_rasteriser.h"

#include <bit>
#include <cmath>
#include <span>

#include "engine/raster/pixel_rows.h"
#include "engine/raster/raster.h"
#include "engine/raster/workers.h"

namespace engine {
namespace {

// DrawShape samples a row into a buffer of this length, so no sheet may be wider.
constexpr int tileWidth = 256;
constexpr int tileHeight = 32;
constexpr int tilesWorthAThread = 12;
constexpr float fixedOne = 65536;

uint64_t Mixed(uint64_t hash, uint64_t value) {
  return (std::rotl(hash, 23) ^ value) * 0x9E3779B97F4A7C15;
}

uint64_t HashOf(const Quad& quad, const PixelBox& bounds) {
  // A raster counts by its id and not by its pixels, so pixels changed under the same id would not
  // be noticed. The clip counts through the bounds.
  uint64_t hash = Mixed(quad.tint, quad.raster ? quad.raster->id : 0);
  // The cast compiles only if the corners fill the eight words exactly, so a field added to Corner
  // stops the build here instead of being left out of the hash.
  for (const uint64_t word : std::bit_cast<std::array<uint64_t, 8>>(quad.corners)) {
    hash = Mixed(hash, word);
  }
  for (const uint64_t word : std::bit_cast<std::array<uint64_t, 2>>(bounds)) {
    hash = Mixed(hash, word);
  }
  return hash;
}

// Makes the quad's pixels too, which the threads that draw only read. `stencils` has the hashes of the earlier
// stencils.
uint64_t Prepare(const Quad& quad, const PixelBox& bounds, const std::vector<uint64_t>& stencils) {
  if (quad.raster) {
    quad.raster->Pixels();
  }
  const uint64_t hash = HashOf(quad, bounds);
  // Quads that stayed the same must still be redrawn when the shape that cuts them changes.
  return quad.stencil == noStencil ? hash : Mixed(hash, stencils[static_cast<size_t>(quad.stencil)]);
}

std::vector<uint64_t> PrepareStencils(const DrawList& list) {
  std::vector<uint64_t> hashes;
  // A stencil's quads may refer only to stencils before it, as `hashes` has no others yet.
  for (const Stencil& stencil : list.stencils) {
    uint64_t hash = 1;
    for (const Quad& quad : stencil) {
      hash = Mixed(hash, Prepare(quad, quad.Bounds(), hashes));
    }
    hashes.push_back(hash);
  }
  return hashes;
}

// The first pixel whose middle lies at or beyond `place`.
int FirstPixel(float place) {
  // Pixel 2 has its middle at 2.5, so 2.5 gives 2 and 2.6 gives 3. The clamp keeps the value
  // within an int, and turns the infinities of a row that SpanOf finds empty into a start far
  // beyond the end.
  return static_cast<int>(std::ceil(std::clamp(place, -1e6f, 1e6f) - 0.5f));
}

// How the places of a raster run over the screen, by three corners.
class Mapping {
 public:
  Mapping(const Corner& a, const Corner& b, const Corner& c) : origin(a) {
    const float area = (b.x - a.x) * (c.y - a.y) - (c.x - a.x) * (b.y - a.y);
    // Put as a negation so that an area that is not a number counts as flat too.
    isFlat = !(std::abs(area) > 1e-3f);
    if (!isFlat) {
      // Solves for the change of `u` and `v` with each pixel to the right and each pixel down. A
      // raster shown upright at twice its size gets a `uAcross` of 0.5 and a `uDown` of 0.
      uAcross = ((b.u - a.u) * (c.y - a.y) - (c.u - a.u) * (b.y - a.y)) / area;
      vAcross = ((b.v - a.v) * (c.y - a.y) - (c.v - a.v) * (b.y - a.y)) / area;
      uDown = ((c.u - a.u) * (b.x - a.x) - (b.u - a.u) * (c.x - a.x)) / area;
      vDown = ((c.v - a.v) * (b.x - a.x) - (b.v - a.v) * (c.x - a.x)) / area;
    }
  }

  bool IsFlat() const { return isFlat; }
  float U(float x, float y) const { return origin.u + (x - origin.x) * uAcross + (y - origin.y) * uDown; }
  float V(float x, float y) const { return origin.v + (x - origin.x) * vAcross + (y - origin.y) * vDown; }
  bool Fits(const Corner& corner) const {
    // True if the mapping of the first three corners also puts the fourth in its place, to within
    // 0.02 of a raster's pixel. The quad can then be drawn in one go.
    return !isFlat && std::abs(U(corner.x, corner.y) - corner.u) + std::abs(V(corner.x, corner.y) - corner.v) < 0.02f;
  }

  // The colours of `count` pixels from (x, y) to the right: in `bitmap` itself if they lie there as they are.
  const Pixel* Sample(const Bitmap& bitmap, int x, int y, int count, Pixel* buffer) const {
    const float middleX = static_cast<float>(x) + 0.5f;
    const float middleY = static_cast<float>(y) + 0.5f;
    // Places count from the bitmap's edge while a pixel's colour sits at its middle, so half a
    // pixel comes off: 3.5 becomes 3.0, which is pixel 3 with nothing of its neighbours.
    const glm::i64vec2 place(Fixed(U(middleX, middleY) - 0.5f), Fixed(V(middleX, middleY) - 0.5f));
    const glm::i64vec2 step(Fixed(uAcross), Fixed(vAcross));
    // Aligned means one pixel on for each pixel across, no slant, and a start less than 1/256 past
    // a whole pixel. The mask tests the upper eight of the sixteen fraction bits.
    const bool isAligned = step == glm::i64vec2(1 << 16, 0) && ((place.x | place.y) & 0xFF00) == 0;
    const int left = static_cast<int>(place.x >> 16);
    const int row = static_cast<int>(place.y >> 16);
    if (isAligned && left >= 0 && row >= 0 && left + count < bitmap.Width() && row + 1 < bitmap.Height()) {
      return bitmap.Row(row) + left;
    }
    SampleRow(bitmap, place, step, count, buffer);
    return buffer;
  }

 private:
  static int64_t Fixed(float value) { return std::llrint(value * fixedOne); }

  Corner origin;
  bool isFlat = true;
  float uAcross = 0;
  float vAcross = 0;
  float uDown = 0;
  float vDown = 0;
};

// The pixels of row `y` in a convex shape. Shapes with a common edge share no pixel and leave none out.
std::pair<int, int> SpanOf(std::span<const Corner> corners, int y) {
  const float middle = static_cast<float>(y) + 0.5f;
  float left = INFINITY;
  float right = -INFINITY;
  const Corner* previous = &corners.back();
  for (const Corner& corner : corners) {
    const Corner& upper = corner.y < previous->y ? corner : *previous;
    const Corner& lower = corner.y < previous->y ? *previous : corner;
    // With one end counted and the other not, a corner right on the middle belongs to one of two
    // edges that meet going down. Level edges don't match at all, so the division can't be by
    // zero.
    if (upper.y <= middle && middle < lower.y) {
      const float x = upper.x + (lower.x - upper.x) * (middle - upper.y) / (lower.y - upper.y);
      left = std::min(left, x);
      right = std::max(right, x);
    }
    previous = &corner;
  }
  // The end is exclusive. Edges at 2.2 and 5.5 give pixels 2, 3 and 4, and a shape that begins at
  // 5.5 starts with pixel 5.
  return {FirstPixel(left), FirstPixel(right)};
}

// The pixels of a box of the screen, no wider than a tile, somewhere in a bitmap.
struct Sheet {
  Pixel* corner;
  int pitch;
  PixelBox box;

  // Takes places on the screen, so drawing code needn't know whether it writes to the picture or
  // to a tile's own bitmap. The pitch is in pixels.
  Pixel* At(int x, int y) const { return corner + static_cast<ptrdiff_t>(y - box.top) * pitch + (x - box.left); }
};

// Both sheets must have the same box, as only that of `from` is read. Their pitches may differ.
void Copy(const Sheet& from, const Sheet& to) {
  const int width = from.box.right - from.box.left;
  for (int y = from.box.top; y < from.box.bottom; ++y)
    std::copy_n(from.At(from.box.left, y), width, to.At(from.box.left, y));
}

void DrawShape(const Quad& quad, std::span<const Corner> corners, const PixelBox& box, const Sheet& sheet) {
  const Mapping mapping(corners[0], corners[1], corners[2]);
  if (mapping.IsFlat()) {
    return;
  }
  std::array<Pixel, tileWidth> buffer;
  for (int y = box.top; y < box.bottom; ++y) {
    const auto [first, end] = SpanOf(corners, y);
    const int left = std::max(first, box.left);
    // At most the width of the box, and so of a tile, which is what `buffer` can hold. It is
    // negative where the shape misses the row or the box.
    const int count = std::min(end, box.right) - left;
    if (count <= 0) {
      continue;
    }
    Pixel* to = sheet.At(left, y);
    if (quad.raster) {
      BlendRow(mapping.Sample(quad.raster->Pixels(), left, y, count, buffer.data()), to, count, quad.tint);
    } else {
      FillRow(to, count, quad.tint);
    }
  }
}

void DrawQuad(const Quad& quad, const Sheet& sheet) {
  const PixelBox box = quad.Bounds().Within(sheet.box);
  const auto& [a, b, c, d] = quad.corners;
  if (Mapping(a, b, c).Fits(d)) {
    DrawShape(quad, quad.corners, box, sheet);
  } else {
    // One mapping can't serve all four corners, so each triangle gets its own. They meet along the
    // edge from `a` to `c`, where SpanOf gives each pixel to one of them, so nothing is blended
    // twice.
    DrawShape(quad, std::array{a, b, c}, box, sheet);
    DrawShape(quad, std::array{a, c, d}, box, sheet);
  }
}

// Declared ahead because the two functions call each other: a stencil's quads may have a stencil
// themselves. This ends, since each refers to earlier ones only.
void DrawQuads(std::span<const Quad* const> quads, const DrawList& list, const Sheet& sheet);

// For quads of one stencil. They are put together first, or the lower ones would shine through at its soft edge.
void DrawThroughStencil(std::span<const Quad* const> quads, const DrawList& list, const Sheet& sheet) {
  const PixelBox& box = sheet.box;
  Bitmap contents(box.right - box.left, box.bottom - box.top);
  for (const Quad* quad : quads) {
    DrawQuad(*quad, {contents.Row(0), contents.Width(), box});
  }
  std::vector<const Quad*> shape;
  for (const Quad& quad : list.stencils[static_cast<size_t>(quads[0]->stencil)]) {
    shape.push_back(&quad);
  }
  Bitmap cover(contents.Width(), contents.Height());
  DrawQuads(shape, list, {cover.Row(0), cover.Width(), box});
  for (int y = 0; y < contents.Height(); ++y) {
    Pixel* seen = contents.Row(y);
    for (int x = 0; x < contents.Width(); ++x) {
      const uint32_t opacity = cover.At(x, y) >> 24;
      // Stretches 0 to 255 over 0 to 256: 100 stays 100, and 255 becomes 256.
      seen[x] = Scaled(seen[x], opacity + (opacity >> 7));
    }
    BlendRow(seen, sheet.At(box.left, box.top + y), contents.Width(), untinted);
  }
}

void DrawQuads(std::span<const Quad* const> quads, const DrawList& list, const Sheet& sheet) {
  for (auto first = quads.begin(); first != quads.end();) {
    const int stencil = (*first)->stencil;
    if (stencil == noStencil) {
      DrawQuad(**first++, sheet);
      continue;
    }
    // A run ends at the first quad with another stencil, and the same stencil further on starts a
    // new one. LastingQuads counts on this grouping.
    const auto end = std::find_if(first, quads.end(), [&](const Quad* quad) { return quad->stencil != stencil; });
    DrawThroughStencil({first, end}, list, sheet);
    first = end;
  }
}

}  // namespace

PixelBox Quad::Bounds() const {
  const auto& [a, b, c, d] = corners;
  // One infinity or NaN among the places spoils the sum, so a single test covers all eight. Such a
  // quad gets empty bounds and is left out.
  if (!std::isfinite(a.x + b.x + c.x + d.x + a.y + b.y + c.y + d.y)) {
    return {};
  }
  const auto [left, right] = std::minmax({a.x, b.x, c.x, d.x});
  const auto [top, bottom] = std::minmax({a.y, b.y, c.y, d.y});
  return clip.Within({FirstPixel(left), FirstPixel(top), FirstPixel(right), FirstPixel(bottom)});
}

std::vector<PixelBox> SoftwareRasteriser::Draw(const DrawList& list) {
  if (picture.Width() != list.width || picture.Height() != list.height) {
    Resize(list.width, list.height);
  }
  SortIntoTiles(list);
  std::vector<Tile*> changed;
  std::vector<PixelBox> boxes;
  for (Tile& tile : tiles) {
    // A new tile has no shown hashes but at least the ground's in `hashes`, so every tile counts
    // as changed after a resize.
    if (tile.hashes != tile.shownHashes) {
      changed.push_back(&tile);
      boxes.push_back(tile.box);
    }
  }
  Workers::ForEach(
      static_cast<int>(changed.size()), [&](int index) { DrawTile(*changed[static_cast<size_t>(index)], list); },
      tilesWorthAThread);
  return boxes;
}

void SoftwareRasteriser::Resize(int width, int height) {
  picture = Bitmap(width, height);
  // Rounds up: a width of 600 gives 3 columns, the last 88 wide. Tiles are stored row by row, as
  // the index in SortIntoTiles expects.
  columns = (width + tileWidth - 1) / tileWidth;
  tiles.clear();
  for (int top = 0; top < height; top += tileHeight) {
    for (int left = 0; left < width; left += tileWidth) {
      tiles.emplace_back().box = {left, top, std::min(width, left + tileWidth), std::min(height, top + tileHeight)};
    }
  }
}

void SoftwareRasteriser::SortIntoTiles(const DrawList& list) {
  for (Tile& tile : tiles) {
    tile.quads.clear();
    tile.hashes.assign(1, Mixed(1, list.ground));
  }
  const std::vector<uint64_t> stencils = PrepareStencils(list);
  for (const Quad& quad : list.quads) {
    // Keeps the rows and columns below within `tiles`.
    const PixelBox bounds = quad.Bounds().Within({0, 0, list.width, list.height});
    if (bounds.IsEmpty()) {
      continue;
    }
    const uint64_t hash = Prepare(quad, bounds, stencils);
    // The bottom is exclusive: a quad from 30 to 64 touches rows 0 and 1, but not 2.
    for (int row = bounds.top / tileHeight; row * tileHeight < bounds.bottom; ++row) {
      for (int column = bounds.left / tileWidth; column * tileWidth < bounds.right; ++column) {
        Tile& tile = tiles[static_cast<size_t>(row * columns + column)];
        // Points into the list, which therefore has to stay in place until Draw returns.
        tile.quads.push_back(&quad);
        // Each hash builds on the one before, so two equal entries stand for the same ground and
        // the same quads up to there.
        tile.hashes.push_back(Mixed(tile.hashes.back(), hash));
      }
    }
  }
}

size_t SoftwareRasteriser::Tile::LastingQuads() const {
  const auto firstNew = std::ranges::mismatch(hashes, shownHashes).in1;
  // The first entry is the ground's, so one comes off: three equal entries mean two lasting quads.
  // If even the ground differs, none last.
  auto count = static_cast<size_t>(std::max<ptrdiff_t>(firstNew - hashes.begin() - 1, 0));
  // Those of one stencil are drawn as one.
  const auto cutsAStencil = [this](size_t place) {
    // A cut within a run would blend its halves through the soft edge one after the other, so the
    // count steps back to the run's start.
    return place > 0 && place < quads.size() && quads[place]->stencil != noStencil &&
           quads[place]->stencil == quads[place - 1]->stencil;
  };
  while (cutsAStencil(count)) --count;
  return count;
}

void SoftwareRasteriser::DrawTile(Tile& tile, const DrawList& list) {
  const std::span<const Quad* const> quads(tile.quads);
  const size_t lasting = tile.LastingQuads();
  const uint64_t hash = tile.hashes[lasting];
  // So that things only come on top, such as a popup.
  const bool isInPicture = !tile.shownHashes.empty() && tile.shownHashes.back() == hash;
  if (tile.base.IsEmpty()) tile.base = Bitmap(tile.box.right - tile.box.left, tile.box.bottom - tile.box.top);
  const Sheet base{tile.base.Row(0), tile.base.Width(), tile.box};
  const Sheet shown{picture.Row(tile.box.top) + tile.box.left, picture.Width(), tile.box};
  // If the picture shows just the lasting quads, copying it saves drawing them. Otherwise the base
  // is built up from the ground, unless its hash says that it already holds them.
  if (tile.baseHash != hash && isInPicture) {
    Copy(shown, base);
  } else if (tile.baseHash != hash) {
    std::fill_n(base.corner, tile.base.Width() * tile.base.Height(), list.ground);
    DrawQuads(quads.first(lasting), list, base);
  }
  tile.baseHash = hash;
  // The quads above are blended onto the picture, so what lay there before has to go first.
  if (!isInPicture) Copy(base, shown);
  DrawQuads(quads.subspan(lasting), list, shown);
  // Comes last, since the steps above need both sets. SortIntoTiles then refills the older one.
  tile.shownHashes.swap(tile.hashes);
}

}  // namespace engine
