/*
 * Shows a booster's card on offer and animates it to the discard pile and back. Offer and
 * TakeBackOffer are counterparts, as are FlyToPile and FlyBack. Taps are judged by the top of the
 * discard pile: only while the spot's card lies there do they go on to the booster's own handling.
 * As cards land, are destroyed or are undone, the spot also decides whether to highlight its card,
 * and late updates renew the frames around targets while that is switched on.
 */
#include "hud/spots/booster_spot.h"

#include <algorithm>

#include "board/mat/mat_controller.h"
#include "board/mat/mat_cursor_controller.h"
#include "board/piles/discard_pile_controller.h"
#include "board/piles/stock_pile_controller.h"
#include "engine/animation/tween.h"
#include "engine/core/registry.h"
#include "player_data/settings/gameplay_settings.h"
#include "rules/simulator/duvedodoz_simulator.h"

namespace hud {

using namespace board;
using namespace engine;
using namespace rules;

namespace {

constexpr float offerSeconds = 0.5f;

// The price hangs over the card's edge, but only while the card lies in its spot.
void SetTouchedAtPrice(const CardController& card, bool isTouched) {
  // Needs a child named PriceTouch on the card's object.
  card.Owner().Find("PriceTouch")->SetActive(isTouched);
}

}  // namespace

DESCRIBE(BoosterSpot) {
  type.FIELD(container).FIELD(source);
}

void BoosterSpot::Init(DuvedodozSimulator& /*simulator*/) {
  current = nullptr;
  previous.clear();
  StopHighlightingTargets();
  selfHighlight.reset();
  SetActive(false);
  Listen<&BoosterSpot::OnTap>(this);
  Listen<&BoosterSpot::OnMatTap>(this);
  Listen<&BoosterSpot::OnCardLanded>(this);
  Listen<Undo<CardPushedToDiscardPileEvent>>([this] { CheckAndHighlightSelf(); });
  Listen<CardDestroyedEvent>([this] { CheckAndHighlightSelf(); });
  Listen<Undo<CardDestroyedEvent>>([this] { selfHighlight.reset(); });
  // Not sooner: the events of an undo come while the table is only half restored.
  Listen<SimulatorActionExecutedEvent>([this] { FollowTheTable(); });
}

void BoosterSpot::OnDestroyed() {
  StopHighlightingTargets();
  selfHighlight.reset();
}

Vec3 BoosterSpot::TargetPosition() const {
  // Keeps x and z and drops the height to 0: a container at (2, 5, 3) gives (2, 0, 3).
  return container->Position() * Vec3(1, 0, 1);
}

Ref<CardController> BoosterSpot::CurrentCard() const {
  return Mat().TryGetCardController(current);
}

bool BoosterSpot::IsOnTopOfPile(CardRef card) const {
  return AreSameCard(card, Simulator().DiscardPile().TopCard());
}

void BoosterSpot::Interrupt() {
  Mat().Stalling().UndoStallingEvent();
  Simulator().UndoLastAction();
}

void BoosterSpot::Offer(const CardPtr& card) {
  // Earlier offers wait on a stack: offering A and then B leaves B current and A in previous, and
  // taking B back makes A current again.
  if (current) previous.push_back(current);
  current = card;
  Ref<CardController> controller = CurrentCard();
  if (!controller) controller = Mat().InstantiateNewCard(card, Location());
  controller->SetMatLayer(0);
  controller->View().SetIsClickable(true);
  SetTouchedAtPrice(*controller, true);
  Transform& place = controller->Place();
  Tweens::KillOf(place);
  place.SetPosition(SpawnPosition());
  // The place may move meanwhile, when the window changes its shape.
  const Vec3 inContainer = container->ToLocal(TargetPosition());
  Tweens::MoveLocal(place, inContainer, offerSeconds).Ease(Easing::InQuad).Bind(this).Then([this, &place] {
    Tweens::Punch(place, Vec3(0.08f, 0, -0.06f), 0.18f);
    AnnounceInPlace();
  });
}

void BoosterSpot::TakeBackOffer(const CardPtr& card) {
  // Doesn't look at which card was passed, so offers have to be taken back newest first.
  current = previous.empty() ? nullptr : previous.back();
  if (current) previous.pop_back();
  const Ref<CardController> controller = Mat().TryGetCardController(card);
  // The offer has already changed by now; without a controller there is just nothing to animate.
  if (!controller) return;
  // It may still be on its way back from the pile.
  controller->View().StopAnimation();
  controller->View().SetIsClickable(false);
  SetTouchedAtPrice(*controller, false);
  Tweens::KillOf(controller->Place());
  controller->Place().SetLocalScale(1);
  Tweens::Move(controller->Place(), SpawnPosition(), offerSeconds).Bind(this).Then([this, controller] {
    Mat().DestroyCardController(controller);
  });
}

void BoosterSpot::FlyToPile(const CardPtr& card) {
  const Ref<CardController> controller = Mat().GetCardController(card);
  // A quick player takes it before it has arrived.
  Tweens::KillOf(controller->Place());
  selfHighlight.reset();
  SetTouchedAtPrice(*controller, false);
  Mat().DiscardPile().AnimatePush(controller);
}

void BoosterSpot::FlyBack(const CardPtr& card) {
  const Ref<CardController> controller = Mat().GetCardController(card);
  Mat().DiscardPile().AnimatePop(controller, Location(), TargetPosition());
  SetTouchedAtPrice(*controller, true);
  controller->SetMatLayer(0);
}

// The cursor's flag is shared with the other spot, so only a change is passed on.
void BoosterSpot::SetActive(bool active) {
  // The exchange hands back the old value: going from inactive to inactive, as Init may, leaves
  // the cursor to the other spot.
  if (std::exchange(isActive, active) != active) Mat().Cursor().SetForwardRaycastTarget(active);
}

void BoosterSpot::StopHighlightingTargets() {
  // Cleared along with the frames, or the next late update would build them again.
  highlightsTargets = false;
  targetFrames.clear();
}

// Only those that have changed, so that the others go on shining.
void BoosterSpot::FrameTargets() {
  const auto isTarget = [this](const Ref<CardController>& card) { return card && card->Card() && CanTake(*card); };
  // Old frames go first, then missing ones are added: with A and B framed and B and C now targets,
  // A goes, B is untouched and C is new.
  std::erase_if(targetFrames, [&](const Frame& frame) { return !isTarget(frame.card); });
  for (const Ref<CardController>& card : Mat().GetAllCardControllers()) {
    if (!isTarget(card) || std::ranges::find(targetFrames, card, &Frame::card) != targetFrames.end()) continue;
    targetFrames.push_back({card, std::make_unique<CardHighlight>(card)});
    targetFrames.back().highlight->Highlight();
  }
}

void BoosterSpot::CheckAndHighlightSelf() {
  if (!Settings::Gameplay().PreQuitBoosterHighlightsEnabled) return;
  // Dropped first, so that failing any test below leaves the card unlit.
  selfHighlight.reset();
  // No hint is given without a card, after a win or while a move is possible; what is left to
  // clear then goes to IsWorthPointingOut, which has the last word.
  if (!CurrentCard() || Simulator().State() == SimulatorState::Won || Simulator().HavePossibleMoves()) return;
  Cards left = Simulator().Tableau().GetRemainingCards();
  std::erase_if(left, [](const CardPtr& card) { return DoesNotNeedToBeClearedForTheWin(card->Type()); });
  if (IsWorthPointingOut(left)) selfHighlight.emplace(CurrentCard()).Highlight();
}

void BoosterSpot::OnCardLanded(const CardPushedToDiscardPileEvent& event) {
  // The spot's own card has been played, so there is nothing left to point at.
  if (AreSameCard(event.Card, current)) return selfHighlight.reset();
  CheckAndHighlightSelf();
}

void BoosterSpot::OnTap(const RaycastTargetReceivedEvent& event) {
  const Ref<CardController>& found = event.targetCardController;
  // While its card isn't on top of the pile, the spot answers just a tap on that card, with the
  // can't-move animation.
  if (!IsOnTopOfPile(current)) {
    if (found && found == CurrentCard()) PlayCantMoveAnimation(*found);
    return;
  }
  // Stock cards are passed on before the booster can take them for a target.
  if (found->MatLocation() == CardMatLocation::StockPile) return Mat().StockPile().TakeTap(found);
  OnTapWhileActive(found);
}

void BoosterSpot::OnMatTap(const MatClickedEvent& /*event*/) {
  if (isActive && AllowEmptyClickUndo) OnMatTapWhileActive();
}

void BoosterSpot::OnLateUpdate(float /*seconds*/) {
  if (highlightsTargets) FrameTargets();
}

}  // namespace hud
