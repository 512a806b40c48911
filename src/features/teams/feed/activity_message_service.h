#pragma once

#include <optional>

#include "features/teams/team_calls.h"
#include "framework/context/starting_service.h"
#include "framework/disposables.h"
#include "framework/events/event_bus.h"

namespace sdk {
class IYstraService;
}

namespace teams {

// Tells the team's feed what the player has achieved. It doesn't ask whether they have a team, and a post that fails is
// simply missing.
class ActivityMessageService final : public framework::StartingService, public virtual base::IDisposable {
 public:
  ActivityMessageService(sdk::IYstraService& ystra, framework::IEventBus& bus) : ystra(ystra), bus(bus) {}

  void Dispose() override { subscriptions.Dispose(); }

 private:
  base::Routine Start() override;
  void ListenToTheRoad();
  void ListenToTheEvents();
  template <class Event, class Handler>
  void On(Handler handler);

  sdk::IYstraService& ystra;
  framework::IEventBus& bus;
  std::optional<OstrelExtendedTeamsApi> api;
  framework::CompositeDisposable subscriptions;
};

}  // namespace teams
