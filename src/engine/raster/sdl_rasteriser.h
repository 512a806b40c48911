#pragma once

#include <SDL.h>

#include <memory>
#include <optional>
#include <span>
#include <unordered_map>
#include <vector>

#include "engine/raster/frame.h"

namespace engine {

// Hands frames to one of SDL's renderers, and so to the graphics processor.
class SdlRasteriser {
 public:
  // None if the window has no OpenGL.
  static std::optional<SdlRasteriser> For(SDL_Window* window, Uint32 flags = 0);

  void Draw(const DrawList& list);
  void Draw(const Frame& frame);
  SDL_Renderer* Renderer() const { return renderer.get(); }
  // The raster's copy in the renderer, which lives as long as the raster does.
  SDL_Texture* TextureOf(const std::shared_ptr<Raster>& raster);
  // After the graphics processor has lost what it held.
  void ForgetTextures();
  static std::array<SDL_Vertex, 4> VerticesOf(const Quad& quad);

 private:
  using OwnedRenderer = std::unique_ptr<SDL_Renderer, decltype(&SDL_DestroyRenderer)>;
  using Texture = std::unique_ptr<SDL_Texture, decltype(&SDL_DestroyTexture)>;
  struct Upload {
    std::weak_ptr<Raster> raster;
    Texture texture{nullptr, SDL_DestroyTexture};
  };

  explicit SdlRasteriser(OwnedRenderer renderer);
  void DrawQuads(std::span<const Quad> quads, const DrawList& list);
  void DrawPlain(std::span<const Quad> quads);
  void DrawThroughStencil(std::span<const Quad> quads, const DrawList& list);
  SDL_Texture* BeginLayer(const DrawList& list, const SDL_Rect& area);
  void DrawOn(SDL_Texture* target);
  void Append(const Quad& quad);
  void Flush(const Quad& last);

  OwnedRenderer renderer;
  std::unordered_map<uint64_t, Upload> uploads;
  std::vector<SDL_Vertex> vertices;
  std::vector<int> indices;
  // None: the whole target.
  std::optional<PixelBox> clip;
  // As large as the frame, and kept from one to the next.
  std::vector<Texture> layers;
  size_t layersInUse = 0;
  Texture coarse{nullptr, SDL_DestroyTexture};
};

}  // namespace engine
