/*
 * Turns scene and focus events into calls of an action, for as long as the returned subscription
 * lives. Arrival goes by the scene in the event, while focus goes by the current scope, which is
 * "Meta" at home.
 */
#include "economy/home_events.h"

#include "contracts/scenes/application_events.h"
#include "contracts/scenes/ostrel_scene.h"
#include "contracts/services.h"
#include "engine/core/frames.h"
#include "engine/platform/app.h"
#include "framework/flows/game_scope_holder.h"

namespace economy {
namespace {

base::Task<> ActIfFocusLasts(std::function<void()> action, base::CancelToken token) {
  co_await engine::Frames::Next(token);
  // Both are asked again, since focus or scope may have changed during the frame.
  if (engine::App::HasFocus() && IsAtHome()) action();
}

}  // namespace

bool IsAtHome() {
  return Services::GetService<framework::IGameScopeHolder>().CurrScope == "Meta";
}

base::Subscription OnArrivalAtHome(framework::IEventBus& bus, std::function<void()> action) {
  return bus.Listen<scenes::SceneChangedEvent>([action](const scenes::SceneChangedEvent& event) {
    if (event.NewScene == scenes::OstrelScene::Meta) action();
  });
}

base::Subscription OnFocusAtHome(framework::IEventBus& bus, std::function<void()> action) {
  return bus.Listen<scenes::ApplicationFocusEvent>([action](const scenes::ApplicationFocusEvent& event) {
    if (event.Focus && IsAtHome()) action();
  });
}

base::Subscription OnLastingFocusAtHome(framework::IEventBus& bus, std::function<void()> action) {
  const base::CancelSource ending;
  const auto listening = std::make_shared<base::Subscription>(
      OnFocusAtHome(bus, [action, token = ending.Token()] { ActIfFocusLasts(action, token).Forget(); }));
  return base::Subscription([ending, listening] {
    // First no new wait can start, then the one under way is cancelled, so the action does not run
    // after disposal.
    listening->Dispose();
    ending.Cancel();
  });
}

}  // namespace economy
