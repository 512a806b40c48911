/*
 * Forwards the engine's callbacks from one hidden component to signals that plain objects can
 * listen to. The component owns the signals, and the handle class only points to it, so copies of
 * the handle share the same listeners. The handle is obtained first, which creates the component
 * when needed, and the signals and coroutines are reached through it.
 */
#pragma once

#include "base/signal.h"
#include "engine/core/component.h"

namespace engine_support {

// The component on "StaticObject", which survives scene loads.
class StaticScriptorHost final : public engine::Component {
 public:
  base::Signal<> UpdateSignal;
  base::Signal<> LateUpdateSignal;
  base::Signal<bool> ApplicationFocusSignal;
  base::Signal<bool> ApplicationPauseSignal;
  base::Signal<> ApplicationQuitSignal;

 private:
  void OnCreated() override { Owner().SurviveSceneLoads(); }
  void OnUpdate(float) override { UpdateSignal.Emit(); }
  void OnLateUpdate(float) override { LateUpdateSignal.Emit(); }
  void OnFocus(bool hasFocus) override { ApplicationFocusSignal.Emit(hasFocus); }
  void OnPause(bool isPaused) override { ApplicationPauseSignal.Emit(isPaused); }
  void OnQuit() override { ApplicationQuitSignal.Emit(); }
  // Empties the signals, so listeners and whatever they captured are let go with the object.
  void OnDestroyed() override;
};

// Brings the frame loop to objects that are no components.
// Once "StaticObject" is destroyed, nothing is emitted or started any more until ResetStatics.
class StaticScriptor {
 public:
  static StaticScriptor GetInstance();
  // Forgets the handle only; it does not ask for the object to be destroyed. The next GetInstance
  // makes a new host, without the old listeners.
  static void ResetStatics();

  base::Signal<>& UpdateSignal() const { return host->UpdateSignal; }
  base::Signal<>& LateUpdateSignal() const { return host->LateUpdateSignal; }
  base::Signal<bool>& ApplicationFocusSignal() const { return host->ApplicationFocusSignal; }
  base::Signal<bool>& ApplicationPauseSignal() const { return host->ApplicationPauseSignal; }
  base::Signal<>& ApplicationQuitSignal() const { return host->ApplicationQuitSignal; }

  // Gives an empty handle, which tests as false, when the host is destroyed.
  engine::RoutineHandle StartCoroutine(base::Routine routine) const;
  void StopCoroutine(const engine::RoutineHandle& routine) const { routine.Stop(); }

 private:
  explicit StaticScriptor(engine::Ref<StaticScriptorHost> host) : host(std::move(host)) {}

  engine::Ref<StaticScriptorHost> host;
};

}  // namespace engine_support
