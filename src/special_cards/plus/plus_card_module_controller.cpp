/*
 * Turns the clearing of a plus card into a flight of the cards that it adds. The module listens
 * for the clearing event, writes the count on the plus card, starts its removal and creates a
 * controller for each added card, which goes by tweens to a waypoint and is later handed to the
 * stock pile. Undoing the event brings the plus card back and destroys the controllers of the
 * added cards, wherever they are by then.
 */
#include "board/mat/mat_controller.h"
#include "board/piles/stock_pile_controller.h"
#include "contracts/audio/audio_events.h"
#include "engine/core/registry.h"
#include "engine/widgets/label.h"
#include "rules/special/plus/plus_card.h"
#include "special_cards/common/special_card_module.h"

namespace special_cards {

using namespace engine;
using board::CardController;

// Holds the label on a plus card. The module fills it from the number of cards in the event, so
// the figure agrees with the cards that fly out.
class PlusCardAnimator final : public SpecialCardAnimator {
 public:
  static void Describe(base::Describing<PlusCardAnimator>& type);

  void SetAmountLabel(int amount) { amountLabel->SetText("+" + std::to_string(amount)); }

 private:
  Ref<Label> amountLabel;
};

DESCRIBE(PlusCardAnimator) {
  type.From<SpecialCardAnimator>().FIELD(amountLabel);
}
COMPONENT(PlusCardAnimator);

// The new cards rise out of a plus card, gather in a fan, and fly on into the stock. The game goes on meanwhile.
class PlusCardModuleController final : public SpecialCardModuleControllerBase {
 public:
  static void Describe(base::Describing<PlusCardModuleController>& type);

 private:
  void AddEventListeners() override {
    Listen<&PlusCardModuleController::OnPlusCardCleared>(this);
    Listen<&PlusCardModuleController::OnPlusCardClearedUndone>(this);
  }

  void OnPlusCardCleared(const rules::PlusCardClearedEvent& event) {
    // The controller is used without a null check, so the event has to come while the plus card
    // still has one.
    const Ref<CardController> plusCard = Mat().GetCardController(event.ClearedCard);
    const auto count = static_cast<int>(event.AddedCards.size());
    plusCard->Get<PlusCardAnimator>()->SetAmountLabel(count);
    PlaySpecialCardRemovalAnimation(event.ClearedCard);
    for (int index = 0; index < count; ++index) {
      SendCardToStockPile(event.AddedCards[index], plusCard->Place().Position(), index, count);
    }
  }

  // Until it lands the card counts as one of the tableau, so that the row leaves it alone; taps go through it.
  void SendCardToStockPile(const rules::CardPtr& card, Vec3 startPosition, int index, int addedCardsAmount) {
    const Ref<CardController> controller = Mat().InstantiateNewCard(card, board::CardMatLocation::Tableau);
    Transform& place = controller->Place();
    controller->SetMatLayer(index);
    controller->FlipCard(false, false);
    controller->View().SetIsClickable(false);
    controller->PlayAnimation(board::CardAnimationId::CardRewardedFromStreak);
    place.SetPosition(startPosition + startOffset);

    // The highest index sets off first: with three cards and a spread of 0.3 the delays are 0.6,
    // 0.3 and 0 seconds.
    const float departure = startDelaySpread * static_cast<float>(addedCardsAmount - 1 - index);
    // Counted from the middle of the fan, three cards get -1, 0 and 1, and two get -0.5 and 0.5.
    // The same figure sets both the sideways shift and the turn, so the fan stays symmetrical for
    // even and odd counts.
    const float fromMiddle = static_cast<float>(index) - static_cast<float>(addedCardsAmount - 1) / 2;
    Tweens::Move(place, waypointPosition + Vec3(distanceSpread * fromMiddle, 0, 0), toWaypointDuration)
        .Ease(toWaypointEase)
        .Delay(departure);
    Tweens::TurnLocal(place, FromEuler({0, angleSpread * fromMiddle, 0}), toWaypointDuration)
        .Ease(toWaypointEase)
        .Delay(departure);

    // Bound to its place, the call is dropped when the card is drawn or taken back first.
    const float flightOn = startDelaySpread * static_cast<float>(index) + toWaypointDuration + waypointPause;
    // The order is reversed for the second leg: index 0 flies on first, with the default values
    // after 0 + 0.4 + 0.4 = 0.8 seconds, and index 1 follows at 1.1.
    Tweens::After(flightOn, [this, card, controller] {
      Mat().StockPile().MoveCardToPile(card, controller, toStockPileDuration, toStockPileEase);
    }).Bind(&place);
  }

  void OnPlusCardClearedUndone(const rules::Undo<rules::PlusCardClearedEvent>& undo) {
    audio::AudioEvents::PlusCardClearedEventUndo.Trigger();
    PlayUndoCardRemovalAnimation(undo.Event.ClearedCard);
    // The plus card is back by now, so the shades of the cards are worked out anew.
    EventBus().Publish(rules::UpdateCardShadesEvent{});
    for (const rules::CardPtr& added : undo.Event.AddedCards) {
      Mat().DestroyCardController(Mat().TryGetCardController(added));
    }
  }

  float startDelaySpread = 0.3f;
  Vec3 startOffset{0, 1.5f, 0};
  Vec3 waypointPosition{0, 2, 0};
  float toWaypointDuration = 0.4f;
  Easing toWaypointEase = Easing::InOutSine;
  float angleSpread = 5;
  float distanceSpread = 5;
  float waypointPause = 0.4f;
  float toStockPileDuration = 0.4f;
  Easing toStockPileEase = Easing::InOutSine;
};

DESCRIBE(PlusCardModuleController) {
  type.From<SpecialCardModuleControllerBase>()
      .FIELD(startDelaySpread)
      .FIELD(startOffset)
      .FIELD(waypointPosition)
      .FIELD(toWaypointDuration)
      .FIELD(toWaypointEase)
      .FIELD(angleSpread)
      .FIELD(distanceSpread)
      .FIELD(waypointPause)
      .FIELD(toStockPileDuration)
      .FIELD(toStockPileEase);
}
COMPONENT(PlusCardModuleController);

}  // namespace special_cards
