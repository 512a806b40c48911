/*
 * Runs the lollipop booster from the offer to the blow. Simulator events drive what is seen: a
 * ready card is offered, a played one flies to the pile and lights up its targets, and a used one
 * launches the slam effect. Taps go the other way, from OnTapWhileActive into the simulator, whose
 * events then bring the spot up to date. While the slam is on its way the simulator's events are
 * stalled, and AwaitHit lets them go on at the hit.
 */
#include "hud/spots/mat_lollipop_controller.h"

#include "board/mat/mat_controller.h"
#include "board/piles/mat_hold_card_controller.h"
#include "board/scenery/camera_shake.h"
#include "contracts/audio/audio_events.h"
#include "contracts/session/control_events.h"
#include "engine/animation/timeline.h"
#include "engine/animation/tween.h"
#include "engine/core/registry.h"
#include "engine/drawing/camera.h"
#include "rules/cards/lollipop_card.h"
#include "rules/simulator/duvedodoz_simulator.h"
#include "rules/special/linked/linked_blocker_card.h"
#include "ui/animation/cuedeck_extensions.h"

namespace hud {
namespace {

using namespace board;
using namespace engine;
using namespace rules;
namespace AudioEvents = audio::AudioEvents;

// Being in this set is not enough: CanTake also asks where the card lies and, for some types,
// about its blocker.
constexpr CardTypes destroyableTypes =
    rankedCardTypes | CardTypes{CardType::SuitCard, CardType::MysteryCard,    CardType::HoldSlotSquatterCard,
                                CardType::LockCard, CardType::SodaCannonCard, CardType::HoldSlotGateCard};
// A tap on these is an ordinary move, and the hammer goes on waiting.
constexpr CardTypes typesPlayedAsUsual{CardType::PlusCard, CardType::KeyCard, CardType::UfoRepairCard};

// The slam's flight takes this long, but the hit is timed by the timeline's marker, so the two
// have to be tuned together.
constexpr float travelSeconds = 0.5f;
constexpr float effectSeconds = 5;
constexpr float shakeSeconds = 0.12f;
constexpr Vec3 justAbove{0, 0.1f, 0};

Vec3 PlaceOf(const CardController& card) {
  return card.View().LocalAnimationTransform().Position();
}

}  // namespace

DESCRIBE(MatLollipopController) {
  type.From<BoosterSpot>().FIELD(lollipopSlamAnimationPath).FIELD(hammerHitVfxPath);
}
COMPONENT(MatLollipopController);

void MatLollipopController::Init(DuvedodozSimulator& simulator) {
  BoosterSpot::Init(simulator);
  Listen<LollipopReadyToBePlayedEvent>([this](const LollipopReadyToBePlayedEvent& event) {
    AudioEvents::LollipopCardFliesIn.Trigger();
    Offer(event.Lollipop);
  });
  Listen<Undo<LollipopReadyToBePlayedEvent>>(
      [this](const Undo<LollipopReadyToBePlayedEvent>& undo) { TakeBackOffer(undo.Event.Lollipop); });
  Listen<&MatLollipopController::OnPlayed>(this);
  Listen<&MatLollipopController::OnPlayUndone>(this);
  Listen<&MatLollipopController::OnUsed>(this);
}

// What the player has done since, such as buying cards, would be undone in its place.
void MatLollipopController::CancelLollipop() {
  if (!Simulator().LastActionIsPlayALollipop()) return PlayCantMoveAnimation(*CurrentCard());
  Interrupt();
}

void MatLollipopController::OnPlayed(const LollipopCardPlayedEvent& event) {
  AudioEvents::LollipopCardFliesIn.Trigger();
  FlyToPile(event.LollipopCard);
  SetActive(true);
  HighlightTargets();
}

void MatLollipopController::OnPlayUndone(const Undo<LollipopCardPlayedEvent>& undo) {
  AudioEvents::LollipopCardFliesOut.Trigger();
  // The spot goes inactive through FollowTheTable, once the card is off the pile.
  FlyBack(undo.Event.LollipopCard);
}

void MatLollipopController::FollowTheTable() {
  // The state is read from the pile and not kept by counting events, so if an undo puts a used
  // hammer back on top, the spot is active again.
  SetActive(IsOnTopOfPile(Current()));
  IsActive() ? HighlightTargets() : StopHighlightingTargets();
}

void MatLollipopController::OnUsed(const LollipopCardUsedEvent& event) {
  // The spot lets go before the slam begins, so that a tap during the flight is not taken for
  // another blow.
  StopHighlightingTargets();
  SetActive(false);
  // Without a card it hits the squatter in the hold slot.
  const Vec3 target = event.CardToDestroy ? PlaceOf(*Mat().GetCardController(event.CardToDestroy))
                                          : Mat().HoldCard().GetContainerPosition();
  const Vec3 start = PlaceOf(*Mat().GetCardController(event.LollipopCard));
  // The effect starts at the hammer's card and ends 0.1 above the target. With a marker at 0.6 s,
  // say, it arrives after 0.5 s and strikes a tenth of a second later.
  const Ref<SceneObject> slam = Mat().ShowEffect(lollipopSlamAnimationPath, start, effectSeconds);
  Tweens::Move(slam->Place(), target + justAbove, travelSeconds).Ease(Easing::Linear);
  Timeline& timeline = *slam->Get<Timeline>();
  timeline.Play();
  const auto hitTime = static_cast<float>(ui::GetMarker(timeline, 0).time);
  // Stalling begins here, while the arguments are made, and ends with hold.Dispose() in AwaitHit.
  Start(AwaitHit(hitTime, event.CardToDestroy, Mat().Stalling().StartStallingSimulatorEvents()));
}

// target and hold are taken by value because the routine outlives the call to OnUsed, whose event
// may be gone when the wait is over.
base::Routine MatLollipopController::AwaitHit(float seconds, CardPtr target, base::Subscription hold) {
  co_yield Wait::Seconds(seconds);
  Mat().MatCamera().Get<CameraShake>()->RegisterShakeDurationCompleteCallback(shakeSeconds);
  ShowHitOnPartner(target);
  // Comes last, so that the shake and the partner's hit effect have started before the held events
  // go on.
  hold.Dispose();
}

// A hasty move may have taken the partner away before the hammer is down.
void MatLollipopController::ShowHitOnPartner(CardRef target) {
  const auto* linked = As<LinkedBlockerCard>(target);
  if (!linked) return;
  if (const Ref<CardController> partner = Mat().TryGetCardController(linked->GetConnectedCard(true))) {
    Mat().ShowEffect(hammerHitVfxPath, PlaceOf(*partner), effectSeconds);
  }
}

bool MatLollipopController::CanTake(const CardController& target) const {
  const CardPtr& card = target.Card();
  const bool isHeld = AreSameCard(card, Simulator().HoldSlot().CurrentlyHeldCard());
  // A held card counts as reachable, just like one on top of the tableau.
  if (!destroyableTypes.Has(card->Type()) || !(isHeld || Simulator().Tableau().IsOnTop(card))) return false;
  if (const auto* linked = As<LinkedBlockerCard>(card)) {
    // One half of a linked pair can be smashed when its blocker is inactive and the connected card
    // lies on top.
    return !linked->IsBlockerActive() && linked->IsConnectedCardOnTop();
  }
  // A gate card is a target only while it has an active blocker; the other types pass without that
  // question.
  return card->Type() != CardType::HoldSlotGateCard || HasActiveBlocker(card);
}

bool MatLollipopController::IsWorthPointingOut(const Cards& cardsLeftToWin) const {
  // The size is tested first, so an empty list is not indexed. One MysteryCard left gives true,
  // one RegularCard gives false; that last case is left to the wildcard.
  return cardsLeftToWin.size() == 1 && cardsLeftToWin[0]->Type() != CardType::RegularCard;
}

void MatLollipopController::OnTapWhileActive(const Ref<CardController>& found) {
  const CardPtr card = found->Card();
  const CardMatLocation location = found->MatLocation();
  // The order of the branches matters: the hammer's own card is recognised first, and a card that
  // it can take comes before an ordinary move. A card that fits no branch, such as a covered
  // ranked one, is ignored without a sound.
  if (found == CurrentCard()) {
    CancelLollipop();
  } else if (CanTake(*found)) {
    Simulator().UseALollipopCard(Cast<LollipopCard>(Current()), card, location == CardMatLocation::HoldSpot);
  } else if (location == CardMatLocation::Tableau && typesPlayedAsUsual.Has(card->Type())) {
    EventBus().Publish(CardInTableauClickedEvent{true, found});
  } else if (Simulator().Tableau().IsOnTop(card)) {
    PlayCantMoveAnimation(*found);
  }
}

void MatLollipopController::OnMatTapWhileActive() {
  CancelLollipop();
}

void MatLollipopController::AnnounceInPlace() {
  EventBus().Publish(session::LollipopInPlaceEvent{});
}

void MatLollipopController::PlayCantMoveAnimation(CardController& card) {
  card.PlayAnimation(CardAnimationId::CantMove);
  AudioEvents::CannotPlayACard.Trigger();
}

}  // namespace hud
