#include "engine/core/registry.h"
#include "engine/platform/app.h"
#include "engine_support/startup/configuration_provider.h"
#include "framework/logging.h"
#include "sdk/run_configuration.h"

namespace app {

// Lets the command line redirect the SDK before it starts. Its folder needs no redirecting: it lies in the engine's
// data folder, which "-customDataFolder" has moved already.
class YstraConfigOverWriter final : public engine_support::StartupInitializer {
 public:
  static void Describe(base::Describing<YstraConfigOverWriter>& type);

  base::Routine Init() override {
    framework::ConsoleLog::Info("YstraConfigOverWriter customDataFolderName: " +
                                engine::App::Option("-customDataFolder").value_or(""));
    if (engine::App::IsProvided("-simulateOffline")) {
      const auto sdk =
          engine_support::ConfigurationProvider::Instance()->GetConfiguration<sdk::YstraRunConfiguration>();
      sdk->ServerUrl = offlineUrl;
      sdk->EventSourceUrl = offlineUrl;
    }
    co_return;
  }

 private:
  std::string offlineUrl = "https://offline.invalid";
};

DESCRIBE(YstraConfigOverWriter) {
  type.FIELD(offlineUrl);
}
DATA_ASSET(YstraConfigOverWriter);

}  // namespace app
