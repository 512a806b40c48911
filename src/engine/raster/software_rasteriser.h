#pragma once

#include <vector>

#include "engine/raster/draw_list.h"

namespace engine {

// Draws frames without a graphics processor: filtered, on all threads, and only the tiles that changed, from the lowest
// thing up that did.
class SoftwareRasteriser {
 public:
  // Answers the parts of the picture that differ from the frame before.
  std::vector<PixelBox> Draw(const DrawList& list);
  const Bitmap& Picture() const { return picture; }

 private:
  struct Tile {
    PixelBox box;
    std::vector<const Quad*> quads;
    // Of the ground alone, then of all up to the first quad, up to the second...
    std::vector<uint64_t> hashes;
    std::vector<uint64_t> shownHashes;
    // The quads that were the same in the last two pictures, put together, and their hash.
    Bitmap base;
    uint64_t baseHash = 0;

    // How many of the lowest quads are as in the picture before.
    size_t LastingQuads() const;
  };

  void Resize(int width, int height);
  void SortIntoTiles(const DrawList& list);
  void DrawTile(Tile& tile, const DrawList& list);

  Bitmap picture;
  std::vector<Tile> tiles;
  int columns = 0;
};

}  // namespace engine
