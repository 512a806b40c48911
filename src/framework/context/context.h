#pragma once

#include <memory>
#include <typeindex>

#include "base/enum.h"
#include "framework/context/game_service.h"
#include "framework/context/providers.h"
#include "framework/context/service_collection.h"
#include "framework/disposables.h"
#include "framework/events/event_bus.h"
#include "framework/localized_string.h"
#include "framework/logging.h"
#include "framework/maybe_owned.h"

namespace framework {

ENUM(ContextState, NotInitialized = 0, Initializing = 1, Initialized = 2, Disposed = 3);

struct ContextInitializationStarted : IEvent {};
struct ContextInitializationFinished : IEvent {};

// Where everything finds its collaborators, and the application's event bus.
class IContext : public IEventBus, public virtual base::IDisposable {
 public:
  virtual ContextState State() const = 0;
  bool IsInitialized() const { return State() == ContextState::Initialized; }

  template <class T>
  T& GetService() const {
    T* service = TryGetService<T>();
    if (!service) ServiceCollection::FailMissing(typeid(T));
    return *service;
  }
  template <class T>
  T* TryGetService() const {
    return dynamic_cast<T*>(TryGetService(typeid(T)));
  }
  virtual base::Object* TryGetService(std::type_index type) const = 0;

  template <class T>
  T& GetSettings() const {
    return GetService<ISettingsProvider>().GetSettings<T>();
  }
  LocalizedString Localize(std::string_view key) const { return GetService<ILocalizationProvider>().Localize(key); }
  Logger GetLogger() const { return Logger({}, &GetService<ILogWriter>()); }
};

class Context : public IContext {
 public:
  explicit Context(MaybeOwned<IEventBus> eventBus);
  ~Context() override;

  // Starts every service that needs it in one frame, on the registered ICoroutineRunner, and ends when all are ready.
  base::Routine Initialize();
  // Only an initialized context is disposed. A service is disposed once for each of its keys; a failure is logged.
  void Dispose() override;

  ContextState State() const override { return state; }
  using IContext::TryGetService;
  base::Object* TryGetService(std::type_index type) const override { return services.TryGetService(type); }

  void Deliver(AnyEvent event) override { eventBus->Deliver(event); }
  void AddHandler(const EventHandler& handler) override { eventBus->AddHandler(handler); }
  void RemoveHandler(const EventHandler& handler) override { eventBus->RemoveHandler(handler); }

 protected:
  // Subscriptions made on the former bus stay there.
  void SetEventBus(MaybeOwned<IEventBus> bus);
  virtual void OnInitializing() {}
  virtual void OnInitializationFinished() {}

  ServiceCollection services;

 private:
  base::Routine InitializeServices();

  MaybeOwned<IEventBus> eventBus;
  ContextState state = ContextState::NotInitialized;
};

// The base of a composition root.
class GameContext : public Context {
 public:
  // Registers the service under Key and under its own class, and answers it.
  template <class Key, class Service>
    requires std::convertible_to<Service*, Key*>
  Service& RegisterService(std::shared_ptr<Service> service) {
    services.Register(service, typeid(Key));
    return *service;
  }
  // Gives a service that is registered already, or that outlives the context, a further key.
  template <class Key>
  Key& RegisterService(Key& service) {
    return RegisterService<Key>(MaybeOwned<Key>(service).Pointer());
  }
  void RegisterService(const std::shared_ptr<base::Object>& service, std::type_index type) {
    services.Register(service, type);
  }

  // Makes the service and registers it: Add<IShop, Shop>(inventory), or Add<Shop>(inventory).
  template <class Key, class Service = Key, class... Arguments>
  Service& Add(Arguments&&... arguments) {
    return RegisterService<Key>(std::make_shared<Service>(std::forward<Arguments>(arguments)...));
  }

 protected:
  GameContext();
  using Context::Context;
};

}  // namespace framework
