#pragma once

#include <string>

#include "board/mat/mat_events.h"
#include "board/mat/mat_part.h"
#include "engine/math/vectors.h"
#include "rules/cards/card.h"
#include "rules/events/card_events.h"
#include "rules/events/undo.h"

namespace board {

// Moves cards onto the discard pile and off it, and keeps only those active that can be seen.
// Fields: container, cardSmashVfx.
class DiscardPileController : public MatPart, public IMatSubController {
 public:
  static void Describe(base::Describing<DiscardPileController>& type);

  void Init(rules::DuvedodozSimulator& simulator) override;
  CardMatLocation Location() const override { return CardMatLocation::DiscardPile; }
  engine::Transform& ContentRoot() const override { return *container; }
  engine::Vec3 GetContainerPosition() const;

  // A CardPushedToDiscardPileEvent follows when the card has landed, and its Undo when a popped one has.
  void AnimatePush(const engine::Ref<CardController>& card);
  void AnimatePop(const engine::Ref<CardController>& poppedCard, CardMatLocation endLocation, engine::Vec3 endPosition,
                  engine::Quat endRotation = engine::noRotation);
  void CalculateCardVisibility();

 private:
  engine::Ref<CardController> FindOrRecreate(const rules::CardPtr& card);

  void OnCardConsumed(const rules::CardConsumedFromDiscardPileEvent& event);
  void OnCardConsumedUndone(const rules::Undo<rules::CardConsumedFromDiscardPileEvent>& undo);
  void OnCardSmashed(const rules::CardSmashedFromDiscardPileEvent& event);
  void OnCardSmashedUndone(const rules::Undo<rules::CardSmashedFromDiscardPileEvent>& undo);

  engine::Ref<engine::Transform> container;
  std::string cardSmashVfx;
};

}  // namespace board
