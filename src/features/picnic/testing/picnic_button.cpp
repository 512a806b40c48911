/*
 * Puts the picnic's button on the home screen and derives its look from the service. Pressing it
 * opens the picnic's popup.
 */
#include "engine/core/registry.h"
#include "features/picnic/testing/picnic_popups.h"
#include "features/picnic/testing/picnic_service.h"
#include "kit/home/home_widget.h"
#include "kit/home_button.h"

namespace picnic {
namespace {

const kit::HomeWidget widget(kit::HomePlace::OtherRight, "picnic/picnic_button");

}  // namespace

class PicnicButton final : public kit::HomeButton {
 private:
  std::optional<Look> CurrentLook() const override {
    const PicnicService& picnic = Services::Picnic();
    // No look means no button, which is how it goes away at the end of a picnic and comes back
    // with the next.
    if (!picnic.IsRunning()) return {};
    return Look{.timeLeft = picnic.TimeLeft(),
                .count = std::ssize(picnic.ClaimableMilestones()),
                .hasNews = !picnic.HasOpenedPopup()};
  }

  void OnPressed() override { ui::PopupManager::Instance().Open<PicnicPopup>(); }
};
COMPONENT(PicnicButton);

}  // namespace picnic
