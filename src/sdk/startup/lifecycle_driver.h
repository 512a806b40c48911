#pragma once

#include "engine/core/component.h"

namespace sdk {

class Ystra;
struct ILifecycleTracking;
struct ITaskQueue;

// Tells the SDK of the app's start and of its gaining focus, and pumps the library's task queue every frame.
class YstraLifecycle : public engine::Component {
 public:
  // Makes the object "[YSTRA] Lifecycle", which survives scene loads and must go before the facade does. Fails, and
  // leaves no object, when a module that it drives cannot be created.
  static engine::Ref<YstraLifecycle> Create(Ystra& ystra);

  // Either module may be absent or disposed.
  YstraLifecycle(ITaskQueue* taskQueue, ILifecycleTracking* lifecycleTracking)
      : taskQueue(taskQueue), lifecycleTracking(lifecycleTracking) {}

  // Stops at once, and destroys the object.
  void Remove();

 protected:
  void OnCreated() override;
  void OnUpdate(float seconds) override;
  void OnFocus(bool hasFocus) override;

 private:
  ITaskQueue* taskQueue;
  ILifecycleTracking* lifecycleTracking;
};

}  // namespace sdk
