#pragma once

#include <string>
#include <typeindex>
#include <vector>

#include "engine/assets/assets.h"
#include "engine/core/component.h"
#include "engine_support/startup/startup_initializer.h"

namespace engine_support {

// What differs between the environments that the game is built for: server addresses, module switches.
class BaseGameConfig : public engine::DataAsset {
 public:
  static void Describe(base::Describing<BaseGameConfig>& type);

  std::string Environment;
};

// Hands out the build's configurations by class. They are shared: who changes one changes it for all.
class ConfigurationProvider : public engine::Component {
 public:
  static void Describe(base::Describing<ConfigurationProvider>& type);
  ConfigurationProvider() = default;
  explicit ConfigurationProvider(std::vector<engine::Ref<BaseGameConfig>> configs) : configs(std::move(configs)) {}

  static engine::Ref<ConfigurationProvider> Instance();
  static bool IsInitialized() { return static_cast<bool>(Instance()); }

  // By exact class; logs an error and answers none if the build has none.
  template <class T>
  engine::Ref<T> GetConfiguration() const {
    return GetConfiguration(typeid(T)).template As<T>();
  }

 protected:
  void OnCreated() override;

 private:
  engine::Ref<BaseGameConfig> GetConfiguration(std::type_index type) const;

  std::vector<engine::Ref<BaseGameConfig>> configs;
};

class ConfigurationProviderInitializer : public StartupInitializer {
 public:
  static void Describe(base::Describing<ConfigurationProviderInitializer>& type);

  base::Routine Init() override;
  void OnTeardown() override;

 private:
  engine::OptionalRef<ConfigurationProvider> configurationProviderTemplet;
  engine::Ref<ConfigurationProvider> configurationProvider;
};

}  // namespace engine_support
