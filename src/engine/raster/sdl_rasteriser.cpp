/*
 * Turns draw lists into SDL render calls, with colours blended as premultiplied by their alpha.
 * Quads are split into runs of one stencil, and neighbours within a run that share a raster and a
 * clip go out in one geometry call. A run with a stencil takes a detour through two layer
 * textures, one for its contents and one for the stencil's shape. The renderer holds the target
 * and the clip as state, so `clip` mirrors the clip last set and DrawOn resets both when the
 * target changes. Rasters are uploaded when first drawn, and Draw drops the textures of those that
 * have died.
 */
#include "engine/raster/sdl_rasteriser.h"

#include "engine/raster/raster.h"

namespace engine {
namespace {

SDL_BlendMode PremultipliedBlend() {
  // The source is added as it is. A half-covered white pixel comes as 0.5 in each channel and
  // stays 0.5 over black, where plain alpha blending would halve it again to 0.25.
  return SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD,
                                    SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD);
}

// What lies below stays as far as what is drawn is opaque.
SDL_BlendMode CuttingBlend() {
  return SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ZERO, SDL_BLENDFACTOR_SRC_ALPHA, SDL_BLENDOPERATION_ADD,
                                    SDL_BLENDFACTOR_ZERO, SDL_BLENDFACTOR_SRC_ALPHA, SDL_BLENDOPERATION_ADD);
}

SDL_Rect RectOf(const PixelBox& box) {
  return {box.left, box.top, box.right - box.left, box.bottom - box.top};
}

SDL_Rect AreaOf(std::span<const Quad> quads) {
  SDL_Rect area{};
  for (const Quad& quad : quads) {
    const SDL_Rect bounds = RectOf(quad.Bounds());
    // An empty rectangle adds nothing to a union, so neither the zero start nor a quad that is
    // clipped away stretches the area.
    SDL_UnionRect(&area, &bounds, &area);
  }
  return area;
}

bool HasSize(SDL_Texture* texture, int width, int height) {
  SDL_Point size{};
  return SDL_QueryTexture(texture, nullptr, nullptr, &size.x, &size.y) == 0 && size.x == width && size.y == height;
}

bool IsAtLeast(SDL_Texture* texture, int width, int height) {
  SDL_Point size{};
  return SDL_QueryTexture(texture, nullptr, nullptr, &size.x, &size.y) == 0 && size.x >= width && size.y >= height;
}

// The first quad, and those right after it that have the same stencil.
std::span<const Quad> FirstRun(std::span<const Quad> quads) {
  // Needs at least one quad, because the comparison reads the first. The run then holds that one
  // at least, which keeps the loop in DrawQuads moving.
  const auto end = std::ranges::find_if(quads, [&](const Quad& quad) { return quad.stencil != quads[0].stencil; });
  return {quads.begin(), end};
}

SDL_Color ColorOf(Pixel pixel) {
  // The casts keep the low eight bits: 0x80402010 gives red 0x40, green 0x20, blue 0x10 and alpha
  // 0x80.
  return {static_cast<Uint8>(pixel >> 16), static_cast<Uint8>(pixel >> 8), static_cast<Uint8>(pixel),
          static_cast<Uint8>(pixel >> 24)};
}

}  // namespace

// In place of OpenGL, SDL may hand out its own software, which can't blend as frames ask for, or an imitated Vulkan,
// which doesn't say that it is one.
std::optional<SdlRasteriser> SdlRasteriser::For(SDL_Window* window, Uint32 flags) {
  OwnedRenderer renderer(SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED | flags), SDL_DestroyRenderer);
  SDL_RendererInfo info{.name = ""};
  if (renderer) SDL_GetRendererInfo(renderer.get(), &info);
  if (!std::string_view(info.name).starts_with("opengl")) return std::nullopt;
  return SdlRasteriser(std::move(renderer));
}

SdlRasteriser::SdlRasteriser(OwnedRenderer renderer) : renderer(std::move(renderer)) {
  // Geometry without a texture takes this blend mode, so quads without a raster depend on it.
  // BeginLayer changes it briefly and puts it back.
  SDL_SetRenderDrawBlendMode(Renderer(), PremultipliedBlend());
}

void SdlRasteriser::Draw(const DrawList& list) {
  const SDL_Color ground = ColorOf(list.ground);
  clip.reset();
  SDL_RenderSetClipRect(Renderer(), nullptr);
  SDL_SetRenderDrawColor(Renderer(), ground.r, ground.g, ground.b, 255);
  SDL_RenderClear(Renderer());
  DrawQuads(list.quads, list);
  std::erase_if(uploads, [](const auto& entry) { return entry.second.raster.expired(); });
}

void SdlRasteriser::Draw(const Frame& frame) {
  if (!frame.coarse) return Draw(frame.sharp);
  const DrawList& small = *frame.coarse;
  // The size must match exactly, since the whole texture is stretched over the target. In a larger
  // one the small picture would fill just a corner.
  if (!coarse || !HasSize(coarse.get(), small.width, small.height)) {
    coarse.reset(
        SDL_CreateTexture(Renderer(), SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_TARGET, small.width, small.height));
    SDL_SetTextureScaleMode(coarse.get(), SDL_ScaleModeLinear);
  }
  SDL_Texture* const screen = SDL_GetRenderTarget(Renderer());
  DrawOn(coarse.get());
  Draw(small);
  DrawOn(screen);
  SDL_RenderCopy(Renderer(), coarse.get(), nullptr, nullptr);
  // Not Draw, which would clear the target and wipe out the stretched picture.
  DrawQuads(frame.sharp.quads, frame.sharp);
}

