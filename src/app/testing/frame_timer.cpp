/*
 * Two hooks, one in the input phase and one at the end of the frame, measure the time between them
 * and append it to the living FrameTimer. They find it through one global pointer, so one timer at
 * a time is served.
 */
#include "app/testing/frame_timer.h"

#include <algorithm>
#include <chrono>

#include "engine/core/loop.h"
#include "engine/drawing/stage.h"

namespace app {
namespace {

using Stopwatch = std::chrono::steady_clock;

FrameTimer* timer = nullptr;
Stopwatch::time_point frameStart;

void BeginFrame() {
  if (timer) frameStart = Stopwatch::now();
}

void EndFrame() {
  if (!timer || timer->isPaused) return;
  if (!engine::Artwork::IsShown()) {
    engine::Stage().Draw(engine::Artwork::Need::Soon);
    engine::Artwork::EndFrame();
  }
  timer->milliseconds.push_back(std::chrono::duration<double, std::milli>(Stopwatch::now() - frameStart).count());
}

const engine::PhaseHook beginFrame(engine::Phase::Input, &BeginFrame, -1000);
const engine::PhaseHook endFrame(engine::Phase::EndOfFrame, &EndFrame, 1000);

}  // namespace

FrameTimer::FrameTimer() {
  timer = this;
}

FrameTimer::~FrameTimer() {
  timer = nullptr;
}

double FrameTimer::SlowMilliseconds() const {
  std::vector<double> sorted = milliseconds;
  std::ranges::sort(sorted);
  // Of 200 frames this takes index 198, the second slowest. Without frames at() throws.
  return sorted.at(sorted.size() * 99 / 100);
}

}  // namespace app
