/*
 * Draws the stock pile of the rules as a row of cards on the mat and turns taps on it into
 * requests. Rules events come in through the listeners that Init registers, and their handlers
 * create, fly, warn or destroy card controllers. OnUpdate does the rest frame by frame: it
 * finishes arrivals, stacks the cards shown in the row and slides them towards PositionInRow.
 * Cards held in arrivals or objectsToShiftToPosition are moved by another route, so the row's own
 * sliding leaves them alone. Two counts are in play, the pile of the rules and the cards already
 * shown in the row, and they differ while cards are on their way.
 */
#include "board/piles/stock_pile_controller.h"

#include <algorithm>
#include <glm/common.hpp>

#include "board/mat/mat_controller.h"
#include "board/piles/discard_pile_controller.h"
#include "contracts/audio/audio_events.h"
#include "contracts/device/haptics_events.h"
#include "engine/core/registry.h"
#include "engine/core/rest.h"
#include "framework/logging.h"
#include "rules/cards/wildcard.h"
#include "rules/events/view_events.h"
#include "rules/simulator/duvedodoz_simulator.h"

namespace board {
namespace {

using namespace engine;
using namespace rules;
namespace AudioEvents = audio::AudioEvents;

// Slide and IsSliding share this limit, so a card that Slide has let arrive is not reported as
// still sliding.
constexpr float cardStopMovingDistanceThreshold = 0.05f;
// Multiplying by this drops the height, so sliding never changes how high a card lies.
constexpr Vec3 onThePlane{1, 0, 1};
// While the player's own wildcard waits.
constexpr CardTypes refusedMeanwhile{CardType::ColorBombCard, CardType::CurrencyRewardCard};

}  // namespace

DESCRIBE(StockPileController) {
  // The run-time state, which is the two lists and the two flags, is left out of the described
  // fields.
  type.FIELD(container)
      .FIELD(stockPileCardDistance)
      .FIELD(maxRowLength)
      .FIELD(stockPileCardRotation)
      .FIELD(cardCreationDelay)
      .FIELD(superSugarRushAnimationDelay)
      .FIELD(speedOverDistance)
      .FIELD(stockPileAdjustmentVelocity)
      .FIELD(cardRemovedVfx);
}
COMPONENT(StockPileController);

void StockPileController::Init(DuvedodozSimulator& /*simulator*/) {
  // Leftovers of an earlier game are dropped here, and the onFinished callbacks of its arrivals go
  // without being called.
  arrivals.clear();
  objectsToShiftToPosition.clear();
  endGameSequenceStarted = false;
  Listen<&StockPileController::OnWarnCards>(this);
  Listen<&StockPileController::OnCardDrawn>(this);
  Listen<&StockPileController::OnCardsAdded>(this);
  Listen<&StockPileController::OnCardsRemoved>(this);
  Listen<&StockPileController::OnCardModified>(this);
  Listen<&StockPileController::OnUndoCardDrawn>(this);
  Listen<&StockPileController::OnUndoCardsAdded>(this);
  Listen<&StockPileController::OnUndoCardsRemoved>(this);
}

void StockPileController::OnDestroyed() {
  arrivals.clear();
}

// The lesson flag decides alone unless a wildcard tops the discard pile. With a wildcard there,
// the stock is locked while an enabled hold slot is empty or a top card of the tableau can be
// played. For example, with a full hold slot, a wildcard from the user's inventory and just a
// ColorBombCard on top of the tableau, canBePlayed fails and the stock is open.
bool StockPileController::IsLocked() const {
  const DuvedodozSimulator& game = Simulator();
  const auto wildcard = Cast<Wildcard>(game.DiscardPile().TopCard());
  if (isLockedForLesson || !wildcard) return isLockedForLesson;
  const auto canBePlayed = [&](const CardPtr& card) {
    return game.TakesATap(card) && !(wildcard->UserInventoryCard() && refusedMeanwhile.Has(card->Type()));
  };
  return (game.HoldSlot().IsEnabled() && game.HoldSlot().IsEmpty()) || game.Tableau().FindOnTop(canBePlayed);
}

void StockPileController::TakeTap(const Ref<CardController>& card) {
  // The lock is checked before HasStarted, so a locked stock refuses a tap even before the game
  // starts, while an unlocked one ignores it silently.
  if (IsLocked()) return RefuseTap();
  if (Simulator().HasStarted() && IsUncovered(*card)) EventBus().Publish(CardInDeckClickedEvent{true, card});
}

// The top card shakes.
void StockPileController::RefuseTap() {
  // An empty pile has no card to shake, but the sound and the event still go out.
  if (const Ref<CardController> top = TopCardController()) {
    top->PlayAnimation(top->Card()->IsFacingUp() ? CardAnimationId::CantMove : CardAnimationId::CantMoveFlipped);
  }
  AudioEvents::TutorialWrongMove.Trigger();
  EventBus().Publish(LockedStockPileClickedEvent{});
}

Ref<CardController> StockPileController::TopCardController() const {
  return Mat().TryGetCardController(Simulator().StockPile().TopCard());
}

// The rules may be ahead of what is shown: they have drawn the card already, or have put others on it that are yet to
// come.
bool StockPileController::IsUncovered(const CardController& card) const {
  const rules::StockPile& pile = Simulator().StockPile();
  const int index = IndexOf(card.Card());
  const auto liesOnIt = [this](const CardPtr& above) {
    const Ref<CardController> controller = Mat().TryGetCardController(above);
    return controller && !IsArriving(*controller);
  };
  // A drawn card has index -1 and counts as uncovered. Without that test the search would begin at
  // the bottom card and find the whole pile lying on it. In a pile of five, the card at index 3 is
  // uncovered as long as the one at index 4 has no controller yet or is still arriving.
  return index < 0 || std::none_of(pile.begin() + index + 1, pile.end(), liesOnIt);
}

// Answers -1 for a card that is not in the pile. PositionInRow takes that as one place beyond the
// bottom card.
int StockPileController::IndexOf(CardRef card) const {
  const rules::StockPile& pile = Simulator().StockPile();
  const auto found = std::ranges::find_if(pile, [card](const CardPtr& each) { return AreSameCard(each, card); });
  return found != pile.end() ? static_cast<int>(found - pile.begin()) : -1;
}

// The top card always lies one step left of the anchor.
Vec3 StockPileController::PositionInRow(int cardIndex, int count) const {
  // Squeezes the gap once the row would exceed maxRowLength. With a distance of 1 and a maximum of
  // 100, 101 cards still lie 1 apart, and 201 cards lie 100 / 200 = 0.5 apart. The inner maximum
  // keeps a row of one or no cards from dividing by zero.
  const float gap = std::min(stockPileCardDistance, maxRowLength / static_cast<float>(std::max(count - 1, 1)));
  const auto cardsAbove = static_cast<float>(count - 1 - cardIndex);
  // With three cards 1 apart, index 0 lies 1 + 2 = 3 left of the anchor and index 2 lies 1 left.
  // An index past the end gives the anchor itself.
  const float toTheLeft = cardsAbove < 0 ? 0 : stockPileCardDistance + gap * cardsAbove;
  return container->ToWorld({-toTheLeft, 0, 0});
}

// Counts the cards that the rules hold, including those not shown yet, whereas
// ShiftCardsToExpectedPosition counts the cards in the shown row. The two can differ until all
// have come in. The result is in world space.
Vec3 StockPileController::GetLocalPositionInStockPile(int cardIndex) const {
  return PositionInRow(cardIndex, Simulator().StockPile().Count());
}

Vec3 StockPileController::GetTopPositionInStockpile() const {
  return container->Position();
}

bool StockPileController::IsOnTheTopPlace(Vec3 point) const {
  // The top card's middle is at -stockPileCardDistance on the local x axis, so adding the distance
  // moves it to zero. The card lies flat, hence its size.y is measured along z, and the height of
  // the point does not matter.
  const Vec3 fromItsMiddle = glm::abs(container->ToLocal(point) + Vec3(stockPileCardDistance, 0, 0));
  return fromItsMiddle.x < CardView::size.x / 2 && fromItsMiddle.z < CardView::size.y / 2;
}

Vec3 StockPileController::GetPositionInStockpile(CardRef card) const {
  return GetLocalPositionInStockPile(IndexOf(card));
}

// A card that belongs under others comes down beside the row, and slides in from there.
Vec3 StockPileController::GetLandingPosition(CardRef card) const {
  // Other cards come down one card width left of the bottom card's place. Once landed they belong
  // to the row, and the frame update slides them in.
  if (AreSameCard(card, Simulator().StockPile().TopCard())) return GetPositionInStockpile(card);
  return container->ToWorld(container->ToLocal(GetLocalPositionInStockPile(0)) - Vec3(CardView::size.x, 0, 0));
}

Quat StockPileController::GetCardRotation() const {
  return FromEuler({0, 0, stockPileCardRotation});
}

// The card must already be in the pile of the rules, or its pile index becomes -1. Stack later
// replaces that index with the card's place in the shown row.
void StockPileController::SetTopCardLayer(CardController& controller) const {
  controller.View().SetRotation(GetCardRotation());
  controller.SetMatLayer(0);
  controller.View().SetPileIndex(IndexOf(controller.Card()));
}

// Cards that are still on their way in from elsewhere have no place in it yet.
std::vector<Ref<CardController>> StockPileController::CardsInRow() const {
  std::vector<Ref<CardController>> row;
  for (const CardPtr& card : Simulator().StockPile()) {
    const Ref<CardController> controller = Mat().TryGetCardController(card);
    if (controller && controller->MatLocation() == CardMatLocation::StockPile) row.push_back(controller);
  }
  return row;
}

void StockPileController::MoveCardToPile(CardRef card, const Ref<CardController>& controller, float duration,
                                         Easing easing) {
  if (!controller) return;
  SetTopCardLayer(*controller);
  Transform& place = controller->Place();
  // Earlier tweens on this transform must end first, or they would pull against the three started
  // below.
  Tweens::KillOf(place, true);
  // The new parent comes before the turn, because noRotation is meant relative to the container.
  place.Owner().SetParent(&container->Owner());
  Tweens::Scale(place, 1, duration).Ease(easing);
  Tweens::TurnLocal(place, noRotation, duration).Ease(easing);
  // The target is fixed when the flight starts. The location changes on landing, so until then
  // CardsInRow passes the card over and the row does not drag at it in flight. Changes to the row
  // in the meantime are made up by sliding afterwards.
  Tweens::Move(place, GetLandingPosition(card), duration).Ease(easing).Then([landed = controller.Get()] {
    landed->SetMatLocation(CardMatLocation::StockPile);
    landed->View().SetIsClickable(true);
  });
}

void StockPileController::AddObjectToShiftToPosition(Ref<SceneObject> object, Vec3 target) {
  // An object has at most one entry, so a new target replaces the old one instead of competing
  // with it.
  StopShifting(*object);
  objectsToShiftToPosition.emplace_back(std::move(object), target);
}

void StockPileController::StopShifting(const SceneObject& object) {
  std::erase_if(objectsToShiftToPosition, [&](const auto& entry) { return entry.first.Get() == &object; });
}

bool StockPileController::IsBeingShifted(const SceneObject& object) const {
  return std::ranges::any_of(objectsToShiftToPosition, [&](const auto& entry) { return entry.first.Get() == &object; });
}

void StockPileController::OnUpdate(float seconds) {
  if (!Mat().HasGame()) return;
  // Arrivals are finished before the end game check, so their callbacks still run during the
  // payout. The row is read after this and sees the result.
  FinishArrivals();
  if (endGameSequenceStarted) return;
  const std::vector<Ref<CardController>> row = CardsInRow();
  Stack(row);
  if (!Simulator().HasStarted()) return;
  ShiftObjectsToExpectedPosition(seconds);
  // Event stalling holds back the cards of the row, but not the objects shifted above.
  if (!Mat().Stalling().IsEventStallingActivated()) ShiftCardsToExpectedPosition(row, seconds);
}

void StockPileController::Stack(const std::vector<Ref<CardController>>& row) const {
  // Together they cast the shadow of one.
  const float shadowInsideRow = 1.0f / static_cast<float>(std::clamp<size_t>(row.size(), 1, 12));
  for (size_t index = 0; index < row.size(); ++index) {
    CardView& view = row[index]->View();
    view.SetPileIndex(static_cast<int>(index));
    view.SetShadowStrength(index == 0 || IsArriving(*row[index]) ? 1 : shadowInsideRow);
  }
}

void StockPileController::ShiftObjectsToExpectedPosition(float seconds) {
  // The predicate does the moving as well as the choosing: it slides each object once per frame
  // and drops the entry when the object has arrived or no longer exists.
  std::erase_if(objectsToShiftToPosition,
                [&](const auto& entry) { return !entry.first || Slide(entry.first->Place(), entry.second, seconds); });
}

// The row makes room while new cards fly in, which find their own way.
void StockPileController::ShiftCardsToExpectedPosition(const std::vector<Ref<CardController>>& row, float seconds) {
  const auto count = static_cast<int>(row.size());
  for (int index = 0; index < count; ++index) {
    const CardController& card = *row[index];
    // Skipped cards still count in the row, which is what opens the gap they will fill.
    if (!IsArriving(card) && !IsBeingShifted(card.Owner())) Slide(card.Place(), PositionInRow(index, count), seconds);
  }
}

bool StockPileController::Slide(Transform& place, Vec3 target, float seconds) const {
  const Vec3 position = place.Position();
  const Vec3 way = (target - position) * onThePlane;
  const float distance = glm::length(way);
  // With a velocity of 50, a curve value of 1 and a frame of 0.02 seconds, the step is 1. A card 3
  // away moves a third of its way, and one 0.9 away goes right to its target instead of
  // overshooting.
  const float step = stockPileAdjustmentVelocity * speedOverDistance.At(distance) * seconds;
  const bool arrives = distance <= std::max(step, cardStopMovingDistanceThreshold);
  // If the card has not arrived, its distance is above the threshold, so the division is never by
  // zero.
  if (distance > 0) place.SetPosition(position + (arrives ? way : way * (step / distance)));
  if (!arrives) Rest::Disturb();
  return arrives;
}

bool StockPileController::IsSliding() const {
  // OnUpdate stops sliding cards once the end game sequence has started, so a distance left over
  // then would keep this true for good.
  if (endGameSequenceStarted) return false;
  const std::vector<Ref<CardController>> row = CardsInRow();
  const auto count = static_cast<int>(row.size());
  for (int index = 0; index < count; ++index) {
    const Vec3 way = (PositionInRow(index, count) - row[index]->Place().Position()) * onThePlane;
    // Measures the distances afresh instead of keeping a flag, so a change in the row shows at
    // once, before the next update has moved a card.
    if (glm::length(way) > cardStopMovingDistanceThreshold) return true;
  }
  return !objectsToShiftToPosition.empty();
}

// A bomb takes cards from the bottom, but never a booster.
void StockPileController::OnWarnCards(const WarnCardsInStockPileEvent& event) {
  const rules::StockPile& pile = Simulator().StockPile();
  int next = 0;
  // Each entry is a number of cards and a level, and next runs on across entries. Take a regular
  // card at the bottom, a wildcard above it and four regular cards on top, with entries {2, 1} and
  // {1, 2}: index 0 gets level 1, the wildcard at 1 is passed over, index 2 gets level 1 and index
  // 3 gets level 2.
  for (const auto& [count, level] : event.StockPileWarnings) {
    for (int warned = 0; warned < count; ++warned) {
      if (next < pile.Count() && IsBooster(pile[next]->Type())) ++next;
      if (next >= pile.Count()) break;
      const Ref<CardController> card = Mat().TryGetCardController(pile[next]);
      if (!card) {
        framework::Log::Warning("Failed to warn card in stockpile, game object. Failed to get card controller.");
        continue;
      }
      card->View().SetWarningLevel(level);
      ++next;
    }
  }
  // The cards above the last warned one go back to idle, which clears warnings left by an earlier
  // event.
  for (; next < pile.Count(); ++next) {
    if (const Ref<CardController> card = Mat().TryGetCardController(pile[next])) card->View().SetIdle();
  }
}

void StockPileController::OnCardDrawn(const CardDrawnEvent& event) {
  const Ref<CardController> card = Mat().GetCardController(event.Card);
  device::HapticsEvents::Light.Trigger();
  // The flight has to stop before the discard pile starts its own animation on the same card.
  StopFlight(card);
  // It may still be flying in from a plus card.
  card->SetMatLocation(CardMatLocation::StockPile);
  // A card cut off in flight may not have been made clickable yet.
  card->View().SetIsClickable(true);
  card->FlipCard(true, false);
  card->View().SetIdle();
  Mat().DiscardPile().AnimatePush(card);
}

void StockPileController::OnUndoCardDrawn(const Undo<CardDrawnEvent>& undo) {
  const Ref<CardController> card = Mat().GetCardController(undo.Event.Card);
  AudioEvents::UndoCardDrawn.Trigger();
  device::HapticsEvents::Light.Trigger();
  // The last index has no cards above it, so this is the place one step left of the anchor.
  const Vec3 onTop = GetLocalPositionInStockPile(Simulator().StockPile().Count() - 1);
  Mat().DiscardPile().AnimatePop(card, CardMatLocation::StockPile, onTop, GetCardRotation());
  card->FlipCard(false, false);
  SetTopCardLayer(*card);
}

void StockPileController::OnCardsAdded(const CardsAddedToStockPileEvent& event) {
  // Handed on with the cards rather than called here, so the event goes out when their arrival is
  // over.
  const auto done = [this] { Simulator().EventBus().Publish(CardsAddedToStockpileAnimFinishedEvent{}); };
  if (event.HasCardsWithOrigin(CardRewardOrigin::Streaks)) {
    AudioEvents::CardsRewarded.Trigger();
    InstantiateCardsWithIntroAnimation(event.CardsWithOrigin(CardRewardOrigin::Streaks),
                                       CardAnimationId::CardRewardedFromStreak, done);
  } else if (event.HasCardsWithOrigin(CardRewardOrigin::Egp)) {
    InstantiateCardsWithIntroAnimation(event.CardsWithOrigin(CardRewardOrigin::Egp), CardAnimationId::CantMoveFlipped,
                                       done);
  } else {
    // Cards of other origins slide in without the finishing event.
    InstantiateCardsNoIntro(event.Cards);
  }
}

void StockPileController::OnUndoCardsAdded(const Undo<CardsAddedToStockPileEvent>& undo) {
  for (const CardPtr& added : undo.Event.Cards) {
    const Ref<CardController> card = Mat().TryGetCardController(added);
    // An arrival holds the controller and its flight, so it must let go before the controller is
    // destroyed.
    if (card) StopFlight(card);
    Mat().DestroyCardController(card);
  }
}

void StockPileController::OnCardsRemoved(const CardsRemovedFromStockPileEvent& event) {
  for (const CardPtr& removed : event.Cards) {
    const Ref<CardController> card = Mat().GetCardController(removed);
    StopFlight(card);
    // The position is read while the view still exists, and from its animation transform, so the
    // effect appears where the card is seen.
    Mat().ShowEffect(cardRemovedVfx, card->View().LocalAnimationTransform().Position());
    AudioEvents::BombCardStockPileExplode.Trigger();
    Mat().DestroyCardController(card);
  }
}

void StockPileController::OnUndoCardsRemoved(const Undo<CardsRemovedFromStockPileEvent>& undo) {
  // The old controllers were destroyed on removal, so the cards come back with new ones.
  InstantiateCardsNoIntro(undo.Event.Cards);
}

void StockPileController::OnCardModified(const CardModifiedEvent& event) {
  // A card that is not shown is skipped.
  if (const Ref<CardController> card = Mat().TryGetCardController(event.Card)) card->View().UpdateFront(*event.Card);
}

}  // namespace board
