/*
 * Tests the window without a display, on SDL's dummy and offscreen drivers. Each test makes a
 * TestWorld before its window, so the window is gone before the world is. Input enters through
 * SDL's event queue, and frames come from TestWorld::Step or from the window's own loop. What
 * happened is read from logs, frame counts, a widget's state or pixels taken back from SDL.
 */
#include "engine/window/window.h"

#include <SDL.h>
#include <fmt/core.h>

#include <thread>

#include "base/clock.h"
#include "engine/animation/particles.h"
#include "engine/animation/timeline.h"
#include "engine/animation/tween.h"
#include "engine/core/time.h"
#include "engine/core/transform.h"
#include "engine/drawing/screen.h"
#include "engine/input/input.h"
#include "engine/raster/raster.h"
#include "engine/raster/surfaces.h"
#include "engine/testing/engine_fixture.h"
#include "engine/widgets/button.h"

namespace engine {
namespace {

// Both variables are set before the constructor runs, and the 1 overwrites what an earlier test
// has left. Window can't be copied, so the return builds it straight in the caller's variable.
Window Unseen(const char* driver = "dummy", const char* renderer = "software") {
  SDL_setenv("SDL_VIDEODRIVER", driver, 1);
  SDL_setenv("OSTREL_RENDERER", renderer, 1);
  return Window("Test", 800, 400);
}

// What happened in which frame.
std::vector<std::string> PlayShow() {
  const Ref<SceneObject> root = TestWorld::Build(R"(Screen +Canvas
  Coin size=200 +Image sprite=coin
  Chest size=300 +Image sprite=chest +Animator
    clip Open 0.4 start
      scale 1 1.4
      event 0.25 Sparks:Play
    Sparks +Particles pictures=[star] burst=9 life=0.3 duration=0.1 speed=300 start=false
  Show +Timeline
    Words +Label text=Sweet
    timeline 0.7 start
      Words:scale 0 1
      signal 0.33 Flash)");
  std::vector<std::string> log;
  int frame = 0;
  const auto note = [&](std::string_view what) { log.push_back(fmt::format("{} {}", frame, what)); };
  Tweens::Scale(root->Find("Coin")->Place(), 2.0f, 0.5f).Then([&] { note("tween"); });
  root->FirstBelow<Timeline>()->Signaled.AddListener([&](const std::string& name) { note(name); });
  root->FirstBelow<Timeline>()->Stopped.AddListener([&] { note("timeline"); });
  // The particles have no listener here, so their state is compared after each step. One change on
  // and one off add two lines to those of the tween, the signal and the timeline's end, which
  // makes five.
  for (bool sparkles = false; frame < 60; ++frame) {
    TestWorld::Step();
    if (root->FirstBelow<Particles>()->IsPlaying() != sparkles) {
      sparkles = !sparkles;
      note(sparkles ? "clip event" : "burst");
    }
  }
  // The listeners refer to log and frame, so the scene has to go before these locals do.
  root->DestroyNow();
  return log;
}

TEST(Window, ChangesNothingAboutWhenThingsHappen) {
  const uint64_t before = Raster::MadeCount();
  std::vector<std::string> without;
  {
    const TestWorld world;
    without = PlayShow();
  }
  EXPECT_EQ(without.size(), 5U);
  EXPECT_EQ(Raster::MadeCount(), before);

  const TestWorld world;
  const Window window = Unseen();
  EXPECT_EQ(PlayShow(), without);
  EXPECT_GT(Raster::MadeCount(), before);
}

Bitmap PictureInTheWindow() {
  SDL_Window* window = nullptr;
  // SDL counts window ids up from 1, so the search passes over those of windows that earlier tests
  // have closed. It ends only when a window is open.
  for (uint32_t id = 1; window == nullptr; ++id) window = SDL_GetWindowFromID(id);
  Bitmap picture(Screen::Width(), Screen::Height());
  CopyPixels(*SDL_GetWindowSurface(window), picture, 0);
  return picture;
}

// Only what changes is copied, here up to the last pixel. A byte beyond it shows under the sanitizers.
TEST(Window, ShowsWhatChangesInItsLastCorner) {
  const TestWorld world;
  const Window window = Unseen();
  // The window shows the empty screen first, so that the corner is the only change in the next
  // frame.
  TestWorld::Step();
  TestWorld::Build("Screen +Canvas\n  Corner anchor=1,0 size=300 +Image color=#f00");
  TestWorld::Step();
  const Bitmap picture = PictureInTheWindow();
  EXPECT_EQ(picture.At(799, 399), 0xFFFF0000);
  EXPECT_TRUE(picture == Screen::Snapshot());
}

// SDL_PushEvent copies the event and may be called from another thread, as the tap test does.
void Click(uint32_t type, int x, int y) {
  SDL_Event event{};
  event.button.type = type;
  event.button.state = type == SDL_MOUSEBUTTONDOWN ? SDL_PRESSED : SDL_RELEASED;
  event.button.button = SDL_BUTTON_LEFT;
  event.button.x = x;
  event.button.y = y;
  SDL_PushEvent(&event);
}

TEST(Window, ShowsFewFramesWhileNothingHappensAndAnswersATapAtOnce) {
  const TestWorld world;
  Window window = Unseen();
  const auto framesIn = [&](double seconds) {
    const double end = Time::ExactRealNow() + seconds;
    const int64_t before = Time::Frame();
    window.RunUntil([end] { return Time::ExactRealNow() >= end; });
    return Time::Frame() - before;
  };
  // A busy machine may oversleep once.
  float answer = 1;
  for (int taps = 0; taps < 3 && answer >= 0.09f; ++taps) {
    framesIn(3.2);
    EXPECT_LE(framesIn(0.5), 12);
    std::jthread finger([] {
      std::this_thread::sleep_for(std::chrono::milliseconds(120));
      Click(SDL_MOUSEBUTTONDOWN, 10, 10);
    });
    window.RunUntil(&Input::IsDown);
    // The time since the frame before the one that saw the press. If a rest began at 100 ms, the
    // tap at 120 cuts it to about 0.02 seconds; waited out, it would be 0.1, over the limit of
    // 0.09.
    answer = Time::UnscaledDelta();
    Click(SDL_MOUSEBUTTONUP, 10, 10);
    // The next round has to begin with the finger up, or its wait for a press would end at once.
    window.RunUntil([] { return !Input::IsDown(); });
  }
  // It came in the middle of a rest of 100.
  EXPECT_LT(answer, 0.09f);
}

TEST(Window, TheMouseIsTheFinger) {
  const TestWorld world;
  const Window window = Unseen();
  EXPECT_EQ(Screen::Size(), Vec2(800, 400));
  const auto root = TestWorld::Build("Screen +Canvas\n  Corner anchor=0,1 size=400 +Toggle");
  // The window's y runs down and the anchor's runs up, so 10,10 lies on the toggle in the top left
  // corner. Press and release are both queued before the first step and must still count as a tap.
  Click(SDL_MOUSEBUTTONDOWN, 10, 10);
  Click(SDL_MOUSEBUTTONUP, 10, 10);
  TestWorld::Step(2);
  EXPECT_TRUE(root->FirstBelow<Toggle>()->IsOn());
}

// As some drivers do while the machine sleeps.
void LoseTextures() {
  using Clear = void (*)(unsigned texture, int level, unsigned format, unsigned type, const void* pixel);
  const auto clear = reinterpret_cast<Clear>(SDL_GL_GetProcAddress("glClearTexImage"));
  constexpr unsigned rgba = 0x1908;
  constexpr unsigned bytes = 0x1401;
  // A null pixel fills a texture with zeros. A number that belongs to no texture only raises an
  // OpenGL error.
  for (unsigned texture = 1; texture < 100; ++texture) clear(texture, 0, rgba, bytes, nullptr);
}

TEST(Window, ShowsItsPicturesAfterASleepThatHasLostTheTextures) {
  // The thread sanitizer can't follow the threads of OpenGL's imitation.
  SDL_setenv("LP_NUM_THREADS", "0", 1);
  TestWorld world;
  world.AddAsset("red.svg", R"(<svg viewBox="0 0 9 9"><path d="M0 0h9v9H0z" fill="#f00"/></svg>)");
  const Window window = Unseen("offscreen", "gpu");
  SDL_Renderer* const renderer = SDL_GetRenderer(SDL_GL_GetCurrentWindow());
  if (renderer == nullptr) GTEST_SKIP() << "There is no OpenGL.";
  const auto screen = TestWorld::Build("Screen +Canvas\n  Red size=900 +Image sprite=red");
  TestWorld::Step();

  LoseTextures();
  base::Clock::Advance(base::TimeSpan::FromSeconds(2));
  // A new frame alone would draw them as they are.
  screen->Find("Red")->Place().SetAngle(1);
  TestWorld::Step();
  // The square of 900 covers the middle even when turned by a degree, so this pixel is red only if
  // the picture has its texture back.
  const SDL_Rect middle{400, 200, 1, 1};
  Pixel pixel = 0;
  SDL_RenderReadPixels(renderer, &middle, SDL_PIXELFORMAT_ARGB8888, &pixel, sizeof pixel);
  EXPECT_EQ(pixel, 0xFFFF0000);
}

}  // namespace
}  // namespace engine
