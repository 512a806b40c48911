/*
 * Ties subscriptions to the life of a scene object. A component on the object holds a bus that
 * wraps the real one and keeps a subscription for each handler. When the component is destroyed,
 * they are all dropped.
 */
#include "engine_support/objects/safe_subscribe.h"

#include "base/errors.h"
#include "framework/events/bus_decorators.h"

namespace engine_support {
namespace {

// Unlike a plain tracking bus it silences its handlers at the end, because their owners are freed then.
class ObjectBus final : public framework::EventBusDecorator {
 public:
  explicit ObjectBus(framework::IEventBus& bus) : EventBusDecorator(bus), bus(bus) {}

  // Removes an equal handler first, so adding one twice leaves a single subscription.
  void AddHandler(const framework::EventHandler& handler) override {
    RemoveHandler(handler);
    subscriptions.emplace_back(handler, bus.Listen(handler));
  }
  // Erasing the entry destroys its subscription, which ends the listening. An unknown handler
  // changes nothing.
  void RemoveHandler(const framework::EventHandler& handler) override {
    std::erase_if(subscriptions, [&handler](const auto& entry) { return entry.first == handler; });
  }
  // The list is emptied before the subscriptions end, so a call that comes back here meanwhile
  // finds no half-cleared list.
  void UnregisterAll() { std::exchange(subscriptions, {}).clear(); }

 private:
  framework::IEventBus& bus;
  std::vector<std::pair<framework::EventHandler, base::Subscription>> subscriptions;
};

class AutoDisposeComponent final : public engine::Component {
 public:
  explicit AutoDisposeComponent(framework::IEventBus& wrapped) : bus(wrapped) {}

  ObjectBus bus;

 private:
  void OnDestroyed() override { bus.UnregisterAll(); }
};

}  // namespace

// The answer lives in the component, so it must not be kept beyond the object's life.
framework::IEventBus& GetTrackingBus(engine::SceneObject& object, framework::IEventBus& bus) {
  if (!object.Exists()) throw base::InvalidOperationError("Cannot subscribe to destroyed game object");
  const auto known = object.Get<AutoDisposeComponent>();
  return (known ? known : object.Add<AutoDisposeComponent>(bus))->bus;
}

}  // namespace engine_support
