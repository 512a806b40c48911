#pragma once

#include <SDL.h>

#include <memory>

#include "engine/raster/bitmap.h"

namespace engine {

using OwnedSurface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

// Copies a surface of any format, with plain alpha, into the rows of a bitmap from `top` on.
void CopyPixels(SDL_Surface& surface, Bitmap& bitmap, int top);
// A surface that shares the pixels of `bitmap`.
OwnedSurface SurfaceOn(const Bitmap& bitmap, SDL_PixelFormatEnum format);

}  // namespace engine
