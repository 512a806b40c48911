/*
 * Tracks a screen's request to the server and shows the nodes that belong to its current state.
 * The setters all go through SetState, which swaps the nodes, blocks or frees input and then tells
 * the owner by callback. A failure differs: its callback waits until the player has closed the
 * message. The popup class at the end forwards these callbacks to virtual hooks, and connection
 * events reach the owner separately without changing the state.
 */
#include "ui/popups/internet_dependent.h"

#include "engine/core/registry.h"
#include "sdk/host/device_info_service.h"
#include "ui/localization/localization.h"
#include "ui/popups/generic_popups.h"

namespace ui {
namespace {

// Popup and callback are taken by value, since the routine outlives the call that started it. The
// wait ends when the popup's object is gone, which is later than the start of its closing.
base::Routine CallWhenClosed(engine::Ref<OstrelPopupController> popup, std::function<void()> onClosed) {
  co_yield WaitToBeClosed(popup);
  if (onClosed) onClosed();
}

}  // namespace

DESCRIBE(InternetDependentController) {
  type.FIELD(stateObjects);
}
COMPONENT(InternetDependentController);

void InternetDependentController::Init(framework::IEventBus& eventBus, sdk::IDeviceInfoService& deviceInfo) {
  deviceInfoService = &deviceInfo;
  SetState(State::Idle, OnInternetDependentControllerIdle);
  connectionWatch = eventBus.Listen<sdk::InternetAccessChanged>([this](const auto&) { CheckInternetConnection(); });
  // The event only tells of changes, so being offline from the start has to be checked for here.
  CheckInternetConnection();
}

void InternetDependentController::CheckInternetConnection() {
  // Runs a copy, so the callback may replace the member while it is running.
  const auto report = OnInternetDependentControllerNoInternetConnection;
  if (!deviceInfoService->GetHasInternetAccess() && report) report();
}

void InternetDependentController::Disable() {
  UnblockInput();
  connectionWatch.Dispose();
}

void InternetDependentController::BlockInput() {
  // The old blocker goes first; otherwise the new one would be built while the old still existed.
  // A destroyed controller gets none, as its OnDestroyed has already had its turn to release it.
  UnblockInput();
  if (Exists()) inputBlocker = std::make_unique<InputBlocker>();
}

void InternetDependentController::SetState(State next, std::function<void()> callback) {
  // The server may answer a screen that has gone.
  if (!Exists()) return;
  // Set before the callback runs, so CurrentState() already gives the new state there.
  state = next;
  // Everything is hidden before anything is shown, so a node listed under both waiting states
  // stays visible in either. Hiding afterwards would switch off such shared nodes.
  for (const auto& [shownIn, objects] : stateObjects) {
    for (const engine::Ref<engine::SceneObject>& object : objects) object->SetActive(false);
  }
  // A state without an entry gets an empty list from the map and simply shows nothing.
  for (const engine::Ref<engine::SceneObject>& object : stateObjects[next]) object->SetActive(true);
  if (next == State::AwaitingServerResponse || next == State::AwaitingServerResponse2) {
    BlockInput();
  } else {
    UnblockInput();
  }
  // Comes last, so a callback may itself move on to another state without the rest of this call
  // undoing it.
  if (callback) callback();
}

void InternetDependentController::SetStateIdle() {
  SetState(State::Idle, OnInternetDependentControllerIdle);
}

void InternetDependentController::SetStateAwaitingServerResponse() {
  SetState(State::AwaitingServerResponse, OnInternetDependentControllerAwaitingServerResponse);
}

void InternetDependentController::SetStateAwaitingServerResponse2() {
  SetState(State::AwaitingServerResponse2, OnInternetDependentControllerAwaitingServerResponse2);
}

void InternetDependentController::SetStateServerResponseSuccess() {
  SetState(State::ServerResponseSuccess, OnInternetDependentControllerServerResponseSuccess);
}

void InternetDependentController::SetStateServerResponseFail(std::string_view errorTitleKey,
                                                             std::string_view errorDescriptionKey) {
  // The empty callback keeps the owner from hearing of the failure before the message is closed.
  SetState(State::ServerResponseFail, {});
  ShowMessage(errorTitleKey, errorDescriptionKey, OnInternetDependentControllerServerResponseFail);
}

void InternetDependentController::ShowNoInternetMessage(std::function<void()> onMessageClosed) {
  ShowMessage("General.NoInternet.Text", "General.NoInternet.Description", std::move(onMessageClosed));
}

void InternetDependentController::PerformActionIfConnected(const std::function<void()>& action) {
  // The service is null until Init has run, and that is reported as an error rather than treated
  // as offline.
  if (!deviceInfoService) throw base::InvalidOperationError(Name() + " has not been initialized.");
  if (!deviceInfoService->GetHasInternetAccess()) return ShowNoInternetMessage({});
  if (action) action();
}

void InternetDependentController::ShowMessage(std::string_view titleKey, std::string_view descriptionKey,
                                              std::function<void()> onClosed) {
  // On an inactive node no message opens, and onClosed isn't run either.
  if (!Owner().IsActiveInTree()) return;
  const auto popup = ShowGenericInfoPopup(Localization::Get(titleKey), Localization::Get(descriptionKey),
                                          Localization::Get("Meta.ClaimPopup.Button"), false);
  Start(CallWhenClosed(popup, std::move(onClosed)));
}

DESCRIBE(PellarDuvedodozInternetDependentPopupController) {
  type.From<OstrelPopupController>().FIELD(internet);
}
COMPONENT(PellarDuvedodozInternetDependentPopupController);

void InternetDependentPopup::Init(framework::IEventBus& eventBus, sdk::IDeviceInfoService& deviceInfo) {
  // This comes before the hooks are assigned, so the first idle state and the first connection
  // check find empty callbacks.
  internet->Init(eventBus, deviceInfo);
  internet->OnInternetDependentControllerIdle = [this] { OnPopupControllerIdle(); };
  internet->OnInternetDependentControllerAwaitingServerResponse = [this] { OnPopupControllerAwaitingServerResponse(); };
  internet->OnInternetDependentControllerAwaitingServerResponse2 = [this] {
    OnPopupControllerAwaitingServerResponse2();
  };
  internet->OnInternetDependentControllerServerResponseSuccess = [this] { OnPopupControllerServerResponseSuccess(); };
  internet->OnInternetDependentControllerServerResponseFail = [this] { OnPopupControllerServerResponseFail(); };
  internet->OnInternetDependentControllerNoInternetConnection = [this] { OnPopupControllerNoInternetConnection(); };
}

}  // namespace ui
