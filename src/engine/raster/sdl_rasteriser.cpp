#include "engine/raster/sdl_rasteriser.h"

#include "engine/raster/raster.h"

namespace engine {
namespace {

SDL_BlendMode PremultipliedBlend() {
  return SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD,
                                    SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD);
}

SDL_Color ColorOf(Pixel pixel) {
  return {static_cast<Uint8>(pixel >> 16), static_cast<Uint8>(pixel >> 8), static_cast<Uint8>(pixel),
          static_cast<Uint8>(pixel >> 24)};
}

}  // namespace

SdlRasteriser::SdlRasteriser(SDL_Renderer* renderer) : renderer(renderer, SDL_DestroyRenderer) {
  SDL_SetRenderDrawBlendMode(renderer, PremultipliedBlend());
}

void SdlRasteriser::Draw(const DrawList& list) {
  const SDL_Color ground = ColorOf(list.ground);
  clip = {0, 0, list.width, list.height};
  SDL_RenderSetClipRect(Renderer(), nullptr);
  SDL_SetRenderDrawColor(Renderer(), ground.r, ground.g, ground.b, 255);
  SDL_RenderClear(Renderer());
  for (size_t i = 0; i < list.quads.size(); ++i) {
    const Quad& quad = list.quads[i];
    Append(quad);
    const Quad* next = i + 1 < list.quads.size() ? &list.quads[i + 1] : nullptr;
    if (next == nullptr || next->raster != quad.raster || next->clip != quad.clip) {
      Flush(quad);
    }
  }
  std::erase_if(uploads, [](const auto& entry) { return entry.second.raster.expired(); });
}

SDL_Texture* SdlRasteriser::TextureOf(const std::shared_ptr<Raster>& raster) {
  if (!raster) {
    return nullptr;
  }
  Upload& upload = uploads[raster->id];
  if (!upload.texture) {
    const Bitmap& pixels = raster->Pixels();
    upload.raster = raster;
    upload.texture.reset(SDL_CreateTexture(Renderer(), SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC,
                                           pixels.Width(), pixels.Height()));
    SDL_UpdateTexture(upload.texture.get(), nullptr, pixels.Row(0), pixels.Width() * 4);
    SDL_SetTextureScaleMode(upload.texture.get(), SDL_ScaleModeLinear);
    if (SDL_SetTextureBlendMode(upload.texture.get(), PremultipliedBlend()) != 0) {
      SDL_SetTextureBlendMode(upload.texture.get(), SDL_BLENDMODE_BLEND);
    }
  }
  return upload.texture.get();
}

std::array<SDL_Vertex, 4> SdlRasteriser::VerticesOf(const Quad& quad) {
  const auto width = static_cast<float>(quad.raster ? quad.raster->width + 2 : 1);
  const auto height = static_cast<float>(quad.raster ? quad.raster->height + 2 : 1);
  std::array<SDL_Vertex, 4> vertices{};
  std::ranges::transform(quad.corners, vertices.begin(), [&](const Corner& corner) {
    return SDL_Vertex{{corner.x, corner.y},
                      ColorOf(quad.tint),
                      {std::clamp(corner.u / width, 0.0F, 1.0F), std::clamp(corner.v / height, 0.0F, 1.0F)}};
  });
  return vertices;
}

void SdlRasteriser::Append(const Quad& quad) {
  for (const int corner : {0, 1, 2, 0, 2, 3}) {
    indices.push_back(static_cast<int>(vertices.size()) + corner);
  }
  const auto corners = VerticesOf(quad);
  vertices.insert(vertices.end(), corners.begin(), corners.end());
}

void SdlRasteriser::Flush(const Quad& last) {
  if (clip != last.clip) {
    clip = last.clip;
    const SDL_Rect area{clip.left, clip.top, clip.right - clip.left, clip.bottom - clip.top};
    SDL_RenderSetClipRect(Renderer(), &area);
  }
  SDL_RenderGeometry(Renderer(), TextureOf(last.raster), vertices.data(), static_cast<int>(vertices.size()),
                     indices.data(), static_cast<int>(indices.size()));
  vertices.clear();
  indices.clear();
}

}  // namespace engine
