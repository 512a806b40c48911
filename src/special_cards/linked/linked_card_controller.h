#pragma once

#include "rules/special/linked/linked_blocker_card.h"
#include "special_cards/addons/card_addons.h"
#include "special_cards/common/blocker_card_controller.h"

namespace special_cards {

// One of a pair: it wears a strap while the pair is blocked, and then a bow. The first of the two carries the string.
// Fields: addonFactoryController, attachPoint, knot.
class LinkedCardController final : public BlockerCardControllerOf<rules::LinkedBlockerCard> {
 public:
  static void Describe(base::Describing<LinkedCardController>& type);

  engine::Vec3 LinkAttachmentPoint() const { return attachPoint->Position(); }
  using SpecialCardController::IsOnTableau;
  using SpecialCardController::IsUncovered;

  void TriggerBlockerOnce(const rules::CardPtr& triggerCard) override;
  void UndoTriggerBlockerOnce() override;
  void TriggerCannotPlayACard() override;

 private:
  void OnActivate() override;
  void OnDeactivate() override;
  void OnIntroAnimationStarts() override;
  void FollowRules() override;
  void SetBlockerState();

  engine::Ref<CardAddonFactoryController> addonFactoryController;
  engine::Ref<engine::Transform> attachPoint;
  engine::Ref<engine::Animator> knot;
  engine::Ref<engine::SceneObject> addonInstance;
};

}  // namespace special_cards
