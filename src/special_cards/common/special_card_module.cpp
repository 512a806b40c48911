#include "special_cards/common/special_card_module.h"

#include "board/mat/mat_controller.h"
#include "board/piles/tableau_controller.h"
#include "engine/animation/animator.h"
#include "engine/animation/tween.h"
#include "engine/core/registry.h"
#include "engine/drawing/visual.h"
#include "rules/simulator/duvedodoz_simulator.h"

namespace special_cards {

using namespace engine;
using board::CardController;

namespace {

constexpr std::string_view clearClip = "Clear";
constexpr float fadeInSeconds = 0.15f;

Ref<SortingGroup> BodyOf(const CardController& card) {
  return card.View().LocalAnimationTransform().Get<SortingGroup>();
}

void FadeIn(const Ref<SortingGroup>& body) {
  body->SetAlpha(0);
  Tweens::Value(0, 1, fadeInSeconds, [body](float alpha) { body->SetAlpha(alpha); }).Bind(body);
}

}  // namespace

DESCRIBE(SpecialCardAnimator) {
  type.FIELD(animator);
}
COMPONENT(SpecialCardAnimator);

void SpecialCardAnimator::PlayClearCardAnimation() {
  animator->SetEnabled(true);
  animator->Play(clearClip);
}

void SpecialCardAnimator::OnCheck(Problems& problems) const {
  if (animator && !animator->Find(clearClip)) problems.emplace_back("The card has no clip Clear");
}

DESCRIBE(SpecialCardModuleControllerBase) {
  type.FIELD(cardAppearStartOffset).FIELD(fallDuration);
}

void SpecialCardModuleControllerBase::PlaySpecialCardRemovalAnimation(rules::CardRef card) {
  const Ref<CardController> controller = Mat().GetCardController(card);
  Mat().UnregisterCardController(controller);
  // It may still be falling in from an undo, and would become tappable at the end of that.
  Tweens::KillOf(controller->Place(), true);
  controller->View().StopAnimation();
  controller->View().SetIsClickable(false);
  // The cards that it has uncovered rise as they turn, and must stay under it.
  BodyOf(*controller)->SetOrder(1);
  controller->Get<SpecialCardAnimator>()->PlayClearCardAnimation();
  controller->Owner().Destroy(removalSeconds);
}

void SpecialCardModuleControllerBase::PlayUndoCardRemovalAnimation(const rules::CardPtr& card) {
  const Ref<CardController> controller = Mat().InstantiateNewCard(card, board::CardMatLocation::Tableau);
  // While this event waited, the rules may have taken the card again; another event will say so.
  const rules::TableauSlot* slot = Simulator().Tableau().GetSlot(card);
  if (slot) Mat().Tableau().PlaceOn(*controller, *slot);
  const Vec3 place = controller->Place().Position();
  controller->Place().SetPosition(place + cardAppearStartOffset);

  FadeIn(BodyOf(*controller));
  board::CardView& view = controller->View();
  view.SetIsClickable(false);
  Tweens::Move(controller->Place(), place, fallDuration).Ease(Easing::Linear).Then([&view] {
    view.SetIsClickable(true);
  });
}

}  // namespace special_cards
