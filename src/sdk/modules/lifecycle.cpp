/*
 * Wraps five small native modules that deal with the running of the app: queued tasks, held-back
 * events, start and focus tracking, server messages, and blocked versions. Their methods forward
 * to one library function apiece and keep no state here. The forced update is the one that calls
 * back into the game; the others are plain calls. The task queue matters to the rest of the SDK,
 * since answers arrive while it is being processed.
 */
#include "sdk/modules/lifecycle.h"

#include "sdk/bridge/wrapper.h"

namespace sdk {
namespace {

struct TaskQueue final : Wrapper<ITaskQueue, TaskQueueApi> {
  using Wrapper::Wrapper;

  void ProcessTasks() override { Call(Api::process_tasks); }
};

struct AndroidLifecycle final : Wrapper<IAndroidLifecycle, AndroidLifecycleApi> {
  using Wrapper::Wrapper;

  void FlushCachedEvents() override { Call(Api::flush_cached_events); }
};

struct LifecycleTracking final : Wrapper<ILifecycleTracking, LifecycleTrackingApi> {
  using Wrapper::Wrapper;

  void OnAppStart() override { Call(Api::on_app_start); }

  void OnAppGotFocus() override { Call(Api::on_app_got_focus); }
};

struct Livetask final : Wrapper<ILivetask, LivetaskApi> {
  using Wrapper::Wrapper;

  void SetEnabled(bool enabled) override { Call(Api::set_enabled, enabled); }

  void FetchLivetaskMessages() override { Call(Api::fetch_livetask_messages); }
};

struct ForcedGameUpdate final : Wrapper<IForcedGameUpdate, ForcedGameUpdateApi> {
  using Wrapper::Wrapper;

  int64_t RegisterCallback(ForcedGameUpdateCallback callback, NativeAllocationsHandler& handler,
                           IThreadDispatcher* dispatcher) override {
    // The returned id belongs to a registration that waits for the version to be blocked, so the
    // callback may come long after this call.
    return Request(Api::register_callback, handler, dispatcher, Route<0>("RegisterCallbackCallback", callback));
  }
};

}  // namespace

std::unique_ptr<ITaskQueue> MakeTaskQueue(const Needs& needs, const TaskQueueConfig& config) {
  return std::make_unique<TaskQueue>(needs, config);
}

std::unique_ptr<IAndroidLifecycle> MakeAndroidLifecycle(const Needs& needs) {
  return std::make_unique<AndroidLifecycle>(needs);
}

std::unique_ptr<ILifecycleTracking> MakeLifecycleTracking(const Needs& needs, int32_t appId, const Text& appVersion,
                                                          const std::optional<AppClientModuleVersion>& moduleVersions,
                                                          uint32_t moduleCount) {
  // The count is passed on as the caller gave it; it isn't worked out from moduleVersions.
  return std::make_unique<LifecycleTracking>(needs, appId, appVersion, moduleVersions, moduleCount);
}

std::unique_ptr<ILivetask> MakeLivetask(const Needs& needs) {
  return std::make_unique<Livetask>(needs);
}

std::unique_ptr<IForcedGameUpdate> MakeForcedGameUpdate(const Needs& needs, const Text& appVersion) {
  return std::make_unique<ForcedGameUpdate>(needs, appVersion);
}

}  // namespace sdk
