/*
 * Writes the turns a bomb addon has left on the badge of its card. The label follows the addon's
 * TicksChanged, and the base class asks IsDue when it decides whether the badge is seen.
 */
#include "engine/core/registry.h"
#include "engine/widgets/label.h"
#include "rules/addons/bomb_addon.h"
#include "special_cards/addons/card_addons.h"

namespace special_cards {

using namespace engine;

// Counts the turns that its card has left.
class BombAddonController final : public BadgeAddonController {
 public:
  static void Describe(base::Describing<BombAddonController>& type);

 private:
  void OnInit(const std::shared_ptr<rules::IAddon>& addon) override {
    bombAddon = std::dynamic_pointer_cast<rules::BombAddon>(addon);
    // The cast fails when a template with this controller is used for another type of addon.
    if (!bombAddon)
      throw base::InvalidCastError("The wrong template shows an addon of " + rules::TextOf(addon->Owner()));
    Own(bombAddon->TicksChanged.Subscribe([this] { UpdateTickCount(); }));
    UpdateTickCount();
    // The base asks IsDue, which reads bombAddon, so the field must be set by now.
    BadgeAddonController::OnInit(addon);
  }

  bool IsDue() const override { return bombAddon->Owner()->IsFacingUp(); }
  void UpdateTickCount() { remainingTickCount->SetText(std::to_string(bombAddon->CurrentTurnsToExplode())); }

  Ref<Label> remainingTickCount;
  std::shared_ptr<rules::BombAddon> bombAddon;
};

DESCRIBE(BombAddonController) {
  type.From<BadgeAddonController>().FIELD(remainingTickCount);
}
COMPONENT(BombAddonController);

}  // namespace special_cards
