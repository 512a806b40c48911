#include <algorithm>

#include "app/testing/process.h"
#include "app/testing/scripted_player.h"
#include "base/figure.h"
#include "engine/core/loop.h"
#include "engine/drawing/stage.h"

namespace app {
namespace {

using Stopwatch = std::chrono::steady_clock;

// Without a window nobody asks what is to be drawn. These hooks do, and time the frames.
bool drawsFrames = false;
Stopwatch::time_point frameStart;
std::vector<double> frameSeconds;

void BeginFrame() {
  frameStart = Stopwatch::now();
}

void EndFrame() {
  if (!drawsFrames) return;
  engine::Stage().Draw(engine::Artwork::Need::Soon);
  engine::Artwork::EndFrame();
  frameSeconds.push_back(std::chrono::duration<double>(Stopwatch::now() - frameStart).count());
}

const engine::PhaseHook beginFrame(engine::Phase::Input, &BeginFrame, -1000);
const engine::PhaseHook endFrame(engine::Phase::EndOfFrame, &EndFrame, 1000);

// The slowest frame in a hundred, from its input to the list of what is to be drawn, over three deals of level 120.
FIGURE(level_frame_ms) {
  ScriptedPlayer player;
  player.StartAtHome(120);
  for (const int32_t seed : {1, 2, 3}) {
    player.JumpIntoLevel(120, {.coins = 100'000'000, .seed = seed});
    drawsFrames = true;
    player.PlayToTheWin();
    drawsFrames = false;
  }
  std::ranges::sort(frameSeconds);
  return frameSeconds[frameSeconds.size() * 99 / 100] * 1000;
}

// What stays allocated between the 10th and the 60th level in a row.
FIGURE(level_growth_mb) {
  ScriptedPlayer player;
  player.isInAHurry = true;
  player.StartAtHome(1);
  drawsFrames = true;
  double afterTen = 0;
  for (int32_t level = 1; level <= 60; ++level) {
    player.JumpIntoLevel(level, {.coins = 100'000'000});
    player.PlayToTheWin();
    player.CollectTheRewards();
    frameSeconds.clear();
    if (level == 10) afterTen = AllocatedMegabytes();
  }
  return AllocatedMegabytes() - afterTen;
}

}  // namespace
}  // namespace app
