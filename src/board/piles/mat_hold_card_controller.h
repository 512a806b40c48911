/*
 * Ties the simulator's hold slot to a place on the mat. Handlers are private and are reached
 * through the subscriptions made in Init, while other code asks for the card or the position.
 * IsEmpty goes through GetHoldCard to the simulator, so it follows the rules even while a card is
 * still moving.
 */
#pragma once

#include "board/mat/mat_events.h"
#include "board/mat/mat_part.h"
#include "engine/math/vectors.h"
#include "rules/events/booster_events.h"
#include "rules/events/undo.h"

namespace board {

// Shows the card in the hold slot. Field: container.
class MatHoldCardController : public MatPart, public IMatSubController {
 public:
  static void Describe(base::Describing<MatHoldCardController>& type);

  void Init(rules::DuvedodozSimulator& simulator) override;
  CardMatLocation Location() const override { return CardMatLocation::HoldSpot; }
  engine::Transform& ContentRoot() const override { return *container; }
  engine::Vec3 HoldSpawnPosition() const;
  // HoldSpawnPosition with its height set to 0, which is where held cards come to rest.
  engine::Vec3 GetContainerPosition() const;

  bool IsEmpty() const { return GetHoldCard() == nullptr; }
  rules::CardPtr GetHoldCard() const;
  void AnimateCannotUnHoldCard();

 private:
  void OnCardHeld(const rules::CardHeldEvent& event);
  void OnCardUnHeld(const rules::CardUnHeldEvent& event);
  void OnCardHeldDestroyed(const rules::CardHeldDestroyedEvent& event);
  void OnUndoCardHeldDestroyed(const rules::Undo<rules::CardHeldDestroyedEvent>& undo);

  // Must be set before ContentRoot or either position is asked for, as all of them dereference it.
  engine::Ref<engine::Transform> container;
};

}  // namespace board
