#pragma once

#include <map>
#include <string>
#include <string_view>

#include "engine/raster/bitmap.h"

namespace engine {

// A vector picture that was found sound and can be rasterised at any size, on any thread.
class Svg {
 public:
  // Throws a format error that names `file`, the line and what was expected.
  Svg(std::string_view text, std::string_view file);

  float Width() const { return width; }
  float Height() const { return height; }
  // An attribute of the root element; empty if it has none of that name.
  std::string_view Attribute(const std::string& name) const;
  Bitmap Rasterise(int pixelWidth, int pixelHeight) const;

 private:
  void RasteriseRows(Bitmap& whole, int firstRow, int rows) const;

  std::map<std::string, std::string> attributes;
  std::string body;
  float left = 0;
  float top = 0;
  float width = 0;
  float height = 0;
};

}  // namespace engine
