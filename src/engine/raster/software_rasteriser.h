#pragma once

#include <vector>

#include "engine/raster/draw_list.h"

namespace engine {

// Draws frames without a graphics processor: filtered, on all threads, and only the tiles that changed.
class SoftwareRasteriser {
 public:
  // Answers the parts of the picture that differ from the frame before.
  std::vector<PixelBox> Draw(const DrawList& list);
  const Bitmap& Picture() const { return picture; }

 private:
  struct Tile {
    PixelBox box;
    std::vector<const Quad*> quads;
    uint64_t wanted = 0;
    uint64_t shown = 0;
  };

  void Resize(int width, int height);
  void SortIntoTiles(const DrawList& list);
  void DrawTile(const Tile& tile, const DrawList& list);

  Bitmap picture;
  std::vector<Tile> tiles;
  int columns = 0;
};

}  // namespace engine