void SdlRasteriser::ForgetTextures() {
  // Run this between draws: `layersInUse` is left as it is, and has to be 0 when `layers` is
  // emptied.
  coarse.reset();
  uploads.clear();
  layers.clear();
}

void SdlRasteriser::DrawQuads(std::span<const Quad> quads, const DrawList& list) {
  while (!quads.empty()) {
    const std::span<const Quad> run = FirstRun(quads);
    // Without layers, the mask's rectangle has to do.
    if (run[0].stencil == noStencil || SDL_RenderTargetSupported(Renderer()) == SDL_FALSE) {
      DrawPlain(run);
    } else {
      DrawThroughStencil(run, list);
    }
    quads = quads.subspan(run.size());
  }
}

void SdlRasteriser::DrawPlain(std::span<const Quad> quads) {
  for (size_t i = 0; i < quads.size(); ++i) {
    const Quad& quad = quads[i];
    Append(quad);
    const Quad* next = i + 1 < quads.size() ? &quads[i + 1] : nullptr;
    // Only neighbours are batched, to keep the order of overlapping quads. Rasters in the order 1,
    // 1, 2, 1 take three calls.
    if (next == nullptr || next->raster != quad.raster || next->clip != quad.clip) {
      Flush(quad);
    }
  }
}

void SdlRasteriser::DrawThroughStencil(std::span<const Quad> quads, const DrawList& list) {
  SDL_Texture* const below = SDL_GetRenderTarget(Renderer());
  const SDL_Rect area = AreaOf(quads);
  // `layers` may grow during the calls below and move its owners, but the textures they point to
  // stay where they are.
  SDL_Texture* const contents = BeginLayer(list, area);
  DrawPlain(quads);
  SDL_Texture* const cover = BeginLayer(list, area);
  DrawQuads(list.stencils[static_cast<size_t>(quads[0].stencil)], list);

  DrawOn(contents);
  SDL_SetTextureBlendMode(cover, CuttingBlend());
  // Outside the area the layers still hold what earlier runs left there, so nothing beyond it may
  // be copied.
  SDL_RenderCopy(Renderer(), cover, &area, &area);
  DrawOn(below);
  SDL_SetTextureBlendMode(contents, PremultipliedBlend());
  SDL_RenderCopy(Renderer(), contents, &area, &area);
  // Layers are taken and given back like a stack. If the stencil's own quads have a stencil, they
  // take two more while these two are held.
  layersInUse -= 2;
}

// What follows is drawn on the layer, which is clear within the area.
SDL_Texture* SdlRasteriser::BeginLayer(const DrawList& list, const SDL_Rect& area) {
  if (layersInUse == layers.size()) {
    layers.emplace_back(nullptr, SDL_DestroyTexture);
  }
  Texture& layer = layers[layersInUse++];
  // A larger layer will do because it is drawn and copied one to one, so the coarse and the sharp
  // list can share it.
  if (!layer || !IsAtLeast(layer.get(), list.width, list.height)) {
    layer.reset(
        SDL_CreateTexture(Renderer(), SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_TARGET, list.width, list.height));
  }
  DrawOn(layer.get());
  SDL_SetRenderDrawColor(Renderer(), 0, 0, 0, 0);
  // With blending on, a transparent fill would add nothing and keep the old pixels.
  SDL_SetRenderDrawBlendMode(Renderer(), SDL_BLENDMODE_NONE);
  SDL_RenderFillRect(Renderer(), &area);
  SDL_SetRenderDrawBlendMode(Renderer(), PremultipliedBlend());
  return layer.get();
}

void SdlRasteriser::DrawOn(SDL_Texture* target) {
  SDL_SetRenderTarget(Renderer(), target);
  // SDL keeps the window's clip apart from a texture's, so it is cleared after the switch and not
  // before.
  SDL_RenderSetClipRect(Renderer(), nullptr);
  clip.reset();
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
  // SDL wants shares of the texture, not pixels. For a raster 30 wide the divisor is 32, so a `u`
  // of 8 becomes 0.25. The clamp is needed because SDL refuses the whole call if a coordinate lies
  // outside 0 to 1.
  const auto width = static_cast<float>(quad.raster ? quad.raster->width + 2 : 1);
  const auto height = static_cast<float>(quad.raster ? quad.raster->height + 2 : 1);
  std::array<SDL_Vertex, 4> vertices{};
  std::ranges::transform(quad.corners, vertices.begin(), [&](const Corner& corner) {
    return SDL_Vertex{{corner.x, corner.y},
                      ColorOf(quad.tint),
                      {std::clamp(corner.u / width, 0.0f, 1.0f), std::clamp(corner.v / height, 0.0f, 1.0f)}};
  });
  return vertices;
}

void SdlRasteriser::Append(const Quad& quad) {
  // Two triangles with the edge from corner 0 to corner 2 in common. Indices count from the
  // vertices already there, so they come first: the second quad of a batch gets 4, 5, 6, 4, 6, 7.
  for (const int corner : {0, 1, 2, 0, 2, 3}) {
    indices.push_back(static_cast<int>(vertices.size()) + corner);
  }
  const auto corners = VerticesOf(quad);
  vertices.insert(vertices.end(), corners.begin(), corners.end());
}

void SdlRasteriser::Flush(const Quad& last) {
  if (clip != last.clip) {
    clip = last.clip;
    const SDL_Rect area = RectOf(last.clip);
    SDL_RenderSetClipRect(Renderer(), &area);
  }
  SDL_RenderGeometry(Renderer(), TextureOf(last.raster), vertices.data(), static_cast<int>(vertices.size()),
                     indices.data(), static_cast<int>(indices.size()));
  vertices.clear();
  indices.clear();
}

}  // namespace engine
