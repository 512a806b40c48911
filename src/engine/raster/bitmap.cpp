/*
 * Reads, changes and writes pictures whose colours are kept multiplied by alpha. SDL decodes,
 * scales and encodes them; its surfaces either are copied in through CopyPixels, which multiplies
 * the colours, or borrow a bitmap's memory through SurfaceOn. On the way out the colours are
 * divided by alpha again. The arithmetic counts on no colour being greater than its alpha, which
 * both ways in ensure.
 */
#include "engine/raster/bitmap.h"

#include <SDL_image.h>
#include <fmt/core.h>

#include <algorithm>
#include <fstream>

#include "base/errors.h"
#include "engine/raster/surfaces.h"

namespace engine {
namespace {

constexpr uint32_t longestPngSide = 8192;
constexpr Pixel darkestSand = 0x5E3C38;
constexpr Pixel lightestSand = 0xFFF3DA;

uint32_t Byte(float share) {
  // Rounds to the nearest: 0.5 gives 128. A nan fails the comparison and becomes 0.
  return share > 0 ? static_cast<uint32_t>(std::min(share, 1.0f) * 255 + 0.5f) : 0;
}

// SDL's pictures have plain alpha, and red and blue the other way round.
Pixel FromRgba(uint32_t pixel) {
  const uint32_t alpha = pixel >> 24;
  // Half clear red, 0x800000FF, has alpha 128 and red 255 * 128 / 255 = 128, which makes
  // 0x80800000.
  const auto channel = [&](int from, int to) { return (pixel >> from & 255) * alpha / 255 << to; };
  return alpha << 24 | channel(0, 16) | channel(8, 8) | channel(16, 0);
}

Pixel Unmultiplied(Pixel pixel) {
  const uint32_t alpha = pixel >> 24;
  // Alpha 0 would divide by zero, and 255 changes nothing.
  if (alpha == 0 || alpha == 255) {
    return pixel;
  }
  // Undoes the multiplication: red 128 at alpha 128 gives 255. The limit keeps a colour brighter
  // than its alpha from spilling into the next channel.
  const auto channel = [&](int shift) { return std::min(255U, (pixel >> shift & 255) * 255 / alpha) << shift; };
  return alpha << 24 | channel(16) | channel(8) | channel(0);
}

uint32_t BigEndianAt(std::string_view bytes, size_t place) {
  uint32_t number = 0;
  for (const char byte : bytes.substr(place, 4)) {
    number = number << 8 | static_cast<uint8_t>(byte);
  }
  return number;
}

}  // namespace

Pixel Premultiplied(float red, float green, float blue, float alpha) {
  // Both shares are limited before they are multiplied, so a red of 2 at alpha 0.5 still gives
  // 128, no more than the alpha.
  const auto channel = [&](float share) { return Byte(std::min(share, 1.0f) * std::min(alpha, 1.0f)); };
  return Byte(alpha) << 24 | channel(red) << 16 | channel(green) << 8 | channel(blue);
}

void CopyPixels(SDL_Surface& surface, Bitmap& bitmap, int top) {
  if (surface.format->format != SDL_PIXELFORMAT_RGBA32) {
    const OwnedSurface converted(SDL_ConvertSurfaceFormat(&surface, SDL_PIXELFORMAT_RGBA32, 0), SDL_FreeSurface);
    if (!converted) throw base::InvalidOperationError(SDL_GetError());
    // Goes one level deep at most, as the converted surface has the wanted format.
    return CopyPixels(*converted, bitmap, top);
  }
  for (int y = 0; y < surface.h; ++y) {
    // Rows are `pitch` bytes apart, which may be more than their pixels take. The bitmap must have
    // room for the surface's width and, from `top` on, its height.
    const void* row = static_cast<const char*>(surface.pixels) + static_cast<ptrdiff_t>(y) * surface.pitch;
    std::transform(static_cast<const uint32_t*>(row), static_cast<const uint32_t*>(row) + surface.w,
                   bitmap.Row(top + y), &FromRgba);
  }
}

OwnedSurface SurfaceOn(const Bitmap& bitmap, SDL_PixelFormatEnum format) {
  // The surface borrows the pixels, so the bitmap must outlive it. The cast drops const for SDL's
  // sake; a const bitmap may serve only as a source.
  return {SDL_CreateRGBSurfaceWithFormatFrom(const_cast<Pixel*>(bitmap.Row(0)), bitmap.Width(), bitmap.Height(), 32,
                                             bitmap.Width() * 4, format),
          SDL_FreeSurface};
}

Bitmap::Bitmap(int width, int height, Pixel fill) : width(width), height(height) {
  // With room for the border that most get: new memory costs more than moving rows.
  pixels.reserve(static_cast<size_t>(width + 2) * static_cast<size_t>(height + 2));
  pixels.resize(static_cast<size_t>(width) * static_cast<size_t>(height), fill);
}

bool Bitmap::IsOpaque() const {
  return std::ranges::all_of(pixels, [](Pixel pixel) { return pixel >> 24 == 255; });
}

void Bitmap::Lay(const Bitmap& above, int left, int top) {
  const int right = std::min(width, left + above.width);
  // Both loops are cut to this bitmap. With `left` at -3, x starts at 0 and reads from column 3 of
  // the picture above.
  for (int y = std::max(0, top); y < std::min(height, top + above.height); ++y) {
    const Pixel* from = above.Row(y - top);
    Pixel* to = Row(y);
    for (int x = std::max(0, left); x < right; ++x) {
      to[x] = Over(from[x - left], to[x]);
    }
  }
}

// Each call makes one step and leaves the rest to the next: a width of 100 goes to 10 by way of
// 50, 25 and 12. Enlarging takes a single step.
Bitmap Bitmap::Resized(int newWidth, int newHeight) const {
  if (newWidth == width && newHeight == height) {
    return *this;
  }
  // Filtering looks at two pixels each way, so shrinking goes by halves in order to miss none.
  Bitmap resized(std::max(newWidth, width / 2), std::max(newHeight, height / 2));
  SDL_SoftStretchLinear(SurfaceOn(*this, SDL_PIXELFORMAT_ARGB8888).get(), nullptr,
                        SurfaceOn(resized, SDL_PIXELFORMAT_ARGB8888).get(), nullptr);
  return resized.Resized(newWidth, newHeight);
}

void Bitmap::AddBorder() {
  const int oldWidth = std::exchange(width, width + 2);
  const int oldHeight = std::exchange(height, height + 2);
  pixels.resize(static_cast<size_t>(width) * static_cast<size_t>(height));
  // Each row moves on in the same memory, so the last goes first.
  for (int y = oldHeight - 1; y >= 0; --y) {
    // `from` still counts in the old width, while Row counts in the new one. With a width of 4,
    // row 1 moves from index 4 to index 13.
    const Pixel* from = pixels.data() + static_cast<ptrdiff_t>(y) * oldWidth;
    Pixel* to = Row(y + 1);
    std::copy_backward(from, from + oldWidth, to + 1 + oldWidth);
    to[0] = 0;
    to[width - 1] = 0;
  }
  // The top row still holds old pixels. The bottom one lies wholly past the old end, so resize has
  // cleared it already.
  std::fill_n(Row(0), width, 0);
}

void Bitmap::Desaturate() {
  for (Pixel& pixel : pixels) {
    // The weights add up to 256, so grey can't exceed the greatest colour, nor therefore alpha;
    // otherwise the subtraction below would wrap.
    const uint32_t grey = ((pixel >> 16 & 255) * 77 + (pixel >> 8 & 255) * 150 + (pixel & 255) * 29) >> 8;
    const Pixel faded = Scaled(darkestSand, (pixel >> 24) - grey) + Scaled(lightestSand, grey);
    // Both sands have alpha 0, so the sum leaves the top byte free for the old alpha.
    pixel = (pixel & 0xFF000000) | faded;
  }
}

void Bitmap::Whiten() {
  for (Pixel& pixel : pixels) {
    // Copies alpha into all four bytes: 0x80 becomes 0x80808080, which is white at that alpha.
    pixel = (pixel >> 24) * 0x01010101;
  }
}

Bitmap Bitmap::WithPlainAlpha() const {
  Bitmap plain = *this;
  std::ranges::transform(pixels, plain.pixels.begin(), &Unmultiplied);
  return plain;
}

Bitmap Bitmap::FromPng(std::string_view bytes, std::string_view file) {
  // 24 bytes reach to the end of the width and height in a PNG's header, so both can be read
  // below.
  if (bytes.size() < 24 || !bytes.starts_with("\x89PNG")) {
    throw base::FormatError(fmt::format("{}: expected a PNG picture", file));
  }
  // Checked before decoding, so that a small file can't claim a huge picture and have memory set
  // aside for it.
  if (std::max(BigEndianAt(bytes, 16), BigEndianAt(bytes, 20)) > longestPngSide) {
    throw base::FormatError(fmt::format("{}: expected at most {} pixels a side", file, longestPngSide));
  }
  SDL_RWops* stream = SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size()));
  // The 1 hands the stream over: SDL closes it, also on failure.
  const OwnedSurface surface(IMG_LoadTyped_RW(stream, 1, "PNG"), SDL_FreeSurface);
  if (!surface) {
    throw base::FormatError(fmt::format("{}: {}", file, SDL_GetError()));
  }
  Bitmap bitmap(surface->w, surface->h);
  CopyPixels(*surface, bitmap, 0);
  return bitmap;
}

std::string Bitmap::ToPng() const {
  const Bitmap plain = WithPlainAlpha();
  // More than the worst of pictures takes.
  std::string bytes(pixels.size() * 5 + 4096, '\0');
  const std::unique_ptr<SDL_RWops, decltype(&SDL_RWclose)> stream(
      SDL_RWFromMem(bytes.data(), static_cast<int>(bytes.size())), &SDL_RWclose);
  // An empty bitmap has no pixels to lend, so it is turned away first. The 0 keeps the stream
  // open, as its position gives the length below.
  if (IsEmpty() || IMG_SavePNG_RW(SurfaceOn(plain, SDL_PIXELFORMAT_ARGB8888).get(), stream.get(), 0) != 0) {
    throw base::InvalidOperationError(fmt::format("Cannot make a PNG: {}", SDL_GetError()));
  }
  bytes.resize(static_cast<size_t>(SDL_RWtell(stream.get())));
  return bytes;
}

void Bitmap::SavePng(const std::filesystem::path& file) const {
  std::ofstream stream(file, std::ios::binary);
  // Flushed before the check, or a full disk might show only when the stream closes.
  stream << ToPng() << std::flush;
  if (!stream) throw base::InvalidOperationError("Cannot write " + file.string());
}

}  // namespace engine
