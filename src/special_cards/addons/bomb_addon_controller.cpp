#include "engine/animation/clip_player.h"
#include "engine/core/registry.h"
#include "engine/widgets/label.h"
#include "rules/addons/bomb_addon.h"
#include "rules/simulator/duvedodoz_simulator.h"
#include "special_cards/addons/card_addons.h"

namespace special_cards {

using namespace engine;
using board::CardAnimationId;

// Counts the turns that its card has left, and comes and goes with the card's face.
class BombAddonController final : public AddonBaseController {
 public:
  static void Describe(base::Describing<BombAddonController>& type);

 private:
  void OnInit(const std::shared_ptr<rules::IAddon>& addon) override {
    bombAddon = std::dynamic_pointer_cast<rules::BombAddon>(addon);
    auto* owner = rules::As<rules::IFlippableCard>(addon->Owner());
    if (!bombAddon || !owner) throw base::InvalidCastError("A bomb addon needs a card that can be flipped.");
    Own(bombAddon->TicksChanged.Subscribe([this] { UpdateTickCount(); }));
    Own(owner->CardFlipped.Subscribe([this] { OnCardFlipped(); }));
    UpdateTickCount();
    // A card that an undo brings back may have no intro to wait for.
    container->SetActive(CardController()->Simulator().HasStarted() && owner->IsFacingUp());
  }

  void OnCardAnimationStarted(CardAnimationId id, bool /*playBackwards*/) override {
    if (id == CardAnimationId::CantMove) animationPlayer->Play("Jump");
  }

  void OnCardAnimationFinished(CardAnimationId id, bool /*playBackwards*/) override {
    if (id == CardAnimationId::CardIntro && IsFacingUp()) Appear();
  }

  void OnCardFlipped() {
    if (IsFacingUp()) return Appear();
    animationPlayer->Play("Disappear");
  }

  void Appear() {
    container->SetActive(true);
    animationPlayer->Play("Appear");
  }

  bool IsFacingUp() const { return bombAddon->Owner()->IsFacingUp(); }
  void UpdateTickCount() { remainingTickCount->SetText(std::to_string(bombAddon->CurrentTurnsToExplode())); }

  Ref<Label> remainingTickCount;
  Ref<ClipPlayer> animationPlayer;
  Ref<SceneObject> container;
  std::shared_ptr<rules::BombAddon> bombAddon;
};

DESCRIBE(BombAddonController) {
  type.FIELD(remainingTickCount).FIELD(animationPlayer).FIELD(container);
}
COMPONENT(BombAddonController);

}  // namespace special_cards
