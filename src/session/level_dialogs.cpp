#include "session/level_dialogs.h"

#include "contracts/economy/inventory_service.h"
#include "levels/data/starting_game_options.h"

namespace session {

using framework::Async;
using framework::IAsync;

WinDialog::WinDialog(std::shared_ptr<EndGameData> data) : data(std::move(data)) {}

void WinDialog::PlayAnimationPart1(int32_t stockCoins, engine::Vec3 stockCenter) const {}

void WinDialog::TriggerPopupShownOrHiddenAudioEvent(bool isShown) const {}

IAsync<> WinDialog::ShowCompletedInfo() const {
  return Async<>::Finished();
}

IAsync<> WinDialog::Collect() const {
  return Async<>::Finished();
}

int64_t GameRoundIdOfOpenWinPopup() {
  return 0;
}

void ShowLosePopup(std::shared_ptr<EndGameData> data, std::function<void()> continueAction) {
  continueAction();
}

void ClearLosePopupContinueAction() {}

void CloseLosePopup() {}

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
