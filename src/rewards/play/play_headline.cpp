#include <algorithm>

#include "engine/core/registry.h"
#include "rewards/boosters/booster_service.h"
#include "rewards/play/play_popup_controller.h"
#include "ui/localization/localized.h"

namespace rewards {
namespace {

constexpr char usualKey[] = "General.PrelevelPopup.Choose";

// Goes beside the words above the boosters, and says if there are none to take along yet, or none in this level.
class PlayHeadline final : public engine::Component {
 public:
  static void Describe(base::Describing<PlayHeadline>&) {}

 private:
  void OnEnabled() override {
    const auto words = Get<ui::Localized>();
    // A special level has words of its own.
    if (words->Key() != usualKey) return;
    const BoosterService& boosters = Services::BoosterService();
    const auto any = [&boosters](bool (BoosterService::*holds)(rules::ItemType) const) {
      return std::ranges::any_of(PlayPopupController::Boosters,
                                 [&](rules::ItemType booster) { return (boosters.*holds)(booster); });
    };
    if (!any(&BoosterService::IsUnlocked)) {
      words->SetKey("General.PrelevelPopup.ChooseLater");
    } else if (!any(&BoosterService::IsAllowed)) {
      words->SetKey("General.PrelevelPopup.BoostersDisabled");
    }
  }
};
COMPONENT(PlayHeadline);

}  // namespace
}  // namespace rewards
