/*
 * Draws one card of a linked pair as the rules have it. Activation subscribes to the view's
 * animations and calls FollowRules, which makes the string if the card carries one, shows or hides
 * the knot and then picks its clip. FollowRules keeps a string that is there already, so it can
 * run repeatedly; deactivation ends the string's life.
 */
#include "special_cards/linked/linked_card_controller.h"

#include "contracts/audio/audio_events.h"
#include "engine/core/registry.h"
#include "rules/simulator/duvedodoz_simulator.h"
#include "special_cards/common/clips.h"

namespace special_cards {

using board::CardAnimationId;
namespace AudioEvents = audio::AudioEvents;

DESCRIBE(LinkedCardController) {
  type.From<BlockerCardController>().FIELD(addonFactoryController).FIELD(attachPoint).FIELD(knot);
}
COMPONENT(LinkedCardController);

void LinkedCardController::OnActivate() {
  // Backwards, the flight brings the card back to the tableau, so it sounds like an appearance.
  KeepWhileActivated(View().OnAnimationStarted.Subscribe([](CardAnimationId id, bool playBackwards) {
    if (id != CardAnimationId::TableauToDiscardPile) return;
    (playBackwards ? AudioEvents::LinkedCardsAppear : AudioEvents::LinkedCardsAddToPile).Trigger();
  }));
  FollowRules();
}

void LinkedCardController::OnDeactivate() {
  if (addonInstance) addonInstance->Destroy();
  addonInstance = {};
  BlockerCardController::OnDeactivate();
}

void LinkedCardController::OnIntroAnimationStarts() {
  if (Simulator().HasStarted()) AudioEvents::LinkedCardsAppear.Trigger();
}

void LinkedCardController::FollowRules() {
  const bool carriesString = std::dynamic_pointer_cast<rules::LinkedCardAddon>(Card()->Addon()) != nullptr;
  if (carriesString && !addonInstance) addonInstance = addonFactoryController->InstantiateAddon(Card()->Addon());
  // The knot is switched before its clip is chosen, because SetBlockerState skips an animator that
  // is not effective.
  knot->Owner().SetActive(IsOnTableauOrLeaving());
  MakeRoomOnFace(IsOnTableauOrLeaving());
  SetBlockerState();
}

void LinkedCardController::SetBlockerState() {
  if (!knot->IsEffective()) return;
  // A card that is leaving still shows its knot, but off the rules' tableau it counts as free.
  KeepPlaying(*knot, Simulator().Tableau().Contains(Card()) && IsBlockerActive() ? "Blocked" : "Free");
}

void LinkedCardController::TriggerBlockerOnce(const rules::CardPtr& /*triggerCard*/) {
  SetBlockerState();
  AudioEvents::LinkedCardsAppear.Trigger();
}

void LinkedCardController::UndoTriggerBlockerOnce() {
  // The clip comes from the rules' present state, so the way back needs no steps of its own.
  TriggerBlockerOnce(nullptr);
}

void LinkedCardController::TriggerCannotPlayACard() {
  AudioEvents::LinkedCardsTap.Trigger();
  BlockerCardController::TriggerCannotPlayACard();
}

}  // namespace special_cards
