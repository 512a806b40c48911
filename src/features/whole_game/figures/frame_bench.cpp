#include "app/testing/frame_timer.h"
#include "app/testing/process.h"
#include "base/figure.h"
#include "features/whole_game/testing/veteran.h"

namespace whole_game {
namespace {

// The slowest frame in a hundred of a minute at home, from its input to the list of what is to be drawn.
FIGURE(home_frame_ms) {
  Veteran player;
  player.Arrive();
  const app::FrameTimer frames;
  player.Run(60);
  return frames.SlowMilliseconds();
}

// The same over three deals of level 120.
FIGURE(level_frame_ms) {
  Veteran player;
  player.Arrive();
  app::FrameTimer frames;
  for (const int32_t seed : {1, 2, 3}) {
    frames.isPaused = true;
    player.JumpIntoLevel(120, {.coins = Veteran::plentyOfCoins, .seed = seed});
    frames.isPaused = false;
    player.PlayToTheWin();
  }
  return frames.SlowMilliseconds();
}

// What stays allocated between the 10th and the 60th level in a row.
FIGURE(level_growth_mb) {
  Veteran player;
  player.Arrive();
  app::FrameTimer frames;
  // How full the cache of pictures happens to be isn't growth: in a minute at home it drops those of the level.
  const auto allocatedAfterARest = [&] {
    player.Run(70);
    frames.milliseconds.clear();
    return app::AllocatedMegabytes();
  };
  double afterTen = 0;
  for (int played = 1; played <= 60; ++played) {
    player.Win(60 + played);
    frames.milliseconds.clear();
    if (played == 10) afterTen = allocatedAfterARest();
  }
  return allocatedAfterARest() - afterTen;
}

}  // namespace
}  // namespace whole_game
