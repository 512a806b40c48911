/*
 * Declares the part of the mat that keeps the tableau's card objects below one container. Cards
 * added, destroyed and cleared each have a handler for the rules' event and another for its undo.
 * Shades are kept by card id, apart from the card objects, and a count of pending cards tells
 * whether the intro is still running.
 */
#pragma once

#include <functional>
#include <map>
#include <optional>

#include "board/cards/card_shade.h"
#include "board/mat/mat_events.h"
#include "board/mat/mat_part.h"
#include "board/space_conversion.h"
#include "engine/math/vectors.h"
#include "rules/events/card_events.h"
#include "rules/events/undo.h"
#include "rules/level/tableau_layout.h"

namespace board {

// Deals the tableau's cards onto their slots, shades the covered ones, and follows what the rules add and take.
// Fields: container, TimeBetweenSpawnedCards, RandomInitialPositionRange, solidCardRotation.
class TableauController : public MatPart, public IMatSubController {
 public:
  static void Describe(base::Describing<TableauController>& type);

  void Init(rules::DuvedodozSimulator& simulator) override;
  CardMatLocation Location() const override { return CardMatLocation::Tableau; }
  // The container has to be set before this is called, as a reference cannot stand for a missing
  // one.
  engine::Transform& ContentRoot() const override { return *container; }

  void PlayIntro();
  // Rests on the count alone, so a card that is counted and never taken off again would keep the
  // intro running.
  bool IsPlayingIntro() const { return pendingIntroCards > 0; }

  engine::Ref<CardController> InstantiateNewCard(const rules::CardPtr& card, int index,
                                                 std::function<void()> onAnimationComplete = {},
                                                 std::optional<CardShade> cardShade = {}, bool playAnimation = true);
  engine::Ref<CardController> InstantiateNewCardWithoutAnimation(const rules::CardPtr& card, int index);

  // Takes the slot's X and Y to x and z and leaves the height at 0, so a slot at (3, -2) gives (3,
  // 0, -2).
  static engine::Vec3 GetPosition(const rules::TableauSlot& slot) { return ToVector3(slot.Position); }
  engine::Quat GetRotation(const rules::TableauSlot& slot) const;
  // Gives the card the slot's position, rotation and layer at once.
  void PlaceOn(CardController& controller, const rules::TableauSlot& slot) const;
  static engine::Vec3 GetRandomStartingPositionAround(engine::Vec3 origin, engine::Vec3 randomRange);

  void RecalculateCardShades();
  void ReApplyCardShades();

 private:
  rules::Tableau& Tableau() const;
  base::Routine Deal(rules::Cards cards);
  void DealCard(const rules::CardPtr& card);
  void Shade(const rules::CardPtr& card, CardShade shade);

  void OnCardsAdded(const rules::CardsAddedToTableauEvent& event);
  void OnUndoCardsAdded(const rules::Undo<rules::CardsAddedToTableauEvent>& undo);
  void OnCardDestroyed(const rules::CardDestroyedEvent& event);
  void OnUndoCardDestroyed(const rules::Undo<rules::CardDestroyedEvent>& undo);
  void OnCardPushedOutOfScreen(const CardPushedOutOfScreenEvent& event);
  void OnCardCleared(const rules::CardClearedEvent& event);
  void OnUndoCardCleared(const rules::Undo<rules::CardClearedEvent>& undo);

  engine::Ref<engine::Transform> container;
  float TimeBetweenSpawnedCards = 0.2f;
  engine::Vec3 RandomInitialPositionRange{10, 0, 10};
  float solidCardRotation = 10;

  int pendingIntroCards = 0;
  // Holds at most one shade for a card, and an entry does not depend on the life of the card's
  // object.
  std::map<rules::CardId, CardShade> cardShades;
};

}  // namespace board
