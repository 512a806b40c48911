#include "engine/widgets/picture_mask.h"

#include <gmock/gmock.h>

#include "engine/drawing/screen.h"
#include "engine/drawing/stage.h"
#include "engine/raster/sdl_rasteriser.h"
#include "engine/raster/software_rasteriser.h"
#include "engine/testing/engine_fixture.h"

namespace engine {
namespace {

constexpr Pixel red = 0xFFFF0000;
constexpr Pixel green = 0xFF00FF00;
constexpr Pixel blue = 0xFF0000FF;

// The disc reaches across the borders of tiles. In its right half lies a second mask, which is half clear.
class PictureMasks : public EngineTest {
 protected:
  PictureMasks() {
    Screen::SetSize(500, 100);
    AddAsset("disc.svg", R"(<svg viewBox="0 0 80 80"><circle cx="40" cy="40" r="40" fill="#123"/></svg>)");
    root = Build(R"(Screen +Canvas referenceSize=500,100
  Ground fill +Image color=#00f
  Disc size=80 +PictureMask sprite=disc
    Under size=200 +Image color=#fff
    Over size=200 +Image color=#f00
    Veil at=30,0 size=20,200 +PictureMask color=#ffffff80
      Inner size=200 +Image color=#0f0
    Light at=0,-40 size=20,60 +Image color=#0f0 additive
  After at=-38,38 size=4 +Image color=#0f0)");
  }

  static DrawList Frame() { return Stage().Draw(Artwork::Need::Exact); }
  // From the middle, y up.
  static Pixel At(const Bitmap& picture, int x, int y) { return picture.At(250 + x, 49 - y); }

  Ref<SceneObject> root;
};

TEST_F(PictureMasks, WhatIsBelowIsSeenInThePicturesShape) {
  SoftwareRasteriser rasteriser;
  rasteriser.Draw(Frame());
  const Bitmap& picture = rasteriser.Picture();
  EXPECT_EQ(At(picture, -30, 0), red);
  EXPECT_EQ(At(picture, -35, -35), blue);
  EXPECT_EQ(At(picture, -38, 38), green);
  EXPECT_EQ(At(picture, 0, -30), 0xFFFFFF00);
  EXPECT_NEAR(At(picture, 30, 0) >> 8 & 255, 128, 2);
  EXPECT_EQ(At(picture, 35, 35), blue);
  for (int x = -40; x < 0; ++x) EXPECT_EQ(At(picture, x, 25) >> 8 & 255, 0U) << "white shines through at " << x;

  EXPECT_TRUE(rasteriser.Draw(Frame()).empty());
  root->Find("Disc")->Get<Image>()->SetFill(0.1f);
  rasteriser.Draw(Frame());
  EXPECT_EQ(At(picture, -30, 0), blue);
}

TEST_F(PictureMasks, BothRasterisersAgree) {
  // Whatever an earlier test has chosen: its driver may have no OpenGL.
  SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
  // The thread sanitizer can't follow the threads of OpenGL's imitation.
  setenv("LP_NUM_THREADS", "0", 1);
  SDL_InitSubSystem(SDL_INIT_VIDEO);
  const base::Subscription quit([] {
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    unsetenv("LP_NUM_THREADS");
    SDL_ResetHint(SDL_HINT_VIDEODRIVER);
  });
  const std::unique_ptr<SDL_Window, decltype(&SDL_DestroyWindow)> window(
      SDL_CreateWindow("", 0, 0, 500, 100, SDL_WINDOW_HIDDEN), SDL_DestroyWindow);
  std::optional<SdlRasteriser> hardware = SdlRasteriser::For(window.get());
  if (!hardware) GTEST_SKIP() << "There is no OpenGL.";
  SoftwareRasteriser software;
  // The second frame meets the layers as the first has left them.
  for (const float fill : {1.0f, 0.8f}) {
    root->Find("Disc")->Get<Image>()->SetFill(fill);
    hardware->Draw(Frame());
    software.Draw(Frame());
    Bitmap shown(500, 100);
    SDL_RenderReadPixels(hardware->Renderer(), nullptr, SDL_PIXELFORMAT_ARGB8888, shown.Row(0), 500 * 4);
    int largest = 0;
    for (int i = 0; i < 500 * 100; ++i) {
      for (const int shift : {0, 8, 16}) {
        const auto channel = [&](const Bitmap& of) { return static_cast<int>(of.At(i % 500, i / 500) >> shift & 255); };
        largest = std::max(largest, std::abs(channel(shown) - channel(software.Picture())));
      }
    }
    EXPECT_LE(largest, 4) << "at a fill of " << fill;
  }
}

}  // namespace
}  // namespace engine
