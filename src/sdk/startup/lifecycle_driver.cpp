/*
 * Links engine callbacks to two modules: creation and focus go to lifecycle tracking, each update
 * to the task queue. Each call asks IsUsable first, since a module may be disposed while the
 * object lives.
 */
#include "sdk/startup/lifecycle_driver.h"

#include "sdk/modules/lifecycle.h"
#include "sdk/ystra.h"

namespace sdk {

engine::Ref<YstraLifecycle> YstraLifecycle::Create(Ystra& ystra) {
  ITaskQueue* taskQueue = ystra.TaskQueue();
  ILifecycleTracking* lifecycleTracking = ystra.LifecycleTracking();
  // Only has to exist.
  ystra.AndroidLifecycle();
  return engine::SceneObject::Create("[YSTRA] Lifecycle")->Add<YstraLifecycle>(taskQueue, lifecycleTracking);
}

void YstraLifecycle::Remove() {
  // Cleared before Destroy, so a callback that still arrives finds nothing to drive.
  taskQueue = nullptr;
  lifecycleTracking = nullptr;
  Owner().Destroy();
}

void YstraLifecycle::OnCreated() {
  Owner().SurviveSceneLoads();
  if (IsUsable(lifecycleTracking)) lifecycleTracking->OnAppStart();
}

void YstraLifecycle::OnUpdate(float) {
  if (IsUsable(taskQueue)) taskQueue->ProcessTasks();
}

void YstraLifecycle::OnFocus(bool hasFocus) {
  if (hasFocus && IsUsable(lifecycleTracking)) lifecycleTracking->OnAppGotFocus();
}

}  // namespace sdk
