/*
 * Fills ready-made popups with the texts and actions of the caller. The free functions open a
 * popup through the PopupManager, set its content right away and return the reference, so that the
 * caller can change or close it later. The input panel works differently: it is switched on and
 * off through its owner and keeps its callbacks from one Show to the next.
 */
#include "ui/popups/generic_popups.h"

#include "engine/core/registry.h"
#include "engine/drawing/sprite.h"
#include "engine/widgets/button.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "engine/widgets/text_field.h"

namespace ui {

using engine::Ref;

DESCRIBE(GenericButtonPopup) {
  type.From<OstrelPopupController>().FIELD(titleText).FIELD(messageText).FIELD(buttonText).FIELD(actionButton);
}
COMPONENT(GenericButtonPopup);

void GenericButtonPopup::SetData(std::string_view title, std::string_view message, std::string_view caption,
                                 std::function<void()> onActionButtonClicked, bool enableCloseButton) {
  titleText->SetText(title);
  messageText->SetText(message);
  buttonText->SetText(caption);
  // With an empty function no handler is added, and the button does nothing on account of this
  // call.
  if (onActionButtonClicked) OnClick(actionButton, std::move(onActionButtonClicked));
  ShowCloseButton(enableCloseButton);
}

DESCRIBE(GenericConfirmationPopup) {
  type.From<OstrelPopupController>().FIELD(titleText).FIELD(messageText);
  type.FIELD(confirmButtonText).FIELD(cancelButtonText).FIELD(confirmButton).FIELD(cancelButton);
}
COMPONENT(GenericConfirmationPopup);

void GenericConfirmationPopup::Init(std::string_view title, std::string_view message, std::string_view confirmText,
                                    std::string_view cancelText, std::function<void()> onConfirm,
                                    std::function<void()> onCancel) {
  titleText->SetText(title);
  messageText->SetText(message);
  confirmButtonText->SetText(confirmText);
  cancelButtonText->SetText(cancelText);
  // Closing is wired together with the action, so the functions of the caller needn't close the
  // popup themselves.
  CloseOnClick(confirmButton, std::move(onConfirm));
  CloseOnClick(cancelButton, std::move(onCancel));
}

void GenericConfirmationPopup::CloseAndAction(const std::function<void()>& action) {
  // Closing comes first, so the action may open another popup after this one was told to close. An
  // empty action just closes.
  Close();
  if (action) action();
}

DESCRIBE(GenericTextPopup) {
  type.From<OstrelPopupController>().FIELD(titleText).FIELD(subtitleText).FIELD(messageText).FIELD(image);
}
COMPONENT(GenericTextPopup);

void GenericTextPopup::SetMessage(std::string_view title, std::string_view subtitle, std::string_view message,
                                  Ref<engine::Sprite> sprite) {
  // Every part is overwritten, so nothing of an earlier message stays behind.
  titleText->SetText(title);
  subtitleText->SetText(subtitle);
  messageText->SetText(message);
  image->SetSprite(std::move(sprite));
}

// It has no fields of its own, hence no DESCRIBE block like its neighbours.
COMPONENT(GenericLoadingPopup);

Ref<GenericLoadingPopup> GenericLoadingPopup::Open(bool enableCloseButton) {
  const auto popup = PopupManager::Instance().Open<GenericLoadingPopup>();
  popup->ShowCloseButton(enableCloseButton);
  return popup;
}

Ref<GenericButtonPopup> ShowGenericButtonPopup(std::string_view title, std::string_view message,
                                               std::string_view buttonText, std::function<void()> onActionButtonClicked,
                                               bool enableCloseButton) {
  const auto popup = PopupManager::Instance().Open<GenericButtonPopup>();
  popup->SetData(title, message, buttonText, std::move(onActionButtonClicked), enableCloseButton);
  return popup;
}

Ref<GenericButtonPopup> ShowGenericInfoPopup(std::string_view title, std::string_view message,
                                             std::string_view buttonText, bool enableCloseButton) {
  const auto popup = PopupManager::Instance().Open<GenericButtonPopup>();
  // SetData doesn't make the button close anything, so closing is handed over as the action. The
  // lambda keeps its own copy of the reference because the local one is gone by the time of the
  // click.
  popup->SetData(title, message, buttonText, [popup] { popup->Close(); }, enableCloseButton);
  return popup;
}

Ref<GenericLoadingPopup> ShowGenericLoadingPopup(bool enableCloseButton) {
  framework::Log::Info("GenericButtonPopupExtensions: ShowGenericLoadingPopup");
  return GenericLoadingPopup::Open(enableCloseButton);
}

Ref<GenericConfirmationPopup> ShowGenericConfirmationPopup(std::string_view title, std::string_view message,
                                                           std::string_view confirmButtonText,
                                                           std::string_view cancelButtonText,
                                                           std::function<void()> onConfirm,
                                                           std::function<void()> onCancel) {
  // The background is a third way out beside the two buttons, and it runs neither action.
  const auto popup =
      PopupManager::Instance().Open<GenericConfirmationPopup>(PopupSettings().WithAutoCloseOnBackground());
  popup->Init(title, message, confirmButtonText, cancelButtonText, std::move(onConfirm), std::move(onCancel));
  return popup;
}

Ref<GenericTextPopup> ShowGenericTextPopup(std::string_view title, std::string_view subtitle, std::string_view message,
                                           Ref<engine::Sprite> image) {
  // This popup has no button of its own, so a tap on the background is made to close it.
  const auto popup = PopupManager::Instance().Open<GenericTextPopup>(PopupSettings().WithAutoCloseOnBackground());
  popup->SetMessage(title, subtitle, message, std::move(image));
  return popup;
}

DESCRIBE(InputStringPopupController) {
  type.FIELD(input).FIELD(okButton).FIELD(cancelButton);
}
COMPONENT(InputStringPopupController);

// The handlers are wired once and look up the stored callbacks only at the click. Show can
// therefore be called any number of times without piling up handlers.
void InputStringPopupController::OnCreated() {
  OnClick(okButton, base::Bind<&InputStringPopupController::OnOk>(this));
  OnClick(cancelButton, base::Bind<&InputStringPopupController::OnCancel>(this));
}

void InputStringPopupController::Show(std::function<void(const std::string&)> onOk, std::function<void()> onCancel) {
  // Both callbacks are replaced before the panel appears, so a click can't reach those of an
  // earlier Show. The text in the input field is left alone.
  onOkButtonClicked = std::move(onOk);
  onCancelButtonClicked = std::move(onCancel);
  Owner().SetActive(true);
}

// The callbacks are copied because they may call `Show` again.
void InputStringPopupController::OnOk() {
  // Closing must come before the callback. If the callback calls Show, closing afterwards would
  // hide the panel that was just opened again.
  Close();
  // Calling the member itself would be wrong here: Show assigns to it, which would destroy the
  // function while it is still running.
  if (const auto callback = onOkButtonClicked) callback(input->Text());
}

void InputStringPopupController::OnCancel() {
  Close();
  // An empty callback is allowed, and the click then only closes the panel.
  if (const auto callback = onCancelButtonClicked) callback();
}

}  // namespace ui
