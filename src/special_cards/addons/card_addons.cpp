/*
 * Holds what the views of all addons share: binding to the carrying card, the coming and going of
 * a badge, and the choice of a template by addon type. A factory or module instantiates the
 * template and calls Init, which runs the subclass's OnInit and then listens to the card's
 * animations. From there a badge reacts to flips and clips, and asks the subclass's IsDue whether
 * to show.
 */
#include "special_cards/addons/card_addons.h"

#include "engine/animation/clip_player.h"
#include "engine/core/registry.h"
#include "engine/templates/template.h"
#include "engine_support/resources/required_resource.h"
#include "rules/simulator/duvedodoz_simulator.h"

namespace special_cards {

using namespace engine;
using board::CardAnimationId;

void AddonBaseController::Init(const std::shared_ptr<rules::IAddon>& addon, board::CardController& carrier) {
  // Set before OnInit, because the badge's OnInit already asks the carrier for its simulator.
  cardController = &carrier;
  OnInit(addon);
  Own(carrier.View().OnAnimationStarted.Subscribe(
      [this](CardAnimationId id, bool playBackwards) { OnCardAnimationStarted(id, playBackwards); }));
  Own(carrier.View().OnAnimationFinished.Subscribe(
      [this](CardAnimationId id, bool playBackwards) { OnCardAnimationFinished(id, playBackwards); }));
}

DESCRIBE(BadgeAddonController) {
  type.FIELD(animationPlayer).FIELD(container);
}

void BadgeAddonController::OnInit(const std::shared_ptr<rules::IAddon>& addon) {
  // Null for a card that can't flip; its badge then has no flip to follow.
  if (auto* owner = rules::As<rules::IFlippableCard>(addon->Owner())) {
    Own(owner->CardFlipped.Subscribe([this, owner] {
      if (owner->IsFacingUp()) return Appear();
      // The container stays active here, since switching it off would hide the clip.
      animationPlayer->Play("Disappear");
    }));
  }
  // A card that an undo brings back may have no intro to wait for.
  container->SetActive(CardController()->Simulator().HasStarted() && IsDue());
}

// Switches at once and plays no clip, unlike Appear.
void BadgeAddonController::ShowIfDue() {
  container->SetActive(IsDue());
}

void BadgeAddonController::OnCardAnimationStarted(CardAnimationId id, bool /*playBackwards*/) {
  if (id == CardAnimationId::CantMove) animationPlayer->Play("Jump");
}

void BadgeAddonController::OnCardAnimationFinished(CardAnimationId id, bool /*playBackwards*/) {
  // During the deal the badge was kept hidden by OnInit, and this is where it first shows.
  if (id == CardAnimationId::CardIntro) Appear();
}

void BadgeAddonController::Appear() {
  // IsDue is asked again, so a bomb whose card lies face down after its intro stays hidden.
  ShowIfDue();
  animationPlayer->Play("Appear");
}

DESCRIBE(CardAddonFactoryController) {
  type.FIELD(cardController).FIELD(addOnContainer);
}
COMPONENT(CardAddonFactoryController);

// The views point at string literals, so callers may keep them. A type without a case throws.
std::string_view CardAddonFactoryController::GetAddonPath(rules::AddonType type) {
  switch (type) {
    case rules::AddonType::Bomb:
      return "pre_addon_bomb";
    case rules::AddonType::Locking:
      return "pre_addon_locking";
    case rules::AddonType::LinkedCard:
      return "pre_addon_linkedcard";
    case rules::AddonType::StrictColorRedLinkedCard:
      return "pre_addon_linkedcard_red";
    case rules::AddonType::StrictColorBlackLinkedCard:
      return "pre_addon_linkedcard_black";
  }
  throw base::ArgumentOutOfRangeError("type: " + base::TextOf(type));
}

Ref<SceneObject> CardAddonFactoryController::InstantiateAddon(const std::shared_ptr<rules::IAddon>& cardAddon) {
  const Ref<Template> templet = engine_support::Resource<Template>(GetAddonPath(cardAddon->Type()));
  const Ref<SceneObject> object = templet->Instantiate(&addOnContainer->Owner());
  object->Get<AddonBaseController>()->Init(cardAddon, *cardController);
  return object;
}

}  // namespace special_cards
