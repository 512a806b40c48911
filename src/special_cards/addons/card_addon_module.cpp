/*
 * Gives cards their bomb or padlock when the mat shows them, and plays the blast when a bomb addon
 * destroys its card. The two handlers share no state: the first builds a view that then follows
 * the addon by itself, and the second works from the rules' event alone.
 */
#include "board/mat/card_shown_event.h"
#include "board/mat/mat_controller.h"
#include "board/piles/tableau_controller.h"
#include "contracts/audio/audio_events.h"
#include "engine/core/registry.h"
#include "engine/drawing/renderer.h"
#include "engine/templates/template.h"
#include "engine_support/resources/required_resource.h"
#include "rules/events/card_events.h"
#include "rules/simulator/duvedodoz_simulator.h"
#include "special_cards/addons/card_addons.h"

namespace special_cards {

using namespace engine;

// A level may put a bomb or a padlock on a card of any kind. Links are made by their own cards.
class CardAddonModuleController final : public board::ModuleController {
 public:
  static void Describe(base::Describing<CardAddonModuleController>& type);

  void OnInitialized() override {
    Listen<&CardAddonModuleController::OnCardShown>(this);
    Listen<&CardAddonModuleController::OnCardDestroyed>(this);
  }

 private:
  void OnCardShown(const board::CardShownEvent& event) {
    const std::shared_ptr<rules::IAddon>& addon = event.Card->Card()->Addon();
    // Cards without an addon are common, so null is checked before the type is read.
    if (!addon || (addon->Type() != rules::AddonType::Bomb && addon->Type() != rules::AddonType::Locking)) return;
    const Ref<Template> templet =
        engine_support::Resource<Template>(CardAddonFactoryController::GetAddonPath(addon->Type()));
    // Hung below the front of the card's mesh, so the view moves and turns with the card.
    const Ref<SceneObject> front = event.Card->View().Mesh().Owner().Child("Front");
    templet->Instantiate(front)->Get<AddonBaseController>()->Init(addon, *event.Card);
  }

  // The card has gone by now, and its bomb with it.
  void OnCardDestroyed(const rules::CardDestroyedEvent& event) {
    const std::shared_ptr<rules::IAddon>& addon = event.Card->Addon();
    // Passes over cards destroyed for another reason, and also those that a bomb destroyed without
    // their carrying a bomb addon themselves.
    if (event.Reason != rules::DestroyCardReason::Bomb || !addon || addon->Type() != rules::AddonType::Bomb) return;
    // The slot still tells where the card lay, so the effect needs no card view.
    const rules::TableauSlot& slot = Simulator().Tableau().GetSlot(event.SlotIndex);
    Mat().ShowEffect(bombExplosionVfxTemplet, board::TableauController::GetPosition(slot));
    audio::AudioEvents::BombCardExplode.Trigger();
  }

  std::string bombExplosionVfxTemplet;
};

DESCRIBE(CardAddonModuleController) {
  type.FIELD(bombExplosionVfxTemplet);
}
COMPONENT(CardAddonModuleController);

}  // namespace special_cards
