#pragma once

#include <functional>
#include <string>
#include <vector>

#include "board/mat/mat_events.h"
#include "board/mat/mat_part.h"
#include "board/piles/stock_payout.h"
#include "engine/animation/tween.h"
#include "framework/async/async.h"
#include "rules/events/card_events.h"
#include "rules/events/special_card_events.h"
#include "rules/events/undo.h"

namespace board {

// Shows the stock as a row that grows to the left, and keeps its cards sliding to their places. A long row is squeezed.
// Fields: container, stockPileCardDistance, maxRowLength, stockPileCardRotation, cardCreationDelay, speedOverDistance,
// stockPileAdjustmentVelocity, superSugarRushAnimationDelay, cardRemovedVfx.
class StockPileController : public MatPart, public IMatSubController {
 public:
  static void Describe(base::Describing<StockPileController>& type);

  void Init(rules::DuvedodozSimulator& simulator) override;
  CardMatLocation Location() const override { return CardMatLocation::StockPile; }
  engine::Transform& ContentRoot() const override { return *container; }

  void PlayIntro();
  // Also while won or bought cards come in.
  bool IsPlayingIntro() const { return !arrivals.empty(); }
  bool IsSliding() const;

  // While a wildcard waits, unless it can neither be used nor held any more, and for a lesson.
  bool IsLocked() const;
  void LockForLesson(bool doLock) { isLockedForLesson = doLock; }
  // A tap on one of its cards asks for a draw, unless another card lies on that one, and is refused while it is locked.
  void TakeTap(const engine::Ref<CardController>& card);
  // Absent when the pile is empty.
  engine::Ref<CardController> TopCardController() const;

  // In the world. Index 0 is the bottom card.
  engine::Vec3 GetLocalPositionInStockPile(int cardIndex) const;
  engine::Vec3 GetTopPositionInStockpile() const;
  // Where the top card lies, or will lie.
  bool IsOnTheTopPlace(engine::Vec3 point) const;
  engine::Vec3 GetPositionInStockpile(rules::CardRef card) const;
  engine::Quat GetCardRotation() const;
  void SetTopCardLayer(CardController& controller) const;

  void AddObjectToShiftToPosition(engine::Ref<engine::SceneObject> object, engine::Vec3 target);
  // Flies a card that the rules have put into the stock there. It can be tapped from then on.
  void MoveCardToPile(rules::CardRef card, const engine::Ref<CardController>& controller, float duration,
                      engine::Easing easing);
  void InstantiateCardsWithIntroAnimation(const rules::Cards& cards, CardAnimationId cardAnimId,
                                          std::function<void()> onAnimationFinished = {});
  // They slide in from below the screen.
  void InstantiateCardsNoIntro(const rules::Cards& cards);

  // Turns the cards into coins, from the top down. The answer ends with the coins of the bottom card.
  framework::IAsync<> PlayEndGameSequence(const StockPayout& payout = {});
  // The middle of the row, in the HUD's world.
  engine::Vec3 GetUiWorldSpaceCenterPosition() const;

 protected:
  void OnUpdate(float seconds) override;
  void OnDestroyed() override;

 private:
  // Cards that come in together.
  struct Arrival {
    struct Card {
      bool IsOnItsWay() const;

      engine::Ref<CardController> controller;
      engine::Tween flight;
    };

    std::vector<Card> cards;
    std::function<void()> onFinished;
  };

  int IndexOf(rules::CardRef card) const;
  engine::Vec3 PositionInRow(int cardIndex, int count) const;
  engine::Vec3 GetLandingPosition(rules::CardRef card) const;
  std::vector<engine::Ref<CardController>> CardsInRow() const;

  void RefuseTap();
  bool IsUncovered(const CardController& card) const;

  engine::Ref<CardController> InstantiateNewCard(const rules::CardPtr& card, int relativeIndex, CardAnimationId id);
  engine::Tween FlyInFromStreakMeter(const engine::Ref<CardController>& controller, int relativeIndex);
  engine::Tween RunIntroAnimation(const engine::Ref<CardController>& controller, int relativeIndex, CardAnimationId id);
  void StopFlight(const engine::Ref<CardController>& controller);
  bool IsArriving(const CardController& controller) const;
  void FinishArrivals();

  void Stack(const std::vector<engine::Ref<CardController>>& row) const;
  void StopShifting(const engine::SceneObject& object);
  bool IsBeingShifted(const engine::SceneObject& object) const;
  void ShiftObjectsToExpectedPosition(float seconds);
  void ShiftCardsToExpectedPosition(const std::vector<engine::Ref<CardController>>& row, float seconds);
  // Answers whether it is there.
  bool Slide(engine::Transform& place, engine::Vec3 target, float seconds) const;

  void OnWarnCards(const rules::WarnCardsInStockPileEvent& event);
  void OnCardDrawn(const rules::CardDrawnEvent& event);
  void OnUndoCardDrawn(const rules::Undo<rules::CardDrawnEvent>& undo);
  void OnCardsAdded(const rules::CardsAddedToStockPileEvent& event);
  void OnUndoCardsAdded(const rules::Undo<rules::CardsAddedToStockPileEvent>& undo);
  void OnCardsRemoved(const rules::CardsRemovedFromStockPileEvent& event);
  void OnUndoCardsRemoved(const rules::Undo<rules::CardsRemovedFromStockPileEvent>& undo);
  void OnCardModified(const rules::CardModifiedEvent& event);

  engine::Ref<engine::Transform> container;
  float stockPileCardDistance = 1;
  float maxRowLength = 100;
  float stockPileCardRotation = 2;
  float cardCreationDelay = 0.01f;
  float superSugarRushAnimationDelay = 2;
  engine::Curve speedOverDistance = {{0, 1}};
  float stockPileAdjustmentVelocity = 50;
  std::string cardRemovedVfx;

  std::vector<Arrival> arrivals;
  std::vector<std::pair<engine::Ref<engine::SceneObject>, engine::Vec3>> objectsToShiftToPosition;
  bool isLockedForLesson = false;
  bool endGameSequenceStarted = false;
};

}  // namespace board
