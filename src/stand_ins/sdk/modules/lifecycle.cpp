#include "native/modules/lifecycle.h"

#include "native/modules/basics.h"
#include "stand_ins/sdk/subscribers.h"

namespace stand_ins {
namespace {

struct RootDirProvider : Module {
  using Api = RootDirProviderApi;

  void Start(const std::string& cache, const std::string& synced, const std::string& nonSynced,
             const std::string& gameAssets) {
    world->folders = {cache, synced, nonSynced, gameAssets};
  }
};

struct TaskQueueModule : Module {
  using Api = TaskQueueApi;

  void Start(const TaskQueueConfig& config) {
    const std::chrono::microseconds timeLimit(config.ProcessTasksTimeLimitMys);
    // A callback may shut the whole SDK down, so the pump holds on to the queue by itself.
    Serve(Api::process_tasks, [shared = world, timeLimit] {
      shared->SynchronizeAccount();
      shared->tasks.Process(timeLimit);
    });
  }
};

struct AndroidLifecycle : Module {
  using Api = AndroidLifecycleApi;

  void Start() { Accept(Api::flush_cached_events); }
};

struct LifecycleTracking : Module {
  using Api = LifecycleTrackingApi;

  void Start(const auto&...) {
    Accept(Api::on_app_start);
    Accept(Api::on_app_got_focus);
  }
};

struct Livetask : Module {
  using Api = LivetaskApi;

  void Start() {
    Accept(Api::set_enabled);
    Accept(Api::fetch_livetask_messages);
  }
};

// No version is blocked, until the command "block" comes with the address of the update.
struct ForcedGameUpdate : Module {
  using Api = ForcedGameUpdateApi;

  void Start(const Text&) {
    Serve(Api::register_callback, [this](Api::OnBlocked callback) { return listeners.Add(callback); });
    AddCommand("block", [this](const std::string& redirectUrl) {
      listeners.Notify(redirectUrl);
      return "";
    });
  }

  Subscribers<Api::OnBlocked> listeners{*this};
};

}  // namespace

EXPORT_MODULE(RootDirProvider, root_dir_provider)
EXPORT_MODULE(TaskQueueModule, task_queue)
EXPORT_MODULE(AndroidLifecycle, android_lifecycle)
EXPORT_ANDROID_MODULE(LifecycleTracking, lifecycle_tracking)
EXPORT_ANDROID_MODULE(Livetask, livetask)
EXPORT_ANDROID_MODULE(ForcedGameUpdate, forced_game_update)

}  // namespace stand_ins
