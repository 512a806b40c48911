/*
 * Shows a popup about the restart and publishes the restart request when its button is pressed.
 */
#include "content/restart_flow.h"

#include "contracts/scenes/application_events.h"
#include "contracts/services.h"
#include "ui/localization/localization.h"
#include "ui/popups/generic_popups.h"
#include "ui/popups/popup_manager.h"
#include "ui/popups/unasked.h"

namespace content {
namespace {

void CloseAndRestart() {
  // The popup is looked up anew and may be gone by now; the restart is requested either way.
  if (const auto popup = ui::PopupManager::Instance().Find<ui::GenericButtonPopup>()) popup->Close();
  Services::EventBus().Publish(scenes::RestartRequestedEvent{});
}

}  // namespace

base::Task<> OstrelAddressableRestartFlow::Execute(base::CancelToken token) {
  const auto popup = ui::ShowGenericButtonPopup(
      ui::Localization::Get("General.RestartPopup.Title"), ui::Localization::Get("General.RestartPopup.Description"),
      ui::Localization::Get("General.RestartPopup.Button"), &CloseAndRestart, false);
  ui::MarkAsUnasked(popup->Owner());
  // Hands on the popup's own completion, so the flow lasts until the popup is hidden or the token
  // is cancelled.
  return popup->HideCompletion().WithCancellation(token);
}

}  // namespace content
