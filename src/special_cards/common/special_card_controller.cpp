/*
 * Gives special cards their shared tools: a hold on the events of the rules, effects, camera
 * shakes and questions about where the card is. Subclasses hold events while they play a show and
 * release them at its end. Between shows OnLateUpdate calls FollowRules, which brings the view
 * back in line with the rules.
 */
#include "special_cards/common/special_card_controller.h"

#include "board/mat/mat_controller.h"
#include "board/scenery/camera_shake.h"
#include "engine/core/registry.h"
#include "engine/drawing/camera.h"
#include "engine/templates/template.h"
#include "engine_support/resources/required_resource.h"
#include "rules/simulator/duvedodoz_simulator.h"

namespace special_cards {

using namespace engine;

DESCRIBE(SpecialCardController) {
  type.From<board::CardController>().FIELD(crowdedFace);
}

void SpecialCardController::HoldEvents() {
  hold.Take(Mat().Stalling());
}

void SpecialCardController::HoldEvents(HoldActions actions) {
  hold.Take(Mat().Stalling(), std::move(actions));
}

Ref<SceneObject> SpecialCardController::InstantiateVfx(std::string_view templet, bool parentToView, float seconds) {
  const Transform& body = View().LocalAnimationTransform();
  if (parentToView) {
    const Ref<SceneObject> effect = engine_support::Resource<Template>(templet)->Instantiate(&body.Owner());
    effect->Destroy(seconds);
    return effect;
  }
  const Ref<SceneObject> effect = Mat().ShowEffect(templet, body.Position(), seconds);
  // The effect keeps the turn that its template gives it, and the turn of the card is put on top.
  effect->Place().SetRotation(body.Rotation() * effect->Place().LocalRotation());
  return effect;
}

void SpecialCardController::ShakeCamera(float seconds, float amount) {
  const Ref<board::CameraShake> shake = Mat().MatCamera().Get<board::CameraShake>();
  shake->shakeAmount = amount;
  // A short shake doesn't cut a longer one: with 0.5 seconds set, a call for 0.3 leaves 0.5. The
  // amount is replaced in any case.
  shake->shakeDuration = std::max(shake->shakeDuration, seconds);
}

bool SpecialCardController::IsOnTableauOrLeaving() const {
  // The location changes as soon as the card sets off, so the running animation has to tell that
  // it is still on its way to the discard pile.
  return IsOnTableau() || View().IsPlaying(board::CardAnimationId::TableauToDiscardPile);
}

bool SpecialCardController::IsUncovered() const {
  const rules::Tableau& tableau = Simulator().Tableau();
  // Contains goes first, so that IsOnTop is asked only about a card that lies on the tableau.
  return tableau.Contains(Card()) && tableau.IsOnTop(Card());
}

void SpecialCardController::OnLateUpdate(float /*seconds*/) {
  // While events are held or animations are queued, the rules may be ahead of what the player
  // sees, and following them would give away the end of the show.
  if (IsActivated() && !HasQueuedAnimations() && !Mat().Stalling().IsEventStallingActivated()) FollowRules();
}

}  // namespace special_cards
