/*
 * Runs a popup's start in a fixed order and guards its calls to the server. OnStarted lets the
 * feature fill the popup before it is tracked as shown, so one that fails to open isn't tracked.
 * AskServer blocks input and shows the waiting node during the call, then turns a failure into a
 * message and the answer false, while a cancellation goes on to the caller.
 */
#include "kit/popup.h"

#include "engine/core/registry.h"
#include "engine/templates/template.h"
#include "engine_support/resources/required_resource.h"
#include "sdk/host/device_info_service.h"
#include "telemetry/gui_tracking.h"
#include "ui/controls/input_blocker.h"
#include "ui/localization/localization.h"
#include "ui/popups/generic_popups.h"

namespace kit {
namespace {

using telemetry::GuiPlace;
using ui::Localization;

base::Task<> ShowMessage(std::string_view titleKey, std::string_view descriptionKey) {
  const auto message = ui::ShowGenericInfoPopup(Localization::Get(titleKey), Localization::Get(descriptionKey),
                                                Localization::Get("General.Button.Ok"), false);
  return message->HideCompletion();
}

}  // namespace

DESCRIBE(Popup) {
  type.From<OstrelPopupController>().FIELD(place).FIELD(untrackedClose).FIELD(waiting);
}
COMPONENT(Popup);

void Popup::OnStarted() {
  // Closed in the very frame in which it opened: nobody would undo what it did now.
  if (HideInitiation().IsDone()) return;
  OstrelPopupController::OnStarted();
  // Some popups have no close button, and would stand half made for ever.
  base::Subscription giveUp([this] { Close(); });
  // If this throws, giveUp is destroyed while still attached and closes the popup. Detach calls
  // that off after a success.
  OnOpened();
  giveUp.Detach();

  if (place == GuiPlace::NoTracking) return;
  Own(Closing.Subscribe([this] { TrackClosing(); }));
  telemetry::TrackGuiShown(Services::Tracking(), place, TrackingDetails());
}

base::OptionalText Popup::TrackingDetails() const {
  return telemetry::GetSceneSpecificTrackingDetails();
}

void Popup::TrackPress(telemetry::GuiElement element) const {
  if (place != GuiPlace::NoTracking)
    telemetry::TrackGuiInteraction(Services::Tracking(), place, element, TrackingDetails());
}

void Popup::TrackClosing() const {
  if (IsCloseButtonClicked() && !untrackedClose) TrackPress(telemetry::GuiElement::CloseButton);
}

base::Task<bool> Popup::AskServer(base::Task<> call) {
  const engine::Ref<Popup> self = this;
  const base::CancelToken life = Life();
  // A failure that comes after the popup has gone is nobody's concern, and no error for the log.
  call.Then([call] { call.Error(); });
  try {
    // Blocker and spinner live only inside the try block, so both are gone before the failure
    // message appears and its button can be pressed.
    const ui::InputBlocker blocker;
    const base::Subscription spinner = ShowWaiting();
    co_await call.WithCancellation(life);
    co_return true;
  } catch (const base::CancelledError&) {
    // Must come before the general handler, which would log the cancellation and treat it as a
    // failure.
    throw;
  } catch (...) {
    framework::Log::Warning(Name() + " asked the server in vain: " + base::MessageOf(std::current_exception()));
  }
  // The message is awaited after the handler because C++ allows no co_await inside a catch block.
  // A popup that is already closing shows none.
  if (IsClosingInProgress()) co_return false;
  const FailureMessage message = MessageFor(call.Error());
  co_await ShowMessage(message.title, message.description).WithCancellation(life);
  co_return false;
}

base::Subscription Popup::ShowWaiting() {
  if (!waiting) waiting = engine_support::Resource<engine::Template>("kit/waiting")->Instantiate(&Owner());
  ++pendingCalls;
  waiting->SetActive(true);
  // With two calls pending, the first to end leaves the count at 1 and the node on, and the second
  // turns it off. The node is tested again because it may have gone by then.
  return base::Subscription([this] {
    if (--pendingCalls == 0 && waiting) waiting->SetActive(false);
  });
}

bool Popup::RequireInternet() {
  if (Services::DeviceInfoService().GetHasInternetAccess()) return true;
  // Not awaited: the caller gets false at once, while the message is still open.
  ShowMessage("General.NoInternet.Text", "General.NoInternet.Description");
  return false;
}

}  // namespace kit
