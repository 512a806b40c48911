#pragma once

#include <SDL.h>

#include <memory>

#include "engine/raster/bitmap.h"

namespace engine {

using OwnedSurface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

// A copy of a surface of any format with plain alpha.
Bitmap BitmapOf(SDL_Surface& surface);
// A surface that shares the pixels of `bitmap`.
OwnedSurface SurfaceOn(const Bitmap& bitmap, SDL_PixelFormatEnum format);

}  // namespace engine
