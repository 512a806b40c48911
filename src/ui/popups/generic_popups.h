/*
 * Offers popups for a message, a question, a picture with text and a wait, along with functions
 * that open and fill them in one call. Each function returns a reference to the open popup, which
 * is how the caller reaches it afterwards. The references to labels, buttons and images are listed
 * in Describe and assigned nowhere in the classes, so they must be set before any content is. The
 * input panel at the end follows another path, since its caller shows an existing one instead of
 * opening it.
 */
#pragma once
// Popups that features open instead of building their own. Their texts are handed over already localized.

#include <functional>
#include <string>
#include <string_view>

#include "ui/popups/ostrel_popup_controller.h"

namespace engine {
// Names are enough here because the classes only hold references. The source file includes the
// full types.
class Image;
class Label;
class Sprite;
class TextField;
}  // namespace engine

namespace ui {

// A message with one button, which doesn't close the popup by itself.
class GenericButtonPopup : public OstrelPopupController {
 public:
  static void Describe(base::Describing<GenericButtonPopup>& type);

  // The action may be empty. Called again with an empty one, this changes the texts but leaves an
  // earlier handler as it was.
  void SetData(std::string_view title, std::string_view message, std::string_view caption,
               std::function<void()> onActionButtonClicked, bool enableCloseButton);

 private:
  engine::Ref<engine::Label> titleText;
  engine::Ref<engine::Label> messageText;
  engine::Ref<engine::Label> buttonText;
  engine::Ref<engine::Button> actionButton;
};

// Either button closes it and then runs its action. Any other way out runs neither.
class GenericConfirmationPopup : public OstrelPopupController {
 public:
  static void Describe(base::Describing<GenericConfirmationPopup>& type);

  void Init(std::string_view title, std::string_view message, std::string_view confirmText, std::string_view cancelText,
            std::function<void()> onConfirm, std::function<void()> onCancel);
  // Closes first, then runs the action if there is one.
  void CloseAndAction(const std::function<void()>& action);

 private:
  engine::Ref<engine::Label> titleText;
  engine::Ref<engine::Label> messageText;
  engine::Ref<engine::Label> confirmButtonText;
  engine::Ref<engine::Label> cancelButtonText;
  engine::Ref<engine::Button> confirmButton;
  engine::Ref<engine::Button> cancelButton;
};

// A title, a subtitle and a message beside a picture. It brings no button, so how it can be closed
// depends on the base class and on the settings it is opened with.
class GenericTextPopup : public OstrelPopupController {
 public:
  static void Describe(base::Describing<GenericTextPopup>& type);

  void SetMessage(std::string_view title, std::string_view subtitle, std::string_view message,
                  engine::Ref<engine::Sprite> sprite);

 private:
  engine::Ref<engine::Label> titleText;
  engine::Ref<engine::Label> subtitleText;
  engine::Ref<engine::Label> messageText;
  engine::Ref<engine::Image> image;
};

class GenericLoadingPopup : public OstrelPopupController, public IFullScreenPopup {
 public:
  // With the close button switched off, the caller should keep the returned reference to close the
  // popup when the wait is over.
  static engine::Ref<GenericLoadingPopup> Open(bool enableCloseButton);
};

engine::Ref<GenericButtonPopup> ShowGenericButtonPopup(std::string_view title, std::string_view message,
                                                       std::string_view buttonText,
                                                       std::function<void()> onActionButtonClicked,
                                                       bool enableCloseButton);
// Its button closes it.
engine::Ref<GenericButtonPopup> ShowGenericInfoPopup(std::string_view title, std::string_view message,
                                                     std::string_view buttonText, bool enableCloseButton);
// Does the same as GenericLoadingPopup::Open and also writes a line to the log.
engine::Ref<GenericLoadingPopup> ShowGenericLoadingPopup(bool enableCloseButton);
// A tap on the background closes it too, without running either action, so code that waits for an
// answer must be ready to get none.
engine::Ref<GenericConfirmationPopup> ShowGenericConfirmationPopup(std::string_view title, std::string_view message,
                                                                   std::string_view confirmButtonText,
                                                                   std::string_view cancelButtonText,
                                                                   std::function<void()> onConfirm,
                                                                   std::function<void()> onCancel);
engine::Ref<GenericTextPopup> ShowGenericTextPopup(std::string_view title, std::string_view subtitle,
                                                   std::string_view message, engine::Ref<engine::Sprite> image);

// A panel that asks for one line of text. It lies in a screen and is only switched on and off.
class InputStringPopupController : public UiControl {
 public:
  static void Describe(base::Describing<InputStringPopupController>& type);

  // Replaces the callbacks of the last call. The text reaches onOk just as it was typed, even when
  // it is empty.
  void Show(std::function<void(const std::string&)> onOk, std::function<void()> onCancel);
  // Only hides the panel: called from outside, it runs no callback, and the stored ones stay until
  // the next Show.
  void Close() { Owner().SetActive(false); }

 protected:
  void OnCreated() override;

 private:
  void OnOk();
  void OnCancel();

  engine::Ref<engine::TextField> input;
  engine::Ref<engine::Button> okButton;
  engine::Ref<engine::Button> cancelButton;
  // Set by Show and kept after a click. Either may be empty.
  std::function<void(const std::string&)> onOkButtonClicked;
  std::function<void()> onCancelButtonClicked;
};

}  // namespace ui
