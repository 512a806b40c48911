#pragma once

#include <functional>

#include "engine/core/component.h"

namespace engine_support {

// Runs work from any thread on the main thread. A restart destroys it, and the work that was meant for it is dropped,
// up to the next Initialize.
class Dispatcher final : public engine::Component {
 public:
  // Both make the dispatcher when there is none. For the main thread.
  static engine::Ref<Dispatcher> Instance();
  static void Initialize() { Instance(); }

  // What an action queues runs in the same frame. One that fails is logged, and the others follow.
  static void Invoke(std::function<void()> action);

 private:
  void OnCreated() override;
  void OnUpdate(float) override;
  void OnDestroyed() override;
};

}  // namespace engine_support
