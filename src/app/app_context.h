#pragma once

#include <vector>

#include "engine/core/object.h"
#include "framework/context/context.h"

namespace audio {
class OstrelAudioService;
}

namespace app {

// The composition root: owns every service, ticks them, and passes the engine's quit and focus on as events.
class OstrelAppContext final : public framework::GameContext {
 public:
  using MonoServices = std::vector<engine::Ref<framework::IGameService>>;

  // Replaces the global context by a new one. One of the boot scene's components must be the audio service.
  static OstrelAppContext& Create(const MonoServices& monoServices);
  // Disposes every service and lets go of them.
  static void Destroy();

  ~OstrelAppContext() override;

  framework::LoggingLevelsSettings& LogLevels() { return logLevels; }

 private:
  OstrelAppContext() = default;

  void Compose(const MonoServices& monoServices);
  void RegisterMonoServices(const MonoServices& monoServices);
  void ListenToEngine();
  void OnInitializationFinished() override;
  void OnUpdate();
  void OnLateUpdate();
  void OnQuit();
  void OnFocus(bool hasFocus);

  framework::LoggingLevelsSettings logLevels{framework::LoggingLevel::Information};
  // The bus plays cues on it for as long as any service can publish.
  engine::Ref<audio::OstrelAudioService> audioService;
  std::vector<framework::ITickable*> tickables;
  std::vector<framework::ILateTickable*> lateTickables;
  framework::CompositeDisposable subscriptions;
};

}  // namespace app
