#pragma once

#include <cstdint>
#include <filesystem>
#include <string_view>
#include <vector>

namespace engine {

// 0xAARRGGBB, with the colours already multiplied by alpha.
using Pixel = uint32_t;

Pixel Premultiplied(float red, float green, float blue, float alpha);

// All four channels times `amount` / 256.
inline Pixel Scaled(Pixel pixel, uint32_t amount) {
  const uint32_t redBlue = ((pixel & 0x00FF00FF) * amount >> 8) & 0x00FF00FF;
  const uint32_t alphaGreen = ((pixel >> 8) & 0x00FF00FF) * amount & 0xFF00FF00;
  return redBlue | alphaGreen;
}

inline Pixel Over(Pixel above, Pixel below) {
  return above + Scaled(below, 256 - (above >> 24));
}

// Pixels in memory, row by row from the top.
class Bitmap {
 public:
  Bitmap() = default;
  Bitmap(int width, int height, Pixel fill = 0);

  int Width() const { return width; }
  int Height() const { return height; }
  bool IsEmpty() const { return pixels.empty(); }
  bool IsOpaque() const;
  Pixel* Row(int y) { return pixels.data() + static_cast<ptrdiff_t>(y) * width; }
  const Pixel* Row(int y) const { return pixels.data() + static_cast<ptrdiff_t>(y) * width; }
  Pixel At(int x, int y) const { return Row(y)[x]; }
  bool operator==(const Bitmap&) const = default;

  // Lays `above` over this one, its upper left corner at (left, top).
  void Lay(const Bitmap& above, int left, int top);
  Bitmap Resized(int newWidth, int newHeight) const;
  // One clear pixel all round, which gives a turned picture a smooth edge.
  void AddBorder();
  // To the colours of sand, which is how the game shows what is asleep.
  void Desaturate();
  // Keeps the shape and makes it white.
  void Whiten();
  // As other programs want it: the colours no longer multiplied by alpha.
  Bitmap WithPlainAlpha() const;

  // Throws a format error that names `file`.
  static Bitmap FromPng(std::string_view bytes, std::string_view file);
  std::string ToPng() const;
  void SavePng(const std::filesystem::path& file) const;

 private:
  int width = 0;
  int height = 0;
  std::vector<Pixel> pixels;
};

}  // namespace engine
