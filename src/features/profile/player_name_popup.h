#pragma once

#include <functional>

#include "contracts/hud/destinations.h"
#include "kit/popup.h"

namespace engine {
class TextField;
}

namespace profile {

// The service of this name hears of the popups that were given none.
class IPlayerNameTracking : public virtual base::Object {
 public:
  virtual void PlayerNamePopupShown() = 0;
  virtual void PlayerNamePopupConfirmButtonPressed() = 0;
  virtual void PlayerNamePopupCloseButtonPressed() = 0;
};

// Asks for a name until the server accepts one. It doesn't close then: that is for `OnNameSet` to decide.
class PlayerNamePopup final : public kit::Popup {
 public:
  // In 16-bit units.
  static constexpr int MaxNameLength = 20;

  static void Describe(base::Describing<PlayerNamePopup>& type);
  // A feature with other words or pictures names its variant of the template.
  static engine::Ref<PlayerNamePopup> Open(IPlayerNameTracking* tracking = nullptr,
                                           std::string_view templet = "profile/player_name_popup");

  std::function<void()> OnNameSet;

 private:
  void OnOpened() override;
  void OnClosing(bool isCloseButtonClicked) override;
  FailureMessage MessageFor(const std::exception_ptr& error) const override;
  base::Task<> SetPlayerName();

  engine::Ref<engine::TextField> inputText;
  engine::Ref<engine::Button> confirmButton;
  IPlayerNameTracking* tracking = nullptr;
};

// For the settings.
class PlayerNameEditor final : public hud::IPlayerNameEditor {
 public:
  std::string GetPlayerName() const override;
  void EditPlayerName(std::function<void()> onNameSet) override;
};

}  // namespace profile
