#pragma once
// What can be measured in a frame. Times are in milliseconds, and those of the frame before.

#include "base/enum.h"
#include "device/performance/performance_metric.h"

namespace device {

ENUM(PredefinedMetricType, REAL_FPS = 0, DELTA_TIME_BASED_FPS = 1, REAL_DELTA_TIME = 2, DELTA_TIME = 3,
     TOTAL_MEMORY = 4, RESERVED_MEMORY = 5, UNUSED_MEMORY = 6, FRAME_TIMING_CPU_TIME = 7, FRAME_TIMING_GPU_TIME = 8,
     ENTIVA_COUNT = 9, IOS_PlayerCpuTime = 10, IOS_FixedBehaviourManagerDt = 11, IOS_FixedPhysicsManagerDt = 12,
     IOS_DynamicBehaviourManagerDt = 13, IOS_SkinMeshUpdateDt = 14, IOS_AnimationUpdateDt = 15, IOS_RenderDt = 16,
     IOS_FixedUpdateCount = 17, IOS_BatchCount = 18, IOS_SavedByBatching = 19, IOS_TriCount = 20, IOS_VertCount = 21,
     Batcher_CPURenderingTime = 22, Batcher_RenderThreadIdleTime = 23, Batcher_SRPBatcherCodePathTime = 24,
     Batcher_SRPBatcherCodePathAllObjectsTime = 25, Batcher_SRPBatcherCodePathShadowsTime = 26,
     Batcher_SRPBatcherCodePathAllObjectsApplyShader = 27, Batcher_SRPBatcherCodePathShadowsApplyShader = 28,
     Batcher_StdCodePathTime = 29, Batcher_StdCodePathAllObjectsTime = 30, Batcher_StdCodePathShadowsTime = 31,
     Batcher_StdCodePathAllObjectsApplyShader = 32, Batcher_StdCodePathShadowsApplyShader = 33,
     Batcher_TotalApplyShader = 34, Batcher_PrepareBatchRendererGroupNodesTime = 35, IOS_DrawcallCount = 36,
     BATTERY_LEVEL = 40, PLAYER_LOOP_CPU_TIME = 41)

// The phones' counters and the graphics processor's time read 0 here.
PerformanceMetric GetPerformanceMetricByPredefinedMetricType(PredefinedMetricType type);
// The engine has no named samplers, so it reads 0.
PerformanceMetric CreateSamplerMetric(std::string samplerName, bool hasGraph);

namespace recorders {

// By the wall clock, and by the frame's own seconds. A frame of no length gives 0.
float RealFps();
float DeltaTimeBasedFps();
float RealDeltaTime();
float DeltaTime();
// The main thread's work, without the wait for the next frame; and its share for drawing.
float PlayerLoopCPUTime();
float FrameRenderingTime();

// In bytes, but what is reserved in megabytes.
float TotalMemory();
float UnusedMemory();
float ReservedMemory();
// Of the active scene.
float EntivaCount();
// In percent, and 0 without one. It is read anew at every 600th call.
MetricRecorder BatteryLevel();
float NotMeasured();

}  // namespace recorders
}  // namespace device
