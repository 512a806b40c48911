/*
 * Measures what drawing costs on a crowded table and for a first popup. BusyTable builds the scene
 * and draws it once before the clock starts; Frame then turns it into a list of quads, which is
 * timed alone or together with a rasteriser. The recurring figures take the best of 40 runs, since
 * disturbances from outside mostly add time.
 */
#include <fmt/core.h>

#include "base/errors.h"
#include "base/figure.h"
#include "engine/assets/assets.h"
#include "engine/core/transform.h"
#include "engine/drawing/screen.h"
#include "engine/drawing/stage.h"
#include "engine/raster/sdl_rasteriser.h"
#include "engine/raster/software_rasteriser.h"
#include "engine/templates/template.h"
#include "engine/testing/test_world.h"

namespace engine {
namespace {

constexpr int frames = 40;

// The sample table with 500 small things on it, at 1920 x 1080.
class BusyTable : public TestWorld {
 public:
  BusyTable() {
    Screen::SetSize(1920, 1080);
    Assets::Get<Template>("sample_table")->Instantiate();
    const std::array pictures{"card-back-peppermint", "coin", "star", "card-wild"};
    std::string text = "Things world\n";
    // A grid of 25 columns, 0.7 apart, and 20 rows, 0.35 apart. Thing26 stands at -7.7,0,-2.65, is
    // turned by 182 degrees and shows the star.
    for (int i = 0; i < 500; ++i) {
      text += fmt::format("  Thing{} position={},0,{} rotation=0,{},0 +SpriteRenderer sprite={} size=1,0 flat\n", i,
                          i % 25 * 0.7 - 8.4, i / 25 * 0.35 - 3, i * 7 % 360, pictures[i % 4]);
    }
    things = Build(text);
    // Draws once here, so that first-time work stays out of the measured frames.
    Screen::Snapshot();
  }

  // Turning the root by one degree moves all 500 things in the world, though their own fields stay
  // as they are.
  void Stir() { things->Place().SetLocalAngles(things->Place().LocalAngles() + Vec3(0, 1, 0)); }

 private:
  Ref<SceneObject> things;
};

template <class Work>
double BestMilliseconds(Work work) {
  double best = INFINITY;
  for (int frame = 0; frame < frames; ++frame) {
    best = std::min(best, base::SecondsFor(work));
  }
  return best * 1000;
}

DrawList Frame() {
  DrawList list = Stage().Draw(Artwork::Need::Soon);
  Artwork::EndFrame();
  return list;
}

using HiddenWindow = std::unique_ptr<SDL_Window, decltype(&SDL_DestroyWindow)>;

// Without a display, SDL's offscreen driver stands in.
HiddenWindow OpenHiddenWindow() {
  SDL_InitSubSystem(SDL_INIT_VIDEO);
  return {SDL_CreateWindow("", 0, 0, Screen::Width(), Screen::Height(), SDL_WINDOW_HIDDEN), SDL_DestroyWindow};
}

// Reading a pixel waits until all is drawn.
void Finish(SDL_Renderer* renderer) {
  const SDL_Rect corner{0, 0, 1, 1};
  Pixel pixel = 0;
  SDL_RenderReadPixels(renderer, &corner, SDL_PIXELFORMAT_ARGB8888, &pixel, sizeof(pixel));
}

FIGURE(draw_ratio) {
  const BusyTable table;
  // Declared before the rasteriser, so that it is destroyed after it.
  const HiddenWindow window = OpenHiddenWindow();
  std::optional<SdlRasteriser> rasteriser = SdlRasteriser::For(window.get());
  if (!rasteriser) {
    throw base::InvalidOperationError("There is no OpenGL.");
  }
  SDL_Renderer* renderer = rasteriser->Renderer();
  const DrawList list = Frame();
  // Textures and vertices are gathered outside the clock, so the loop below is charged for
  // submitting them and not for finding them.
  std::vector<std::pair<SDL_Texture*, std::array<SDL_Vertex, 4>>> quads;
  for (const Quad& quad : list.quads) {
    quads.emplace_back(rasteriser->TextureOf(quad.raster), SdlRasteriser::VerticesOf(quad));
  }
  const auto scene = [&] {
    rasteriser->Draw(Frame());
    Finish(renderer);
  };
  const auto loop = [&] {
    // Two triangles that share the diagonal from corner 0 to corner 2.
    constexpr std::array indices{0, 1, 2, 0, 2, 3};
    SDL_RenderClear(renderer);
    for (const auto& [texture, vertices] : quads) {
      SDL_RenderGeometry(renderer, texture, vertices.data(), 4, indices.data(), 6);
    }
    Finish(renderer);
  };
  double sceneTime = INFINITY;
  double loopTime = INFINITY;
  // Both are timed in turn within one loop, so a slow spell of the machine tends to hit both sides
  // of the ratio.
  for (int frame = 0; frame < frames; ++frame) {
    sceneTime = std::min(sceneTime, base::SecondsFor(scene));
    loopTime = std::min(loopTime, base::SecondsFor(loop));
  }
  return sceneTime / loopTime;
}

// From the scene to its quads: what a frame costs the main thread beside a graphics processor.
FIGURE(draw_list_ms) {
  const BusyTable table;
  return BestMilliseconds(Frame);
}

// A frame without a graphics processor, while everything on the table moves.
FIGURE(software_frame_ms) {
  BusyTable table;
  SoftwareRasteriser rasteriser;
  return BestMilliseconds([&] {
    // Inside the clock: the turn counts as part of the frame.
    table.Stir();
    rasteriser.Draw(Frame());
  });
}

// From nothing to the first picture of the sample popup, at 1920 x 1080.
FIGURE(first_picture_ms) {
  const TestWorld world;
  Screen::SetSize(1920, 1080);
  // Timed once, because a second run would no longer start from nothing.
  return 1000 * base::SecondsFor([] {
           Assets::Get<Template>("sample_popup")->Instantiate();
           Screen::Snapshot();
         });
}

}  // namespace
}  // namespace engine
