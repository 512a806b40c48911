/*
 * Brings the SDK up as a start-up step: it finds the configuration, builds the facade, creates the
 * modules and then the lifecycle object. A missing configuration or a failed construction ends the
 * step early.
 */
#include "sdk/ystra_initializer.h"

#include "engine/core/registry.h"
#include "framework/logging.h"
#include "sdk/run_configuration.h"
#include "sdk/startup/lifecycle_driver.h"
#include "sdk/ystra.h"

namespace sdk {

using engine_support::ConfigurationProvider;

DATA_ASSET(YstraInitializer);

base::Routine YstraInitializer::Init() {
  if (!ConfigurationProvider::IsInitialized()) {
    NotifyInitializationError("Could not find a valid instance of ConfigurationProvider");
    co_return;
  }
  const auto configuration = ConfigurationProvider::Instance()->GetConfiguration<YstraRunConfiguration>();
  if (!configuration) {
    NotifyInitializationError("Could not find a valid YstraRunConfiguration");
    co_return;
  }
  const Ystra::OnError onError = [this](const std::string& error) { NotifyInitializationError(error); };
  if (!Ystra::Attempt([&] { ystra = std::make_shared<Ystra>(configuration); }, onError)) co_return;
  co_yield ystra->InstantiateModules(onError);
  // Reached even if a module has failed, because InstantiateModules reports the error and then
  // finishes normally.
  Ystra::Attempt([this] { lifecycle = YstraLifecycle::Create(*ystra); }, onError);
}

void YstraInitializer::OnTeardown() {
  // The lifecycle works on the facade, so it goes before the modules are disposed.
  if (lifecycle) lifecycle->Remove();
  lifecycle = nullptr;
  if (ystra) ystra->Destroy();
  framework::ConsoleLog::Info("YSTRA Initializer destroyed");
}

}  // namespace sdk
