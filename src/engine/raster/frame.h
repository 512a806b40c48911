#pragma once

#include <optional>

#include "engine/raster/draw_list.h"
#include "engine/raster/software_rasteriser.h"

namespace engine {

// All that the screen shows.
struct Frame {
  // The first quads of the list are drawn at that share of their size.
  static Frame Split(DrawList list, size_t coarseQuads, float scale);

  // Smaller than the screen, and stretched over it in place of the ground.
  std::optional<DrawList> coarse;
  DrawList sharp;

  bool operator==(const Frame&) const = default;
};

// A whole frame without a graphics processor.
class SoftwareFrames {
 public:
  // Answers the parts of the picture that differ from the frame before.
  std::vector<PixelBox> Draw(Frame frame);
  const Bitmap& Picture() const { return sharp.Picture(); }

 private:
  SoftwareRasteriser coarse;
  SoftwareRasteriser sharp;
  std::shared_ptr<Raster> stretched;
};

}  // namespace engine
