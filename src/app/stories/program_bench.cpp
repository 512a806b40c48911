#include <cstdlib>

#include "app/testing/process.h"
#include "app/testing/scripted_player.h"
#include "base/figure.h"
#include "engine/drawing/screen.h"
#include "engine/raster/bitmap.h"
#include "engine/sound/sound.h"
#include "engine/window/window.h"
#include "scenes/connecting_screen_controller.h"

namespace app {
namespace {

constexpr int width = 1920;
constexpr int height = 1080;

void UseFullHd() {
  engine::TestWorld::machine.screenWidth = width;
  engine::TestWorld::machine.screenHeight = height;
}

class NewInstall : public ScriptedPlayer {
 public:
  using ScriptedPlayer::BeginLaunch;
};

// A new install, from the start of the process to the first frame of level 1. Frames follow each other at once, and
// two are rasterised: the connecting screen's and the level's.
FIGURE(start_seconds) {
  UseFullHd();
  NewInstall player;
  player.BeginLaunch();
  player.Await("the connecting screen", [] {
    const auto cover = scenes::ConnectingScreenController::Instance();
    return cover && !cover->IsPlaying();
  });
  engine::Screen::Snapshot();
  player.Await("level 1", ScriptedPlayer::IsInLevel);
  engine::Screen::Snapshot();
  return SecondsSinceProcessStart();
}

// With a window that really rasterises, and with sound: the home screen, and levels on all three mats, each to its win.
FIGURE(peak_memory_mb) {
  setenv("SDL_VIDEODRIVER", "dummy", 1);
  setenv("SDL_AUDIODRIVER", "dummy", 1);
  UseFullHd();
  ScriptedPlayer player;
  const engine::Window window("Ostrel", width, height);
  engine::Sound::OpenDevice();
  player.isInAHurry = true;
  player.StartAtHome(2);
  for (const int32_t level : {2, 31, 75, 119, 120}) {
    player.JumpIntoLevel(level, {.coins = 100'000'000});
    player.PlayToTheWin();
    player.CollectTheRewards();
  }
  engine::Sound::CloseDevice();
  return PeakResidentMegabytes();
}

}  // namespace
}  // namespace app
