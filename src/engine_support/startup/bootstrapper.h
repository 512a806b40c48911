#pragma once

#include <optional>
#include <string>
#include <typeindex>
#include <vector>

#include "base/signal.h"
#include "engine/core/component.h"
#include "engine_support/startup/startup_initializer.h"

namespace engine_support {

// Runs the start-up initializers one after the other, and tears them down in reverse when it is destroyed.
// It survives scene loads; a second one destroys itself.
class Bootstrapper : public engine::Component {
 public:
  using Initializers = std::vector<engine::Ref<StartupInitializer>>;

  static void Describe(base::Describing<Bootstrapper>& type);
  Bootstrapper() = default;
  explicit Bootstrapper(Initializers initializers) : initializers(std::move(initializers)) {}

  static engine::Ref<Bootstrapper> Instance();
  // Every initializer has succeeded.
  static bool IsInitialized();

  static base::Signal<> OnInitialized;
  static base::Signal<> OnInitializationError;
  static base::Signal<> OnInitializersMapReady;

  // By exact class.
  template <class T>
  engine::Ref<T> GetInitializer() const {
    return GetInitializer(typeid(T)).template As<T>();
  }
  // What the initializer says at which the start-up has stopped.
  std::optional<std::string> Failure() const;
  // After OnInitializationError: goes on at the initializer that failed.
  void Retry();

 protected:
  void OnCreated() override;
  void OnDestroyed() override;

 private:
  engine::Ref<StartupInitializer> GetInitializer(std::type_index type) const;
  base::Routine RunInitializers();
  base::Routine Run(engine::Ref<StartupInitializer> initializer);

  Initializers initializers;
  engine::Ref<StartupInitializer> failedInitializer;
  std::string errorMessage;
  bool hasSucceeded = false;
};

}  // namespace engine_support
