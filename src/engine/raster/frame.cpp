/*
 * Draws the lower part of a frame at a smaller size and stretches it under the rest, which keeps
 * its full size. Split cuts a draw list in two and shrinks the first quads, and Draw gives each
 * part to its own rasteriser. The coarse picture becomes a raster that goes in as one quad below
 * all that is sharp, and it is kept for as long as that picture stands still.
 */
#include "engine/raster/frame.h"

#include <cmath>

#include "engine/raster/raster.h"

namespace engine {
namespace {

void Shrink(std::span<Quad> quads, float across, float down) {
  const auto scaled = [](int pixels, float share) { return static_cast<int>(std::lround(pixels * share)); };
  for (Quad& quad : quads) {
    for (Corner& corner : quad.corners) {
      corner.x *= across;
      corner.y *= down;
    }
    const PixelBox clip = quad.clip;
    quad.clip = {scaled(clip.left, across), scaled(clip.top, down), scaled(clip.right, across),
                 scaled(clip.bottom, down)};
  }
}

// It keeps half a pixel away from the raster's clear border.
Quad Covering(const DrawList& list, std::shared_ptr<Raster> raster) {
  const auto width = static_cast<float>(list.width);
  const auto height = static_cast<float>(list.height);
  const float right = static_cast<float>(raster->width) + 0.5f;
  const float bottom = static_cast<float>(raster->height) + 0.5f;
  return {.corners = {{{0, 0, 1.5f, 1.5f},
                       {width, 0, right, 1.5f},
                       {width, height, right, bottom},
                       {0, height, 1.5f, bottom}}},
          .raster = std::move(raster),
          .clip = {0, 0, list.width, list.height}};
}

}  // namespace

Frame Frame::Split(DrawList list, size_t coarseQuads, float scale) {
  if (!(scale < 1)) return {std::nullopt, std::move(list)};
  const auto smaller = [scale](int pixels) { return std::max(static_cast<int>(pixels * scale), 1); };
  const auto border = list.quads.begin() + static_cast<ptrdiff_t>(coarseQuads);
  // Both lists keep all stencils, as a quad names its stencil by its place among them.
  DrawList coarse{smaller(list.width), smaller(list.height), list.ground, {list.quads.begin(), border}, list.stencils};
  list.quads.erase(list.quads.begin(), border);

  // The shares come from the sizes after rounding down: 1001 at 0.5 gives 500, and 500/1001 puts
  // the right edge just there.
  const float across = static_cast<float>(coarse.width) / list.width;
  const float down = static_cast<float>(coarse.height) / list.height;
  Shrink(coarse.quads, across, down);
  for (Stencil& stencil : coarse.stencils) Shrink(stencil, across, down);
  return {std::move(coarse), std::move(list)};
}

std::vector<PixelBox> SoftwareFrames::Draw(Frame frame) {
  if (!frame.coarse) return sharp.Draw(frame.sharp);
  // Draw must stand first: on the first frame, too, it has to make the picture that is copied
  // below.
  if (!coarse.Draw(*frame.coarse).empty() || !stretched) {
    const auto copy = std::make_shared<const PixelMaker>([this](int, int) { return coarse.Picture(); });
    stretched = std::make_shared<Raster>(copy, frame.coarse->width, frame.coarse->height, Filter::None);
    // Made at once, because the maker copies the coarse picture as it is now, and the next Draw
    // may change it.
    stretched->Pixels();
  }
  frame.sharp.quads.insert(frame.sharp.quads.begin(), Covering(frame.sharp, stretched));
  return sharp.Draw(frame.sharp);
}

}  // namespace engine
