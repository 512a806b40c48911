#pragma once

#include <functional>

#include "framework/events/event_bus.h"

// The home screen is where the economy catches up with the server and shows what has come.
namespace economy {

bool IsAtHome();

base::Subscription OnArrivalAtHome(framework::IEventBus& bus, std::function<void()> action);
base::Subscription OnFocusAtHome(framework::IEventBus& bus, std::function<void()> action);
// A frame later, and only if the player is still there: focus often comes and goes at once.
base::Subscription OnLastingFocusAtHome(framework::IEventBus& bus, std::function<void()> action);

}  // namespace economy
