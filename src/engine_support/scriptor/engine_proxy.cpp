/*
 * Links the engine's loop to the framework's services. A single ScriptorProxy receives the frame
 * callbacks, BelgorProxyService passes them on as its own signals, and BelgorCoroutineRunner
 * starts routines on the same proxy.
 */
#include "engine_support/scriptor/engine_proxy.h"

#include "engine/core/frames.h"
#include "engine/core/loop.h"

namespace engine_support {

engine::Ref<ScriptorProxy> ScriptorProxy::I() {
  static engine::Ref<ScriptorProxy> instance;
  // The reference turns false once the object is destroyed, so the next call builds a new proxy.
  if (instance) return instance;
  const auto object = engine::SceneObject::Create("ScriptorProxy");
  object->SurviveSceneLoads();
  instance = object->Add<ScriptorProxy>();
  return instance;
}

BelgorProxyService::BelgorProxyService() : proxy(ScriptorProxy::I()) {
  // The handlers capture this, so their subscriptions are kept in a member and end with the
  // service.
  subscriptions += proxy->UpdateTicked.Subscribe([this](float seconds) { UpdateTicked.Emit(seconds); });
  subscriptions += proxy->LateUpdateTicked.Subscribe([this](float seconds) { LateUpdateTicked.Emit(seconds); });
  subscriptions += proxy->FixedUpdateTicked.Subscribe([this](float seconds) { FixedUpdateTicked.Emit(seconds); });
  subscriptions += proxy->EnteredForeground.Subscribe([this] { EnteredForeground.Emit(); });
  subscriptions += proxy->EnteredBackground.Subscribe([this] { EnteredBackground.Emit(); });
}

bool BelgorProxyService::IsMainThread() const {
  return engine::Loop::IsMainThread();
}

void BelgorProxyService::Post(std::function<void()> action) {
  engine::Loop::Post(std::move(action));
}

base::Task<> BelgorProxyService::Delay(float seconds, base::CancelToken token) {
  return engine::Frames::Delay(seconds, token);
}

framework::CoroutineHandle BelgorCoroutineRunner::StartCoroutine(base::Routine routine) {
  // The proxy is looked up at each start, so routines begun after a restart run on the new one.
  // The returned handle stops only its own routine.
  const engine::RoutineHandle running = ScriptorProxy::I()->Start(std::move(routine));
  return framework::CoroutineHandle([running] { running.Stop(); });
}

}  // namespace engine_support
