#include "special_cards/addons/card_addons.h"

#include "engine/assets/assets.h"
#include "engine/core/registry.h"
#include "engine/templates/template.h"

namespace special_cards {

using namespace engine;
using board::CardAnimationId;

void AddonBaseController::Init(const std::shared_ptr<rules::IAddon>& addon, board::CardController& carrier) {
  cardController = &carrier;
  OnInit(addon);
  Own(carrier.View().OnAnimationStarted.Subscribe(
      [this](CardAnimationId id, bool playBackwards) { OnCardAnimationStarted(id, playBackwards); }));
  Own(carrier.View().OnAnimationFinished.Subscribe(
      [this](CardAnimationId id, bool playBackwards) { OnCardAnimationFinished(id, playBackwards); }));
}

DESCRIBE(CardAddonFactoryController) {
  type.FIELD(cardController).FIELD(addOnContainer);
}
COMPONENT(CardAddonFactoryController);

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
  const Ref<Template> templet = Assets::Get<Template>(GetAddonPath(cardAddon->Type()));
  const Ref<SceneObject> object = templet->Instantiate(&addOnContainer->Owner());
  object->Get<AddonBaseController>()->Init(cardAddon, *cardController);
  return object;
}

void CardAddonFactoryController::AddExistingAddon(AddonBaseController& addon) {
  addon.Owner().SetParent(&addOnContainer->Owner(), Keep::Local);
}

}  // namespace special_cards
