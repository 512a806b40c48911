#pragma once
// What the software rasteriser does to a row of pixels. It spends nearly all of its time here.

#include <glm/vec2.hpp>

#include "engine/raster/bitmap.h"

namespace engine {

constexpr Pixel untinted = 0xFFFFFFFF;

// Lays one row over another, each channel times that of `tint`. A sum stops at 255, which added light needs.
void BlendRow(const Pixel* from, Pixel* to, int count, Pixel tint);
void FillRow(Pixel* to, int count, Pixel color);

// The filtered colours along a line through a bitmap. A place is in 65536ths of a pixel; outside, the edge counts.
void SampleRow(const Bitmap& bitmap, glm::i64vec2 place, glm::i64vec2 step, int count, Pixel* to);

}  // namespace engine
