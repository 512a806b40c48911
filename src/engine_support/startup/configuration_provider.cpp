/*
 * Keeps one provider of configurations alive across scenes and supplies the start-up step that
 * creates it. The step instantiates a template and waits until a provider has registered itself,
 * after which configurations can be fetched by class.
 */
#include "engine_support/startup/configuration_provider.h"

#include "engine/core/registry.h"
#include "engine/templates/template.h"
#include "engine_support/named_log.h"

namespace engine_support {
namespace {

// Needs no clearing when the provider is destroyed, since a Ref to a destroyed object tests as
// empty.
engine::Ref<ConfigurationProvider> provider;

}  // namespace

DESCRIBE(BaseGameConfig) {
  type.FIELD(Environment);
}

DESCRIBE(ConfigurationProvider) {
  type.FIELD(configs);
}
COMPONENT(ConfigurationProvider);

engine::Ref<ConfigurationProvider> ConfigurationProvider::Instance() {
  return provider;
}

void ConfigurationProvider::OnCreated() {
  if (provider) {
    Owner().Destroy();
    return;
  }
  provider = this;
  Owner().SurviveSceneLoads();
}

engine::Ref<BaseGameConfig> ConfigurationProvider::GetConfiguration(std::type_index type) const {
  for (const auto& config : configs) {
    const BaseGameConfig* candidate = config.Get();
    // Null entries are skipped, and a configuration derived from the requested class does not
    // match. With two of the same class, the first in the list wins.
    if (candidate && type == typeid(*candidate)) return config;
  }
  Log::For<ConfigurationProvider>().ErrorFormat(
      "The requested runtime config of type {} was not found! Make sure you've exposed it by selecting "
      "'Available At Runtime' checkbox in Corvel->Environment Configurator",
      base::FullNameOf(type));
  return {};
}

DESCRIBE(ConfigurationProviderInitializer) {
  type.FIELD(configurationProviderTemplet);
}
DATA_ASSET(ConfigurationProviderInitializer);

base::Routine ConfigurationProviderInitializer::Init() {
  if (!configurationProviderTemplet) {
    // Reported through the signal, not thrown, so the return is needed to end the step.
    NotifyInitializationError("ConfigurationProvider Templet reference is missing");
    co_return;
  }
  configurationProvider = engine::Instantiate<ConfigurationProvider>(configurationProviderTemplet);
  while (!ConfigurationProvider::IsInitialized()) co_yield base::nextFrame;
}

void ConfigurationProviderInitializer::OnTeardown() {
  // If a provider already existed, the one made by Init has destroyed itself, and the one in use
  // is left alone.
  if (configurationProvider) configurationProvider->Owner().Destroy();
  configurationProvider = nullptr;
}

}  // namespace engine_support
