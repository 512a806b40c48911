#pragma once
// Subscriptions that end with their scene object, even while an event is under way:
//
//   SafeSubscribe<&Counter::OnCoinsChanged>(this);
//   SafeSubscribe<LevelWon>(Owner(), [this] { Hide(); });

#include "contracts/services.h"
#include "engine/core/component.h"

namespace engine_support {

// The object's one bus, which goes on wrapping the bus of the first call. An error for a destroyed object.
framework::IEventBus& GetTrackingBus(engine::SceneObject& object, framework::IEventBus& bus = Services::EventBus());

template <auto Method, class Component>
framework::IEventBus& SafeSubscribe(Component* component, framework::IEventBus& bus = Services::EventBus()) {
  framework::IEventBus& tracking = GetTrackingBus(component->Owner(), bus);
  tracking.Subscribe<Method>(component);
  return tracking;
}

template <class Event, class Function>
framework::IEventBus& SafeSubscribe(engine::SceneObject& object, Function handler,
                                    framework::IEventBus& bus = Services::EventBus()) {
  framework::IEventBus& tracking = GetTrackingBus(object, bus);
  tracking.Subscribe<Event>(std::move(handler));
  return tracking;
}

}  // namespace engine_support
