#include "sdk/ystra_initializer.h"

#include "base/errors.h"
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
  if (!Attempt([&] { ystra = std::make_shared<Ystra>(configuration); })) co_return;

  base::Routine instantiation =
      ystra->InstantiateModules([this](const std::string& error) { NotifyInitializationError(error); });
  co_yield instantiation;
  Attempt([this] { lifecycle = YstraLifecycle::Create(*ystra); });
}

void YstraInitializer::OnTeardown() {
  if (lifecycle) lifecycle->Remove();
  lifecycle = nullptr;
  if (ystra) ystra->Destroy();
  framework::ConsoleLog::Info("YSTRA Initializer destroyed");
}

bool YstraInitializer::Attempt(const std::function<void()>& work) {
  try {
    work();
    return true;
  } catch (...) {
    NotifyInitializationError("An exception occured while creating YSTRA modules: " +
                              base::FullText(std::current_exception()));
    return false;
  }
}

}  // namespace sdk
