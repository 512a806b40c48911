#pragma once

#include "native/modules/lifecycle.h"
#include "sdk/ystra_module.h"

namespace sdk {

using ForcedGameUpdateCallback = std::function<void(const std::string& redirectUrl)>;

// The library's work for the game's thread. Its answers arrive only while this is pumped.
struct ITaskQueue : public virtual IYstraModule {
  virtual void ProcessTasks() = 0;
};

// The host's lifecycle events, as the library's modules hear them.
struct IAndroidLifecycle : public virtual IYstraModule {
  // Lets the library deliver the events that it has held back.
  virtual void FlushCachedEvents() = 0;
};

// Tracks the start of the app and its returns to the front.
struct ILifecycleTracking : public virtual IYstraModule {
  virtual void OnAppStart() = 0;
  virtual void OnAppGotFocus() = 0;
};

// The channel over which the server reaches other modules of the library.
struct ILivetask : public virtual IYstraModule {
  virtual void SetEnabled(bool enabled) = 0;
  virtual void FetchLivetaskMessages() = 0;
};

// Tells when the running version is blocked.
struct IForcedGameUpdate : public virtual IYstraModule {
  virtual int64_t RegisterCallback(ForcedGameUpdateCallback callback, NativeAllocationsHandler& handler,
                                   IThreadDispatcher* dispatcher = nullptr) = 0;
};

std::unique_ptr<ITaskQueue> MakeTaskQueue(const Needs& needs, const TaskQueueConfig& config);
std::unique_ptr<IAndroidLifecycle> MakeAndroidLifecycle(const Needs& needs);
std::unique_ptr<ILifecycleTracking> MakeLifecycleTracking(const Needs& needs, int32_t appId, const Text& appVersion,
                                                          const std::optional<AppClientModuleVersion>& moduleVersions,
                                                          uint32_t moduleCount);
std::unique_ptr<ILivetask> MakeLivetask(const Needs& needs);
std::unique_ptr<IForcedGameUpdate> MakeForcedGameUpdate(const Needs& needs, const Text& appVersion);

}  // namespace sdk
