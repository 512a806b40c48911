#pragma once

#include "native/api.h"

namespace native {

struct TaskQueueConfig {
  Text PerformanceDataFilename;
  bool PerformanceDataAppendToExisting = false;
  Text PerformanceDataSectionLabel;
  uint32_t ProcessTasksTimeLimitMys = 0;
  int64_t NotificationTimeoutSeconds = 0;
  NATIVE_RECORD(TaskQueueConfig, PerformanceDataFilename, PerformanceDataAppendToExisting, PerformanceDataSectionLabel,
                ProcessTasksTimeLimitMys, NotificationTimeoutSeconds)
};
static_assert(LaidOut<TaskQueueConfig>(40, {0, 8, 16, 24, 32}));

struct AppClientModuleVersion {
  Text Name;
  Text Version;
  NATIVE_RECORD(AppClientModuleVersion, Name, Version)
};
static_assert(LaidOut<AppClientModuleVersion>(16, {0, 8}));

struct TaskQueueApi : Api<ModuleId::TaskQueue, TaskQueueConfig> {
  SLOT(2, process_tasks, void());
};

struct AndroidLifecycleApi : Api<ModuleId::AndroidLifecycle> {
  SLOT(20, flush_cached_events, void());
};

// Takes the app's id and version, and the versions of its parts with their count.
struct LifecycleTrackingApi
    : Api<ModuleId::LifecycleTracking, int32_t, Text, std::optional<AppClientModuleVersion>, uint32_t> {
  SLOT(0, on_app_start, void());
  SLOT(1, on_app_got_focus, void());
};

struct LivetaskApi : Api<ModuleId::Livetask> {
  SLOT(0, set_enabled, void(bool enabled));
  SLOT(3, fetch_livetask_messages, void());
};

// Takes the app's version.
struct ForcedGameUpdateApi : Api<ModuleId::ForcedGameUpdate, Text> {
  // Is told where the update can be had.
  using OnBlocked = Callback<std::string, UserData>;
  SLOT(0, register_callback, int64_t(OnBlocked, UserData));
};

}  // namespace native
