/*
 * Opens popups of rules that close on a touch of the background, and puts values into their
 * sentences. The button checks the name of its popup against the known assets and opens it on a
 * click.
 */
#include "kit/views/info_popup.h"

#include "engine/core/registry.h"
#include "engine/widgets/button.h"
#include "ui/localization/localized.h"

namespace kit {
namespace {

constexpr auto closesOnBackground = ui::PopupSettings::Default().WithAutoCloseOnBackground();

}  // namespace

DESCRIBE(InfoPopup) {
  type.From<Popup>().FIELD(doneButton).FIELD(steps);
}
COMPONENT(InfoPopup);

engine::Ref<InfoPopup> InfoPopup::Open(std::string_view templet) {
  return ui::PopupManager::Instance().Open<InfoPopup>(templet, closesOnBackground);
}

void InfoPopup::FillIn(const framework::TextParameters& values) {
  // Each step keeps its own key and only the values change, so this can be called again with other
  // numbers.
  for (const engine::Ref<ui::Localized>& step : steps) step->Localize(step->Key(), values);
}

void InfoPopup::OnOpened() {
  CloseOnClick(doneButton);
}

DESCRIBE(InfoButton) {
  type.FIELD(popup);
}
COMPONENT(InfoButton);

void InfoButton::OnCreated() {
  OnClick(Get<engine::Button>(), [this] { OpenRules(); });
}

void InfoButton::OnCheck(engine::Problems& problems) const {
  if (!popup.empty() && !engine::Assets::Knows<ui::OstrelPopupController>(popup)) {
    problems.push_back("There is no popup " + popup + ".");
  }
}

void InfoButton::OpenRules() {
  // A further click while `opened` is set does not put a second copy on top.
  if (popup.empty() || opened) return;
  opened = ui::PopupManager::Instance().Open<ui::OstrelPopupController>(popup, closesOnBackground);
}

}  // namespace kit
