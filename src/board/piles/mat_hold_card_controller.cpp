/*
 * Takes cards into the hold slot and out again by way of the discard pile's animations: holding is
 * an AnimatePop that ends here, and letting go is an AnimatePush. The held card is read from the
 * simulator and not stored. Destroying it removes its controller, so the undo has to build a new
 * one.
 */
#include "board/piles/mat_hold_card_controller.h"

#include "board/mat/mat_controller.h"
#include "board/piles/discard_pile_controller.h"
#include "contracts/audio/audio_events.h"
#include "contracts/device/haptics_events.h"
#include "engine/core/registry.h"
#include "rules/simulator/duvedodoz_simulator.h"

namespace board {

using namespace engine;
using namespace rules;

DESCRIBE(MatHoldCardController) {
  type.FIELD(container);
}
COMPONENT(MatHoldCardController);

void MatHoldCardController::Init(DuvedodozSimulator& /*simulator*/) {
  Listen<&MatHoldCardController::OnCardHeld>(this);
  Listen<&MatHoldCardController::OnCardUnHeld>(this);
  Listen<&MatHoldCardController::OnCardHeldDestroyed>(this);
  Listen<&MatHoldCardController::OnUndoCardHeldDestroyed>(this);
}

Vec3 MatHoldCardController::HoldSpawnPosition() const {
  return container->Position();
}

Vec3 MatHoldCardController::GetContainerPosition() const {
  return HoldSpawnPosition() * Vec3(1, 0, 1);
}

CardPtr MatHoldCardController::GetHoldCard() const {
  return Simulator().HoldSlot().CurrentlyHeldCard();
}

// Meant for a filled slot, as the held card is passed on without a check for null.
void MatHoldCardController::AnimateCannotUnHoldCard() {
  Mat().GetCardController(GetHoldCard())->PlayAnimation(CardAnimationId::CantMove);
  audio::AudioEvents::TutorialWrongMove.Trigger();
}

void MatHoldCardController::OnCardHeld(const CardHeldEvent& event) {
  device::HapticsEvents::Light.Trigger();
  // The pop ends by publishing the Undo of CardPushedToDiscardPileEvent, so listeners learn of a
  // held card as one that has left the pile.
  Mat().DiscardPile().AnimatePop(Mat().GetCardController(event.Card), CardMatLocation::HoldSpot,
                                 GetContainerPosition());
}

void MatHoldCardController::OnCardUnHeld(const CardUnHeldEvent& event) {
  const Ref<CardController> card = Mat().GetCardController(event.Card);
  // Only some events ask the mat to wait, and the stall is set before the push begins.
  if (event.BlockWhileAnimating) Mat().StallWhileAnimating(card);
  Mat().DiscardPile().AnimatePush(card);
}

void MatHoldCardController::OnCardHeldDestroyed(const CardHeldDestroyedEvent& event) {
  Mat().DestroyCardController(event.Card);
}

void MatHoldCardController::OnUndoCardHeldDestroyed(const Undo<CardHeldDestroyedEvent>& undo) {
  CardView& view = Mat().InstantiateNewCard(undo.Event.Card, CardMatLocation::HoldSpot)->View();
  view.FlipCard(true);
  // The slot shows a single card, so it takes the lowest index.
  view.SetPileIndex(0);
}

}  // namespace board
