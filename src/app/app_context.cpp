/*
 * Composes the running game: an event bus wrapped with sounds and tracking, the log writer, the
 * services and the boot scene's components, and then the link to the engine's frames. Create tears
 * the old context down, makes the new one globally known and composes it. From
 * OnInitializationFinished on, engine frames run through OnUpdate and OnLateUpdate into the
 * collected tickables. At the end the engine's signals are cut first, and only then are the
 * services disposed and released.
 */
#include "app/app_context.h"

#include <algorithm>

#include "app/service_registration.h"
#include "app/start_up/app_restarter.h"
#include "audio/audio_events_forwarder_service.h"
#include "audio/ostrel_audio_service.h"
#include "contracts/device/crash_reporter_service.h"
#include "contracts/scenes/application_events.h"
#include "engine/core/loop.h"
#include "engine_support/log_writer.h"
#include "engine_support/scriptor/dispatcher.h"
#include "engine_support/scriptor/static_scriptor.h"
#include "framework/events/bus_decorators.h"
#include "telemetry/tracking_event_forwarder.h"

namespace app {
namespace {

std::unique_ptr<OstrelAppContext> current;
const engine::ResetHook destroyContext(&OstrelAppContext::Destroy);

// Takes the first match. Compose calls this before it registers anything, so a scene without an
// audio service stops at the throw.
engine::Ref<audio::OstrelAudioService> AudioServiceAmong(const OstrelAppContext::MonoServices& monoServices) {
  for (const auto& service : monoServices) {
    if (const auto audioService = service.As<audio::OstrelAudioService>()) return audioService;
  }
  throw base::InvalidOperationError("The boot scene has no audio service.");
}

// A service has several keys, and is ticked once.
template <class Service>
std::vector<Service*> EachOnce(const std::vector<Service*>& services) {
  // Keeps the first place of each pointer: {A, B, A} becomes {A, B}.
  std::vector<Service*> distinct;
  for (Service* service : services) {
    if (std::ranges::find(distinct, service) == distinct.end()) distinct.push_back(service);
  }
  return distinct;
}

// Each call has its own try, so a service that throws is logged and the ones after it still get
// this frame.
template <class Service>
void TickAll(const std::vector<Service*>& services, void (Service::*tick)()) {
  for (Service* service : services) {
    try {
      (service->*tick)();
    } catch (...) {
      framework::Log::Error(std::current_exception());
    }
  }
}

}  // namespace

OstrelAppContext& OstrelAppContext::Create(const MonoServices& monoServices) {
  // The old context has to go before the new one is made; reset alone would destroy it only after
  // the new one was constructed.
  Destroy();
  current.reset(new OstrelAppContext);
  framework::GlobalContext::Set(current.get());
  current->Compose(monoServices);
  return *current;
}

void OstrelAppContext::Destroy() {
  current.reset();
}

OstrelAppContext::~OstrelAppContext() {
  subscriptions.Dispose();
  Dispose();
  // The log writer reads the levels, which go before the base class's services would.
  services.Clear();
}

void OstrelAppContext::Compose(const MonoServices& monoServices) {
  audioService = AudioServiceAmong(monoServices);
  const auto audioForwarder = std::make_shared<audio::AudioEventsForwarderService>(audioService.Get());
  auto& trackingForwarder = Add<telemetry::TrackingEventForwarder>();
  // The sounds wrap the plain bus and the tracking wraps that; the context is given the outermost
  // layer.
  const auto withSounds = framework::WithPostProcessor(std::make_shared<framework::EventBus>(), audioForwarder);
  SetEventBus(framework::WithPostProcessor(withSounds, trackingForwarder));

  logLevels.Add("AnimatorHelper", framework::LoggingLevel::Information);
  Add<framework::ILogWriter, engine_support::BelgorLogWriter>(logLevels);
  engine_support::Dispatcher::Initialize();

  RegisterService<framework::IServiceCollection>(services);
  RegisterServices(*this);
  RegisterMonoServices(monoServices);
  ListenToEngine();
}

void OstrelAppContext::RegisterMonoServices(const MonoServices& monoServices) {
  for (const auto& service : monoServices) {
    if (service == audioService) {
      audioService->RegisterIn(*this, SavesOf(*this));
    } else {
      // typeid of a reference to a polymorphic interface gives the object's own class, so the
      // component is keyed by that and not by IGameService.
      const framework::IGameService& component = *service;
      RegisterService(service.Shared(), typeid(component));
    }
  }
}

void OstrelAppContext::ListenToEngine() {
  const auto frames = engine_support::StaticScriptor::GetInstance();
  subscriptions += frames.UpdateSignal().Subscribe(base::Bind<&OstrelAppContext::OnUpdate>(this));
  subscriptions += frames.LateUpdateSignal().Subscribe(base::Bind<&OstrelAppContext::OnLateUpdate>(this));
  subscriptions += frames.ApplicationQuitSignal().Subscribe(base::Bind<&OstrelAppContext::OnQuit>(this));
  subscriptions += frames.ApplicationFocusSignal().Subscribe(base::Bind<&OstrelAppContext::OnFocus>(this));
  subscriptions += Listen<scenes::RestartRequestedEvent>([](const auto&) { AppReStarter::RestartAndLoadBootScene(); });
}

void OstrelAppContext::OnInitializationFinished() {
  // The lists are taken once, so a tickable registered later is not ticked. They hold plain
  // pointers, valid only while the services live.
  tickables = EachOnce(services.GetAll<framework::ITickable>());
  lateTickables = EachOnce(services.GetAll<framework::ILateTickable>());
}

void OstrelAppContext::OnUpdate() {
  if (IsInitialized()) TickAll(tickables, &framework::ITickable::Tick);
}

void OstrelAppContext::OnLateUpdate() {
  if (IsInitialized()) TickAll(lateTickables, &framework::ILateTickable::LateTick);
}

void OstrelAppContext::OnQuit() {
  // Set before the event, so that a crash in a quit listener already carries it.
  device::SetCrashReportAttribute("Quitting", "true");
  Publish(scenes::ApplicationQuitEvent{});
}

void OstrelAppContext::OnFocus(bool hasFocus) {
  Publish(scenes::ApplicationFocusEvent{hasFocus});
}

}  // namespace app
