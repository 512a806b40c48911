#include "session/level_dialogs.h"

#include "contracts/economy/inventory_service.h"
#include "levels/data/starting_game_options.h"

namespace session {

using framework::Async;
using framework::IAsync;

void OpenPlayPopupForRetry(PlayPopupAnswer onClosed) {
  onClosed(ui::ConfirmationStatus::Accepted,
           std::make_shared<levels::StartingGameOptions>(1, 0, levels::Admittance::NotRequired, true));
}

IAsync<> PrepareToSpend(rules::Currency cost, ui::TooltipOrigin origin) {
  return Services::Inventory().CanAfford(cost) ? Async<>::Finished() : Async<>::Failed();
}

bool IsTimeLimitedFreeEntryActive() {
  return false;
}

}  // namespace session
