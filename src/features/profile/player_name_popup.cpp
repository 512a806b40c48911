/*
 * Asks for a name, sends it and explains a failure. The confirm button and a submit from the text
 * field both lead to `SetPlayerName`, which awaits the server through `AskServer`; `MessageFor`
 * picks the words for an error. `OnNameSet` runs only after a success, and the editor for the
 * settings uses it to close the popup.
 */
#include "features/profile/player_name_popup.h"

#include "engine/core/registry.h"
#include "engine/widgets/button.h"
#include "engine/widgets/text_field.h"
#include "features/profile/player_name_service.h"

namespace profile {

DESCRIBE(PlayerNamePopup) {
  type.From<Popup>().FIELD(inputText).FIELD(confirmButton);
}
COMPONENT(PlayerNamePopup);

engine::Ref<PlayerNamePopup> PlayerNamePopup::Open(IPlayerNameTracking* tracking, std::string_view templet) {
  const auto settings = ui::PopupSettings::Default().WithAutoCloseOnBackground();
  const auto popup = ui::PopupManager::Instance().Open<PlayerNamePopup>(templet, settings);
  // May still be null when no such service exists, hence the checks before each use.
  popup->tracking = tracking ? tracking : Services::TryGetService<IPlayerNameTracking>();
  return popup;
}

void PlayerNamePopup::OnOpened() {
  inputText->SetLimit(MaxNameLength);
  // Changed speaks up only after an edit, so the empty field at the start needs this.
  confirmButton->SetInteractable(false);
  Own(inputText->Changed.Subscribe([this](const std::string& name) { confirmButton->SetInteractable(!name.empty()); }));
  Own(inputText->Submitted.Subscribe([this](const std::string&) { confirmButton->Click(); }));
  OnClick(confirmButton, [this] { SetPlayerName().Forget(); });
  inputText->Focus();
  if (tracking) tracking->PlayerNamePopupShown();
}

void PlayerNamePopup::OnClosing(bool isCloseButtonClicked) {
  if (tracking && isCloseButtonClicked) tracking->PlayerNamePopupCloseButtonPressed();
}

base::Task<> PlayerNamePopup::SetPlayerName() {
  if (!RequireInternet()) co_return;
  if (tracking) tracking->PlayerNamePopupConfirmButtonPressed();
  inputText->Unfocus();
  const bool isSet = co_await AskServer(Services::PlayerName().SetPlayerName(inputText->Text()));
  if (isSet && OnNameSet) OnNameSet();
}

kit::Popup::FailureMessage PlayerNamePopup::MessageFor(const std::exception_ptr& error) const {
  try {
    // Throwing it again is how its type is found out. The pointer must not be null, and the
    // refusal has to be caught before the catch-all.
    std::rethrow_exception(error);
  } catch (const NameRefusedError&) {
    return {"Meta.Teams.Profanity.Title", "Meta.Teams.Profanity.Description"};
  } catch (...) {
    return {"Meta.Teams.Error.Header", "Meta.Teams.Error.Description"};
  }
}

std::string PlayerNameEditor::GetPlayerName() const {
  return Services::PlayerName().HasPlayerName() ? Services::PlayerName().PlayerName() : "";
}

void PlayerNameEditor::EditPlayerName(std::function<void()> onNameSet) {
  PlayerNamePopup& popup = *PlayerNamePopup::Open();
  // The popup holds this function itself, so the reference is good for as long as the function is
  // stored. onNameSet is called without a check and must not be empty.
  popup.OnNameSet = [&popup, onNameSet = std::move(onNameSet)] {
    onNameSet();
    popup.Close();
  };
}

}  // namespace profile
