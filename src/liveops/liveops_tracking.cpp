/*
 * Builds and sends the rows of telemetry: BeginEvent fills positions 1 to 5, callers can add their
 * own, and SendEvent reads level and coins at the moment of sending.
 */
#include "liveops/liveops_tracking.h"

#include <fmt/core.h>

#include "contracts/economy/inventory_service.h"
#include "economy/player_level.h"

namespace liveops {

telemetry::Generic BeginEvent(std::string_view trigger, const ILiveopsModel& model, std::string_view names) {
  // Doubled braces come out as single ones.
  const std::string allNames = fmt::format(
      "{{2:'liveops_id', 3:'liveops_type', 4:'status', 5:'time_left', {}, 14:'level_ordinal', 15:'coin_balance'}}",
      names);
  telemetry::Generic event("LiveopsEvent", trigger);
  event.With({allNames, model.ID(), model.Type(), model.Status(), model.Countdown()});
  return event;
}

void SendEvent(telemetry::Generic& event) {
  event.At(14, economy::CurrentLevelOrdinal()).At(15, Services::Inventory().GetCoinsRealBalance());
  event.Track(Services::Tracking());
}

}  // namespace liveops
