#pragma once

#include "contracts/services.h"
#include "engine/core/component.h"
#include "framework/async/coroutine_runner.h"
#include "framework/async/engine_proxy.h"
#include "framework/disposables.h"

namespace engine_support {

// The frame loop as plain events, from an object that survives scene loads.
class ScriptorProxy final : public engine::Component {
 public:
  // Made anew when there is none.
  static engine::Ref<ScriptorProxy> I();

  base::Handlers<float> UpdateTicked;
  base::Handlers<float> LateUpdateTicked;
  base::Handlers<float> FixedUpdateTicked;
  base::Handlers<> EnteredForeground;
  base::Handlers<> EnteredBackground;

 private:
  void OnUpdate(float seconds) override { UpdateTicked(seconds); }
  void OnLateUpdate(float seconds) override { LateUpdateTicked(seconds); }
  void OnFixedUpdate(float seconds) override { FixedUpdateTicked(seconds); }
  void OnFocus(bool hasFocus) override { hasFocus ? EnteredForeground() : EnteredBackground(); }
};

// The same events as a service.
class BelgorProxyService final : public framework::IEngineProxy {
 public:
  BelgorProxyService();

  base::Signal<float> UpdateTicked;
  base::Signal<float> FixedUpdateTicked;

  const engine::Ref<ScriptorProxy>& Proxy() const { return proxy; }
  engine::SceneObject& Entiva() const { return proxy->Owner(); }

  bool IsMainThread() const override;
  void Post(std::function<void()> action) override;
  base::Task<> Delay(float seconds, base::CancelToken token) override;

 private:
  engine::Ref<ScriptorProxy> proxy;
  framework::CompositeDisposable subscriptions;
};

// Its routines end with the proxy, at a restart.
class BelgorCoroutineRunner final : public framework::ICoroutineRunner {
 public:
  framework::CoroutineHandle StartCoroutine(base::Routine routine) override;
};

}  // namespace engine_support

SERVICE_GETTER(BelgorProxy, engine_support::BelgorProxyService)
