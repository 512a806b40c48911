/*
 * Plays what the rules do to the discard pile as card animations. Init subscribes to the events,
 * and the stock, tableau or hold slot can also be served through AnimatePush and AnimatePop. The
 * order of the pile is read from the simulator each time and no list is kept here. Handlers start
 * an animation and then call CalculateCardVisibility at once. Where a card comes to rest on the
 * pile, they call it again at the end, because only a card that lies still hides those below.
 */
#include "board/piles/discard_pile_controller.h"

#include "board/mat/mat_controller.h"
#include "contracts/audio/audio_events.h"
#include "engine/core/registry.h"
#include "framework/logging.h"
#include "rules/simulator/duvedodoz_simulator.h"

namespace board {

using namespace engine;
using namespace rules;
namespace AudioEvents = audio::AudioEvents;

DESCRIBE(DiscardPileController) {
  type.FIELD(container).FIELD(cardSmashVfx);
}
COMPONENT(DiscardPileController);

void DiscardPileController::Init(DuvedodozSimulator& /*simulator*/) {
  Listen<&DiscardPileController::OnCardConsumed>(this);
  Listen<&DiscardPileController::OnCardConsumedUndone>(this);
  Listen<&DiscardPileController::OnCardSmashed>(this);
  Listen<&DiscardPileController::OnCardSmashedUndone>(this);
}

// Drops the height and keeps the place on the board: a container at (3, 2, 5) gives (3, 0, 5).
Vec3 DiscardPileController::GetContainerPosition() const {
  return container->Position() * Vec3(1, 0, 1);
}

void DiscardPileController::AnimatePush(const Ref<CardController>& card) {
  card->View().SetShading(CardShade::TopLevelShade());
  // The callback holds the rules' card and not its controller, as that is what the event carries.
  card->PlayAnimationTransition(CardMatLocation::DiscardPile, GetContainerPosition(), noRotation,
                                [this, pushed = card->Card()] {
                                  CalculateCardVisibility();
                                  EventBus().Publish(CardPushedToDiscardPileEvent{pushed});
                                });
  // One above the highest index that CalculateCardVisibility gives out: for 5 cards it gives 4
  // down to 0, so 5 lies over them all. The call below renumbers the card once it counts as part
  // of the pile.
  card->View().SetPileIndex(Simulator().DiscardPile().Count());
  CalculateCardVisibility();
}

void DiscardPileController::AnimatePop(const Ref<CardController>& poppedCard, CardMatLocation endLocation,
                                       Vec3 endPosition, Quat endRotation) {
  const CardPtr top = Simulator().DiscardPile().TopCard();
  // A null top skips the check. A top card without a controller is only logged, and the pop goes
  // on.
  if (top && !Mat().TryGetCardController(top)) {
    framework::Log::Warning(
        "Problem detected when popping card from discard pile, last card not found in matController. "
        "DiscardPile.TopCard: " +
        top->ToString());
  }
  const auto announce = [this, popped = poppedCard->Card()] {
    CalculateCardVisibility();
    EventBus().Publish(UndoEvent::From(CardPushedToDiscardPileEvent{popped}));
  };
  // The card may have been hidden while it was covered, so it has to be shown before it sets out.
  poppedCard->Show(true);
  poppedCard->PlayAnimationTransition(endLocation, endPosition, endRotation, announce,
                                      !Is<IFlippableCard>(poppedCard->Card()));
  CalculateCardVisibility();
}

// From the top down, cards are seen as far as the first one that lies still.
void DiscardPileController::CalculateCardVisibility() {
  int index = Simulator().DiscardPile().Count();
  bool isCovered = false;
  for (const CardPtr& card : Simulator().DiscardPile()) {
    // Counted down before anything is skipped, so a card without a controller still uses up its
    // number and the rest keep their true places.
    --index;
    const Ref<CardController> controller = Mat().TryGetCardController(card);
    // A card that the rules have in the pile but the mat has elsewhere is left as it is, and
    // covers nothing.
    if (!controller || controller->MatLocation() != CardMatLocation::DiscardPile) continue;
    const bool isMoving = controller->HasAnimationPending();
    // With three cards of which the top one is moving, the top and the second are shown. The
    // second lies still and covers, so the third is hidden. A moving card is shown even under a
    // covering one.
    controller->Show(!isCovered || isMoving);
    controller->View().SetPileIndex(index);
    isCovered = isCovered || !isMoving;
  }
}

// An undo can come before the animation that ends in the card's destruction is over. Its
// controller is then used again, and otherwise a new one is made.
Ref<CardController> DiscardPileController::FindOrRecreate(const CardPtr& card) {
  if (const Ref<CardController> found = Mat().TryGetCardController(card)) return found;
  return Mat().InstantiateNewCard(card, CardMatLocation::DiscardPile);
}

void DiscardPileController::OnCardConsumed(const CardConsumedFromDiscardPileEvent& event) {
  const Ref<CardController> card = Mat().GetCardController(event.CardToConsume);
  card->Show(true);
  // The card stays on the mat until its animation ends, and must not take clicks in that time.
  card->View().SetIsClickable(false);
  card->View().PlayAnimation(CardAnimationId::WildcardUsed,
                             {.then = [this, used = card.Get()] { Mat().DestroyCardController(Ref(used)); }});
  CalculateCardVisibility();
}

void DiscardPileController::OnCardConsumedUndone(const Undo<CardConsumedFromDiscardPileEvent>& undo) {
  AudioEvents::CardConsumedUndo.Trigger();
  CardView& view = FindOrRecreate(undo.Event.CardToConsume)->View();
  view.SetIsClickable(true);
  // Visibility is worked out again at the end, since the returning card covers the ones below only
  // when it has stopped.
  view.PlayAnimation(PlayBackward(CardAnimationId::WildcardUsed), {.then = [this] { CalculateCardVisibility(); }});
  CalculateCardVisibility();
}

void DiscardPileController::OnCardSmashed(const CardSmashedFromDiscardPileEvent& event) {
  const Ref<CardController> card = Mat().GetCardController(event.CardToConsume);
  const CardView& target = Mat().GetCardController(event.CardToSmash)->View();
  // The target's position and rotation are copied now, so the hit does not need the target's
  // controller to exist when the card arrives.
  const auto hit = [this, flying = card.Get(), point = target.LocalAnimationTransform().Position(),
                    rotation = target.Rotation()] {
    Mat().ShowEffect(cardSmashVfx, point + Vec3(0, 1, 0))->Place().SetRotation(rotation);
    Mat().DestroyCardController(Ref(flying));
  };
  Mat().StallWhileAnimating(card);
  card->Show(true);
  card->View().SetIsClickable(false);
  card->View().PlayAnimation(CardAnimationId::CardSmash,
                             {.to = target.WorldPosition(), .turnTo = target.Rotation(), .then = hit});

  if (event.CardToSmash->Type() == CardType::LiquoriceCard) AudioEvents::LiquoriceCardSmashed.Trigger();
  if (event.CardToSmash->Type() == CardType::FlyingCard) AudioEvents::FlyingCardSmashed.Trigger();
  CalculateCardVisibility();
}

void DiscardPileController::OnCardSmashedUndone(const Undo<CardSmashedFromDiscardPileEvent>& undo) {
  // Must be asked before FindOrRecreate, which makes the controller and would turn the answer into
  // false every time.
  const bool wasGone = !Mat().TryGetCardController(undo.Event.CardToConsume);
  const Ref<CardController> card = FindOrRecreate(undo.Event.CardToConsume);
  CardView& view = card->View();
  const Ref<CardController> target = Mat().TryGetCardController(undo.Event.CardToSmash);
  // A new controller starts from the smashed card, so that it seems to come back from there. One
  // that still exists keeps its place and turns back from wherever it is.
  if (wasGone && target) {
    view.Place().SetPosition(target->View().WorldPosition());
    view.SetRotation(target->View().Rotation());
  }
  view.FlipCard(true);
  view.SetIsClickable(true);
  // The pile may move meanwhile, when the window changes its shape.
  const auto land = [this, card] {
    card->Place().SetPosition(GetContainerPosition());
    CalculateCardVisibility();
  };
  view.PlayAnimation(CardAnimationId::TableauToDiscardPile,
                     {.to = GetContainerPosition(), .turnTo = noRotation, .then = land});
  CalculateCardVisibility();
}

}  // namespace board
