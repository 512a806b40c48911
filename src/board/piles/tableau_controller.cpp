/*
 * Shows the cards of the tableau on their slots, deals them in at the start and shades the covered
 * ones. PlayIntro computes the shades and starts Deal, which creates the cards one after another
 * through DealCard. Later changes arrive as rules events: the handlers create, destroy or move
 * controllers, and ReApplyCardShades works out the shading again from the cards on top. The map
 * cardShades links the two stages, as dealing reads from it and each new shading rebuilds it.
 */
#include "board/piles/tableau_controller.h"

#include <algorithm>
#include <cmath>

#include "base/random.h"
#include "board/mat/mat_controller.h"
#include "board/piles/discard_pile_controller.h"
#include "contracts/audio/audio_events.h"
#include "contracts/device/haptics_events.h"
#include "engine/core/registry.h"
#include "engine/core/time.h"
#include "framework/logging.h"
#include "rules/events/special_card_events.h"
#include "rules/simulator/duvedodoz_simulator.h"

namespace board {
namespace {

using namespace engine;
using namespace rules;
namespace AudioEvents = audio::AudioEvents;

// Counted from the last card dealt, not from the end of its animation.
constexpr float secondsToIntroEndCue = 0.8f;
constexpr float pushOutDistance = 80;

float RandomOffset(float range) {
  return base::NextFloat(base::SharedRandom(), -range, range);
}

}  // namespace

DESCRIBE(TableauController) {
  type.FIELD(container).FIELD(TimeBetweenSpawnedCards).FIELD(RandomInitialPositionRange).FIELD(solidCardRotation);
}
COMPONENT(TableauController);

void TableauController::Init(DuvedodozSimulator& /*simulator*/) {
  // A deal still running from an earlier game would otherwise go on adding its cards to this one.
  StopAll();
  pendingIntroCards = 0;
  Listen<&TableauController::OnCardsAdded>(this);
  Listen<&TableauController::OnUndoCardsAdded>(this);
  Listen<&TableauController::OnCardDestroyed>(this);
  Listen<&TableauController::OnUndoCardDestroyed>(this);
  Listen<&TableauController::OnCardPushedOutOfScreen>(this);
  Listen<&TableauController::OnCardCleared>(this);
  Listen<&TableauController::OnUndoCardCleared>(this);
  // Shades are worked out from the whole tableau, so one handler without event data serves all
  // these events.
  const auto shadeAnew = [this] { ReApplyCardShades(); };
  Listen<PlusCardClearedEvent>(shadeAnew);
  Listen<KeyUsedEvent>(shadeAnew);
  Listen<ClearingCurrencyRewardCardEvent>(shadeAnew);
  Listen<UpdateCardShadesEvent>(shadeAnew);
  // A bomb on a card takes it without asking for new shades.
  Listen<CardDestroyedEvent>(shadeAnew);
  // OnUndoCardDestroyed builds the card without a shade, and this gives it one.
  Listen<Undo<CardDestroyedEvent>>(shadeAnew);
}

Tableau& TableauController::Tableau() const {
  return Simulator().Tableau();
}

void TableauController::PlayIntro() {
  Cards cards = Tableau().GetRemainingCards();
  if (cards.empty()) return;
  pendingIntroCards = static_cast<int>(cards.size());
  AudioEvents::TableauCardEntryAnimationStartedEvent.Trigger();
  // Lower layers are dealt first, and cards of the same layer keep their order.
  std::ranges::stable_sort(cards, {}, [this](const CardPtr& card) { return Tableau().GetSlot(card)->Layer; });
  // Must come before the deal, because DealCard takes each card's shade from the map.
  RecalculateCardShades();
  Start(Deal(std::move(cards)));
}

// Takes the cards by value, as the routine goes on over many frames after PlayIntro has returned.
base::Routine TableauController::Deal(Cards cards) {
  double due = Time::ExactNow();
  co_yield base::nextFrame;
  for (const CardPtr& card : cards) {
    while (Time::ExactNow() < due) co_yield base::nextFrame;
    DealCard(card);
    // Adding to the due time, instead of waiting anew from now, lets the deal catch up after a
    // slow frame. With 0.05 seconds between cards and a frame of 0.12 after the first card, the
    // cards due at 0.05 and 0.10 both come out in that frame, and the next is due at 0.15.
    due += TimeBetweenSpawnedCards;
  }
  co_yield Wait::Seconds(secondsToIntroEndCue);
  AudioEvents::TableauCardEntryAnimationFinishedEvent.Trigger();
}

void TableauController::DealCard(const CardPtr& card) {
  const auto onDone = [this] {
    // Cards without an intro animation report back at once, so they are counted down as well.
    if (--pendingIntroCards == 0) framework::Log::Info("All card intro animations finished");
  };
  InstantiateNewCard(card, Tableau().GetSlotIndex(card), onDone, cardShades[card->Id()],
                     ShouldPlayAnimationOnIntro(card->Type()));
}

Ref<CardController> TableauController::InstantiateNewCard(const CardPtr& card, int index,
                                                          std::function<void()> onAnimationComplete,
                                                          std::optional<CardShade> cardShade, bool playAnimation) {
  const Ref<CardController> controller = Mat().InstantiateNewCard(card, CardMatLocation::Tableau);
  const TableauSlot& slot = Tableau().GetSlot(index);
  // Without a given shade the view keeps the one it has.
  if (cardShade) controller->View().SetShading(*cardShade);
  // Sets the final rotation and layer at once. With an animation, the position is replaced below
  // by the random start, and the animation brings the card back to its slot.
  PlaceOn(*controller, slot);
  const auto finish = [dealt = controller.Get(), onAnimationComplete = std::move(onAnimationComplete)] {
    if (onAnimationComplete) onAnimationComplete();
    dealt->NotifyIntroAnimationFinished();
  };
  if (!playAnimation) {
    // Skipping the animation must still run the callback, or the intro count would never reach
    // zero.
    finish();
    return controller;
  }

  controller->Place().SetPosition(GetRandomStartingPositionAround(GetPosition(slot), RandomInitialPositionRange));
  controller->NotifyIntroAnimationStarts();
  const CardAnimationId intro = card->IsFacingUp() ? CardAnimationId::CardIntro : CardAnimationId::CardIntroFaceDown;
  controller->View().PlayAnimation(intro, {.to = GetPosition(slot), .then = finish});
  return controller;
}

Ref<CardController> TableauController::InstantiateNewCardWithoutAnimation(const CardPtr& card, int index) {
  const Ref<CardController> controller = Mat().InstantiateNewCard(card, CardMatLocation::Tableau);
  PlaceOn(*controller, Tableau().GetSlot(index));
  // Both notices are sent back to back, so the controller goes through the same start and finish
  // as an animated card.
  controller->NotifyIntroAnimationStarts();
  controller->NotifyIntroAnimationFinished();
  return controller;
}

Quat TableauController::GetRotation(const TableauSlot& slot) const {
  // The slot turns the card about the vertical axis, and solidCardRotation adds the same tilt
  // about x to each card.
  return FromEuler({solidCardRotation, slot.Rotation.ToDegrees(), 0});
}

void TableauController::PlaceOn(CardController& controller, const TableauSlot& slot) const {
  controller.Place().SetPosition(GetPosition(slot));
  controller.View().SetRotation(GetRotation(slot));
  controller.SetMatLayer(slot.Layer);
}

Vec3 TableauController::GetRandomStartingPositionAround(Vec3 origin, Vec3 randomRange) {
  origin.x += RandomOffset(randomRange.x);
  origin.y += RandomOffset(randomRange.y);
  origin.z += RandomOffset(randomRange.z);
  return origin;
}

void TableauController::RecalculateCardShades() {
  cardShades.clear();
  for (const CardPtr& card : Tableau().GetCardsOnTop()) Shade(card, CardShade::TopLevelShade());
}

// A card that is as dark already has passed on as much.
void TableauController::Shade(const CardPtr& card, CardShade shade) {
  // A slot below may be empty, and the shade ends there.
  if (!card) return;
  const auto [entry, isNew] = cardShades.try_emplace(card->Id(), shade);
  if (!isNew && entry->second.IsDarkerThan(shade)) return;
  // The entry is not used after this, as the recursion below inserts into the same map.
  entry->second = shade;
  // A card that does not cover passes on its own shade, so what lies beneath looks no darker than
  // the card itself.
  const CardShade passedDown = card->IsCovering() ? shade.NextDarkerShade() : shade;
  for (const int below : Tableau().GetSlot(card)->Below) Shade(Tableau().GetCardAt(below), passedDown);
}

void TableauController::ReApplyCardShades() {
  RecalculateCardShades();
  for (const auto& [id, shade] : cardShades) {
    // During the deal some cards have a shade but no controller yet. They take theirs from the map
    // when they are dealt.
    if (const Ref<CardController> controller = Mat().GetCardController(id)) controller->View().SetShading(shade);
  }
}

void TableauController::OnCardsAdded(const CardsAddedToTableauEvent& event) {
  // Neither way sets a shade on the new cards.
  for (const auto& [card, index] : event.CardsAndIndex) {
    if (event.AnimateNewCards) {
      InstantiateNewCard(card, index);
    } else {
      InstantiateNewCardWithoutAnimation(card, index);
    }
  }
}

void TableauController::OnUndoCardsAdded(const Undo<CardsAddedToTableauEvent>& undo) {
  for (const CardPtr& card : undo.Event.GeneratedCards()) Mat().DestroyCardController(card);
}

void TableauController::OnCardDestroyed(const CardDestroyedEvent& event) {
  if (!IsSilentOnCardDestroyed(event.Card->Type())) AudioEvents::CardDiscardedUndo.Trigger();
  Mat().DestroyCardController(event.Card);
}

void TableauController::OnUndoCardDestroyed(const Undo<CardDestroyedEvent>& undo) {
  const CardType type = undo.Event.Card->Type();
  if (!IsSilentOnUndoCardDestroyed(type, undo.Event.Reason)) AudioEvents::CardDiscardedUndo.Trigger();
  // The controller was destroyed along with the card, so a new one is built on the slot named in
  // the event.
  InstantiateNewCard(undo.Event.Card, undo.Event.SlotIndex, {}, {}, ShouldPlayAnimationOnUndoCardDestroyed(type));
}

void TableauController::OnCardPushedOutOfScreen(const CardPushedOutOfScreenEvent& event) {
  if (!event.SilentMode) AudioEvents::CardDiscarded.Trigger();
  const Ref<CardController> controller = Mat().TryGetCardController(event.Card);
  // The sound has already played by now, so a card that is not shown is still heard leaving.
  if (!controller) return;
  const float angle = Radians(event.AngleInDegrees);
  // The angle turns within the plane of the mat: 0 degrees points along x and 90 along z.
  const Vec3 direction{std::cos(angle), 0, std::sin(angle)};
  CardView& view = controller->View();
  view.PlayAnimation(CardAnimationId::CardPushedOutOfScreen,
                     {.to = view.WorldPosition() + direction * pushOutDistance, .turnTo = FromEuler(direction)});
}

void TableauController::OnCardCleared(const CardClearedEvent& event) {
  Mat().DiscardPile().AnimatePush(Mat().GetCardController(event.Card));
  device::HapticsEvents::Light.Trigger();
  // Shading comes after the push, because cards that lay under the cleared one may now be on top.
  ReApplyCardShades();
}

void TableauController::OnUndoCardCleared(const Undo<CardClearedEvent>& undo) {
  const TableauSlot& slot = Tableau().GetSlot(undo.Event.SlotIndex);
  const Ref<CardController> controller = Mat().GetCardController(undo.Event.Card);
  Mat().DiscardPile().AnimatePop(controller, CardMatLocation::Tableau, GetPosition(slot), GetRotation(slot));
  device::HapticsEvents::Light.Trigger();
  // Back on the tableau, the card needs the layer of its slot again to lie correctly among its
  // neighbours.
  controller->SetMatLayer(slot.Layer);
  // The returned card covers those beneath it once more, so they have to darken again.
  ReApplyCardShades();
}

}  // namespace board
