/*
 * Blends, fills and samples rows of pixels, mostly in eight lanes of 16 bits that hold two pixels.
 * FromBits widens the bytes so that products fit, and ToBits cuts them back to their low 8 bits. A
 * tinted BlendRow and FillRow only supply what lies above and leave the rest to LayOver, while
 * SampleRow follows a line through a bitmap and has Filtered mix four neighbours at each place.
 */
#include "engine/raster/pixel_rows.h"

#include <array>
#include <cstring>
#include <glm/common.hpp>

namespace engine {
namespace {

// Those of two pixels. The compilers turn this into a processor's vector instructions.
using Channels = uint16_t __attribute__((vector_size(16)));
using Bytes = uint8_t __attribute__((vector_size(8)));

Channels FromBits(uint64_t pixels) {
  Bytes bytes;
  std::memcpy(&bytes, &pixels, sizeof(bytes));
  return __builtin_convertvector(bytes, Channels);
}

uint64_t ToBits(Channels channels) {
  const Bytes bytes = __builtin_convertvector(channels, Bytes);
  uint64_t pixels;
  std::memcpy(&pixels, &bytes, sizeof(pixels));
  return pixels;
}

uint64_t Twice(Pixel pixel) {
  return uint64_t{pixel} << 32 | pixel;
}

uint64_t TwoAt(const Pixel* first) {
  uint64_t pixels;
  std::memcpy(&pixels, first, sizeof(pixels));
  return pixels;
}

Channels Over(Channels above, Channels below) {
  const Channels alphas = __builtin_shufflevector(above, above, 3, 3, 3, 3, 7, 7, 7, 7);
  // Colours are already multiplied by their alpha. Counting from 256, an alpha of 0 leaves 255 as
  // it is, and 255 * 256 still fits 16 bits.
  const Channels sum = above + (below * (256 - alphas) >> 8);
  // A sum of 300 has bit 8 set, so 0 - 1 sets all bits and ToBits keeps 255. Sums up to 255 stay
  // as they are.
  return sum | (0 - (sum >> 8));
}

// `above(i)` answers the channels of two pixels.
template <class Above>
void LayOver(Pixel* to, int count, Above above) {
  int i = 0;
  for (; i + 1 < count; i += 2) {
    const uint64_t result = ToBits(Over(above(TwoAt, i), FromBits(TwoAt(to + i))));
    std::memcpy(to + i, &result, sizeof(result));
  }
  if (i < count) {
    // The last pixel of an odd count is loaded alone, since TwoAt would read past the end of the
    // row.
    const auto one = [](const Pixel* pixel) { return uint64_t{*pixel}; };
    to[i] = static_cast<Pixel>(ToBits(Over(above(one, i), FromBits(to[i]))));
  }
}

// By how much two neighbours count, for each 256th of the way from the first to the second.
const std::array<Channels, 256> weights = [] {
  std::array<Channels, 256> all;
  for (uint16_t second = 0; second < all.size(); ++second) {
    const auto first = static_cast<uint16_t>(256 - second);
    all[second] = Channels{first, first, first, first, second, second, second, second};
  }
  return all;
}();

// The colour at a place that has a pixel to its right and one below it.
Pixel Filtered(const Bitmap& bitmap, uint32_t u, uint32_t v) {
  const Pixel* corner = bitmap.Row(static_cast<int>(v >> 16)) + (u >> 16);
  const Channels& across = weights[u >> 8 & 255];
  const Channels upper = FromBits(TwoAt(corner)) * across;
  const Channels lower = FromBits(TwoAt(corner + bitmap.Width())) * across;
  // With the left and the right products of both rows gathered, one sum gives the upper row's
  // colour in lanes 0 to 3 and the lower's in 4 to 7. These are weighted and added crosswise, and
  // the cast keeps one of the two equal pixels.
  const Channels left = __builtin_shufflevector(upper, lower, 0, 1, 2, 3, 8, 9, 10, 11);
  const Channels right = __builtin_shufflevector(upper, lower, 4, 5, 6, 7, 12, 13, 14, 15);
  const Channels column = ((left + right) >> 8) * weights[v >> 8 & 255];
  return static_cast<Pixel>(ToBits((column + __builtin_shufflevector(column, column, 4, 5, 6, 7, 0, 1, 2, 3)) >> 8));
}

}  // namespace

void BlendRow(const Pixel* from, Pixel* to, int count, Pixel tint) {
  if (tint == untinted) {
    for (int i = 0; i < count; ++i) to[i] = Over(from[i], to[i]);
    return;
  }
  // One more than the tint, so that 255 becomes 256 and changes nothing, and 127 halves: 200 * 128
  // >> 8 is 100.
  const Channels factors = FromBits(Twice(tint)) + 1;
  LayOver(to, count, [&](auto load, int i) { return FromBits(load(from + i)) * factors >> 8; });
}

void FillRow(Pixel* to, int count, Pixel color) {
  const Channels above = FromBits(Twice(color));
  LayOver(to, count, [&](auto, int) { return above; });
}

void SampleRow(const Bitmap& bitmap, glm::i64vec2 place, glm::i64vec2 step, int count, Pixel* to) {
  // The last place with a neighbour to the right and below: for a width of 4 it is 3 * 65536 - 1,
  // in column 2. A bitmap must have at least two pixels each way.
  const glm::i64vec2 last = (glm::i64vec2(bitmap.Width() - 1, bitmap.Height() - 1) << int64_t{16}) - int64_t{1};
  const auto isInside = [&](glm::i64vec2 at) { return at == glm::clamp(at, glm::i64vec2(0), last); };
  // A straight line is inside if both its ends are, so no step needs a clamp. Negative steps work
  // unsigned too, as the sum wraps round.
  if (isInside(place) && isInside(place + step * int64_t{count - 1})) {
    auto [u, v] = std::pair(static_cast<uint32_t>(place.x), static_cast<uint32_t>(place.y));
    for (int i = 0; i < count; ++i, u += static_cast<uint32_t>(step.x), v += static_cast<uint32_t>(step.y)) {
      to[i] = Filtered(bitmap, u, v);
    }
    return;
  }
  for (int i = 0; i < count; ++i, place += step) {
    const glm::i64vec2 inside = glm::clamp(place, glm::i64vec2(0), last);
    to[i] = Filtered(bitmap, static_cast<uint32_t>(inside.x), static_cast<uint32_t>(inside.y));
  }
}

}  // namespace engine
