#pragma once

#include <string>
#include <vector>

#include "framework/localized_string.h"
#include "kit/popup.h"

namespace ui {
class Localized;
}

namespace kit {

// The rules of a feature in three steps. A variant of kit/info_popup needs no code of its own.
class InfoPopup : public Popup {
 public:
  static void Describe(base::Describing<InfoPopup>& type);
  static engine::Ref<InfoPopup> Open(std::string_view templet);

  // For sentences that name numbers: FillIn({{"wins", 5}}).
  void FillIn(const framework::TextParameters& values);

 protected:
  void OnOpened() override;

 private:
  engine::Ref<engine::Button> doneButton;
  std::vector<engine::Ref<ui::Localized>> steps;
};

// The information sign, which opens the popup that it names. If it names none, its button is its owner's to listen to.
// Template: kit/info_button.
class InfoButton : public ui::UiControl {
 public:
  static void Describe(base::Describing<InfoButton>& type);

 private:
  void OnCreated() override;
  void OnCheck(engine::Problems& problems) const override;
  void OpenRules();

  std::string popup;
  engine::Ref<ui::OstrelPopupController> opened;
};

}  // namespace kit
