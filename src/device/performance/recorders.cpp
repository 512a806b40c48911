/*
 * Times each frame with stopwatches that the main loop's phase hooks start and stop, and turns
 * their readings, the engine's clock, the allocator's figures and the scene tree into numbers that
 * a metric can poll. The recorders are small functions over that shared state, and the hooks must
 * have run for the stopwatch values to mean anything. A table pairs each predefined type with a
 * label, a recorder and, for readings in bytes, a factor to megabytes. Many types share one
 * recorder that returns 0.
 */
#include "device/performance/recorders.h"

#include <malloc.h>

#include <chrono>
#include <map>

#include "base/errors.h"
#include "engine/core/loop.h"
#include "engine/core/rest.h"
#include "engine/core/scene_object.h"
#include "engine/core/scenes.h"
#include "engine/core/time.h"
#include "engine/platform/sensors.h"

namespace device {
namespace {

using engine::Phase;
using engine::PhaseHook;

// 1 << 20 is 1048576, so 52428800 bytes become 50.
constexpr float megabytesPerByte = 1.0f / (1 << 20);

// Keeps the last finished interval. While a new one runs, milliseconds still holds the old value,
// which is why a read in mid-frame gives the frame before.
struct Stopwatch {
  using Clock = std::chrono::steady_clock;

  void Start() { started = Clock::now(); }
  // Without an earlier Start it leaves milliseconds alone. It keeps the start time, so a second
  // Stop measures again from the same point.
  void Stop() {
    if (started) milliseconds = std::chrono::duration<float, std::milli>(Clock::now() - *started).count();
  }

