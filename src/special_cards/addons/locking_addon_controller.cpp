#include "engine/animation/clip_player.h"
#include "engine/core/registry.h"
#include "rules/simulator/duvedodoz_simulator.h"
#include "special_cards/addons/card_addons.h"
#include "special_cards/common/card_effects.h"

namespace special_cards {

using namespace engine;
using board::CardAnimationId;

// A padlock on a card, which bursts open when the addon ends.
class LockingAddonController final : public AddonBaseController {
 public:
  static void Describe(base::Describing<LockingAddonController>& type);

 private:
  void OnInit(const std::shared_ptr<rules::IAddon>& addon) override {
    lockingAddon = addon;
    Own(addon->OnActiveStateChanged.Subscribe([this](bool isActive) { OnActiveStateChanged(isActive); }));
    if (auto* owner = rules::As<rules::IFlippableCard>(addon->Owner())) {
      Own(owner->CardFlipped.Subscribe([this] { OnCardFlipped(); }));
    }
    // A card that an undo brings back may have no intro to wait for.
    container->SetActive(CardController()->Simulator().HasStarted() && addon->IsActive());
  }

  void OnCardAnimationStarted(CardAnimationId id, bool /*playBackwards*/) override {
    if (id == CardAnimationId::CantMove) animationPlayer->Play("Jump");
  }

  void OnCardAnimationFinished(CardAnimationId id, bool /*playBackwards*/) override {
    if (id == CardAnimationId::CardIntro) Appear();
  }

  void OnCardFlipped() {
    if (lockingAddon->Owner()->IsFacingUp()) return Appear();
    animationPlayer->Play("Disappear");
  }

  void OnActiveStateChanged(bool isActive) {
    container->SetActive(isActive);
    if (!isActive) ShowEffectOn(*CardController(), unlockParticleSystemTemplet);
  }

  void Appear() {
    container->SetActive(lockingAddon->IsActive());
    animationPlayer->Play("Appear");
  }

  Ref<ClipPlayer> animationPlayer;
  Ref<SceneObject> container;
  std::string unlockParticleSystemTemplet;
  std::shared_ptr<rules::IAddon> lockingAddon;
};

DESCRIBE(LockingAddonController) {
  type.FIELD(animationPlayer).FIELD(container).FIELD(unlockParticleSystemTemplet);
}
COMPONENT(LockingAddonController);

}  // namespace special_cards
