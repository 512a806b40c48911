/*
 * Shows a badge for as long as a locking addon is active. Each change of the active state goes
 * through ShowIfDue, and the subclass adds only the burst on the carrying card.
 */
#include "engine/core/registry.h"
#include "special_cards/addons/card_addons.h"
#include "special_cards/common/card_effects.h"

namespace special_cards {

// A padlock on a card, which bursts open when the addon ends.
class LockingAddonController final : public BadgeAddonController {
 public:
  static void Describe(base::Describing<LockingAddonController>& type);

 private:
  void OnInit(const std::shared_ptr<rules::IAddon>& addon) override {
    // Stored before the base's OnInit runs, because that calls IsDue.
    lockingAddon = addon;
    Own(addon->OnActiveStateChanged.Subscribe([this](bool isActive) { OnActiveStateChanged(isActive); }));
    BadgeAddonController::OnInit(addon);
  }

  bool IsDue() const override { return lockingAddon->IsActive(); }

  void OnActiveStateChanged(bool isActive) {
    ShowIfDue();
    // Only the end of the lock bursts; if the addon becomes active again, the badge just returns.
    if (!isActive) ShowEffectOn(*CardController(), unlockParticleSystemTemplet);
  }

  std::string unlockParticleSystemTemplet;
  std::shared_ptr<rules::IAddon> lockingAddon;
};

DESCRIBE(LockingAddonController) {
  type.From<BadgeAddonController>().FIELD(unlockParticleSystemTemplet);
}
COMPONENT(LockingAddonController);

}  // namespace special_cards