  std::optional<Clock::time_point> started;
  float milliseconds = 0;
};

Stopwatch betweenFrames;
Stopwatch inFrame;
Stopwatch drawing;

void BeginFrame() {
  // Stop has to come before Start, which replaces the time that Stop measures from. The interval
  // thus runs from one frame's beginning to the next, rest included, until the rest is taken off:
  // 33 ms with a rest of 0.02 s leaves 13 ms.
  betweenFrames.Stop();
  // A rest says nothing about the machine.
  betweenFrames.milliseconds -= engine::Rest::LastSeconds() * 1000;
  betweenFrames.Start();
  inFrame.Start();
}

// Starting hooks take the low order and stopping hooks the high one, so that hooks of the same
// phase with an order in between are part of the measured time.
constexpr int first = -100;
constexpr int last = 100;
const PhaseHook beginFrame(Phase::Input, &BeginFrame, first);
const PhaseHook beginDrawing(Phase::Draw, [] { drawing.Start(); }, first);
const PhaseHook endDrawing(Phase::Draw, [] { drawing.Stop(); }, last);
// inFrame spans Input to EndOfFrame, so the time for drawing is contained in it and must not be
// added to it.
const PhaseHook endFrame(Phase::EndOfFrame, [] { inFrame.Stop(); }, last);
// Fresh stopwatches have no start time either, so the next BeginFrame can't measure an interval
// that reaches back across the reset.
const engine::ResetHook resetWatches([] { betweenFrames = inFrame = drawing = {}; });

// 16 ms give 62.5 per second. Zero or negative times give 0 and avoid the division.
float RateOf(float milliseconds) {
  return milliseconds > 0 ? 1000 / milliseconds : 0;
}

// Counts the object itself first, so one with two childless children gives 3. The recursion goes
// as deep as the hierarchy.
size_t CountWithAllBelow(const engine::SceneObject& object) {
  size_t count = 1;
  for (const auto& child : object.Children()) count += CountWithAllBelow(*child);
  return count;
}

// Asking the allocator walks its lists, which is too dear for every frame.
const struct mallinfo2& Heap() {
  constexpr int64_t framesKept = 60;
  // The library gives the struct and the function the same name, so the type needs the word struct
  // in front of it.
  static struct mallinfo2 heap;
  static std::optional<int64_t> readAt;
  // The distance counts both ways: after a reading at frame 500 the next comes at 560, or as soon
  // as the frame number has fallen to 440 or lower.
  if (!readAt || std::abs(engine::Time::Frame() - *readAt) >= framesKept) {
    heap = mallinfo2();
    readAt = engine::Time::Frame();
  }
  return heap;
}

}  // namespace

namespace recorders {

float RealFps() {
  // There is no positive interval before the second frame or when the rest took up all of it; the
  // engine's own delta stands in then.
  return betweenFrames.milliseconds > 0 ? RateOf(betweenFrames.milliseconds) : DeltaTimeBasedFps();
}

float DeltaTimeBasedFps() {
  return RateOf(DeltaTime());
}

float RealDeltaTime() {
  return betweenFrames.milliseconds;
}

float DeltaTime() {
  return engine::Time::UnscaledDelta() * 1000;
}

float PlayerLoopCPUTime() {
  return inFrame.milliseconds;
}

float FrameRenderingTime() {
  return drawing.milliseconds;
}

float TotalMemory() {
  // uordblks leaves out the blocks that the allocator maps one by one from the system; hblkhd adds
  // them.
  return static_cast<float>(Heap().uordblks + Heap().hblkhd);
}

float UnusedMemory() {
  return static_cast<float>(Heap().fordblks);
}

float ReservedMemory() {
  // Converts here, so its row in the table has no factor; one there would scale it twice. 30 MB in
  // use and 10 MB free give 40.
  return (TotalMemory() + UnusedMemory()) * megabytesPerByte;
}

float EntivaCount() {
  size_t count = 0;
  // Nothing is kept between calls, so each call walks every root's whole hierarchy.
  for (const auto& root : engine::Scenes::Roots()) count += CountWithAllBelow(*root);
  return static_cast<float>(count);
}

MetricRecorder BatteryLevel() {
  constexpr int callsKept = 600;
  // The count and the last reading live in the lambda, hence mutable. BatteryLevel only builds it,
  // which is why the table calls it where it merely names the other recorders.
  return [calls = 0, percent = 0.0f]() mutable {
    // Reads at the calls numbered 0, 600, 1200 and so on. A level of 0.75 becomes 75, a negative
    // one 0.
    if (calls++ % callsKept == 0) percent = std::max(engine::ReadBatteryLevel(), 0.0f) * 100;
    return percent;
  };
}

float NotMeasured() {
  return 0;
}

}  // namespace recorders

PerformanceMetric GetPerformanceMetricByPredefinedMetricType(PredefinedMetricType type) {
  using enum PredefinedMetricType;
  using namespace recorders;
  // Built at the first call and kept; callers get a copy of a row.
  static const std::map<PredefinedMetricType, PerformanceMetric> metrics{
      {REAL_FPS, {"Real FPS", RealFps}},
      {DELTA_TIME_BASED_FPS, {"DeltaTime based FPS", DeltaTimeBasedFps}},
      {REAL_DELTA_TIME, {"Real DeltaTime (ms)", RealDeltaTime}},
      {DELTA_TIME, {"DeltaTime (ms)", DeltaTime}},
      {PLAYER_LOOP_CPU_TIME, {"PlayerLoopCPUTime (ms)", PlayerLoopCPUTime}},
      {TOTAL_MEMORY, {"Total memory (MB)", TotalMemory, megabytesPerByte}},
      {RESERVED_MEMORY, {"Reserved mem (MB)", ReservedMemory}},
      {UNUSED_MEMORY, {"Unused mem (MB)", UnusedMemory, megabytesPerByte}},
      {ENTIVA_COUNT, {"Game obj count", EntivaCount}},
      {FRAME_TIMING_CPU_TIME, {"CPU time", PlayerLoopCPUTime}},
      {FRAME_TIMING_GPU_TIME, {"GPU time", NotMeasured}},
      {IOS_PlayerCpuTime, {"IOS PlayerCPUTime", NotMeasured}},
      {IOS_SavedByBatching, {"IOS Saved by batching", NotMeasured}},
      {IOS_FixedBehaviourManagerDt, {"IOS Fixed behaviour manager delta", NotMeasured}},
      {IOS_FixedPhysicsManagerDt, {"IOS Fixed physics manager delta", NotMeasured}},
      {IOS_DynamicBehaviourManagerDt, {"IOS Dynamic behaviour manager delta", NotMeasured}},
      {IOS_SkinMeshUpdateDt, {"IOS Skin mesh update delta", NotMeasured}},
      {IOS_AnimationUpdateDt, {"IOS Animation delta time", NotMeasured}},
      {IOS_RenderDt, {"IOS Render delta time", NotMeasured}},
      {IOS_FixedUpdateCount, {"IOS Fixed update count", NotMeasured}},
      {IOS_BatchCount, {"IOS Batches", NotMeasured}},
      {IOS_TriCount, {"IOS Triangles number", NotMeasured}},
      {IOS_VertCount, {"IOS Vertices number", NotMeasured}},
      {IOS_DrawcallCount, {"IOS Drawcall number", NotMeasured}},
      {Batcher_CPURenderingTime, {"CPURenderingTime", NotMeasured}},
      {Batcher_RenderThreadIdleTime, {"RenderThreadIdleTime", NotMeasured}},
      {Batcher_SRPBatcherCodePathTime, {"SRPBatcherCodePathTime", NotMeasured}},
      {Batcher_SRPBatcherCodePathAllObjectsTime, {"SRPBatcherCodePathAllObjectsTime", NotMeasured}},
      {Batcher_SRPBatcherCodePathShadowsTime, {"SRPBatcherCodePathShadowsTime", NotMeasured}},
      {Batcher_SRPBatcherCodePathAllObjectsApplyShader, {"SRPBatcherCodePathAllObjectsApplyShader", NotMeasured}},
      {Batcher_SRPBatcherCodePathShadowsApplyShader, {"SRPBatcherCodePathShadowsApplyShader", NotMeasured}},
      {Batcher_StdCodePathTime, {"StdCodePathTime", NotMeasured}},
      {Batcher_StdCodePathAllObjectsTime, {"StdCodePathAllObjectsTime", NotMeasured}},
      {Batcher_StdCodePathShadowsTime, {"StdCodePathShadowsTime", NotMeasured}},
      {Batcher_StdCodePathAllObjectsApplyShader, {"StdCodePathAllObjectsApplyShader", NotMeasured}},
      {Batcher_StdCodePathShadowsApplyShader, {"StdCodePathShadowsApplyShader", NotMeasured}},
      {Batcher_TotalApplyShader, {"TotalApplyShader", NotMeasured}},
      {Batcher_PrepareBatchRendererGroupNodesTime, {"PrepareBatchRendererGroupNodesTime", NotMeasured}},
      {BATTERY_LEVEL, {"Battery Level", BatteryLevel()}},
  };
  // A new value in the enum needs a row above, or asking for it ends here.
  if (!metrics.contains(type)) throw base::KeyNotFoundError("Error getting metric");
  return metrics.at(type);
}

PerformanceMetric CreateSamplerMetric(std::string samplerName, bool hasGraph) {
  return {.Name = std::move(samplerName), .recorder = recorders::NotMeasured, .HasGraph = hasGraph};
}

}  // namespace device
