#pragma once

#include <memory>
#include <optional>

#include "base/enum.h"
#include "ui/popups/ostrel_popup_controller.h"

namespace levels {
class StartingGameOptions;
}

namespace ui {

ENUM(ConfirmationStatus, Canceled = 0, Rejected = 1, Accepted = 2);

struct ConfirmationPopupModel : virtual base::Object {
  void Cancel() { Status = ConfirmationStatus::Canceled; }
  void Reject() { Status = ConfirmationStatus::Rejected; }
  void Accept() { Status = ConfirmationStatus::Accepted; }

  // Absent until the popup is decided.
  std::optional<ConfirmationStatus> Status;
};

// A popup that writes the player's answer into its model. A close button or the background cancels.
class ConfirmationPopup : public OstrelPopupController {
 public:
  virtual void Initialize(std::shared_ptr<ConfirmationPopupModel> given) { model = std::move(given); }
  const std::shared_ptr<ConfirmationPopupModel>& Model() const { return model; }

  virtual void Accept() {
    model->Accept();
    Close();
  }
  virtual void Reject() {
    model->Reject();
    Close();
  }

 protected:
  void OnClosing(bool isCloseButtonClicked) override {
    if (isCloseButtonClicked) model->Cancel();
  }

 private:
  std::shared_ptr<ConfirmationPopupModel> model = std::make_shared<ConfirmationPopupModel>();
};

// A popup that asks whether a level shall begin.
class IConfirmationPopup : public virtual base::Object {
 public:
  base::Signal<ConfirmationStatus, const levels::StartingGameOptions&> PopupClosed;

  // Absent until the popup is decided.
  virtual std::optional<ConfirmationStatus> Status() const = 0;
};

template <class Popup>
engine::Ref<Popup> WhenAccepted(engine::Ref<Popup> popup,
                                std::function<void(const levels::StartingGameOptions&)> callback) {
  popup->PopupClosed.AddListener([callback](ConfirmationStatus status, const levels::StartingGameOptions& options) {
    if (status == ConfirmationStatus::Accepted) callback(options);
  });
  return popup;
}

}  // namespace ui
