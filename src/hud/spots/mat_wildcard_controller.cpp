/*
 * Runs the wildcard booster and also lights up the targets of wildcards that come from elsewhere.
 * Simulator events offer the card, send it to the pile or bring it back, and FollowTheTable then
 * sets the state afresh from the top of the pile. Highlighting and activity are separate: a
 * wildcard on top is enough for the first, but the second needs this spot's own card there. The
 * streak events feed a flag that helps to decide whether the waiting card is pointed out.
 */
#include "hud/spots/mat_wildcard_controller.h"

#include "board/mat/mat_controller.h"
#include "contracts/audio/audio_events.h"
#include "contracts/session/control_events.h"
#include "engine/core/registry.h"
#include "rules/cards/wildcard.h"
#include "rules/events/reward_events.h"
#include "rules/simulator/duvedodoz_simulator.h"
#include "rules/special/linked/linked_blocker_card.h"

namespace hud {
namespace {

using namespace board;
using namespace engine;
using namespace rules;

constexpr CardTypes clearableTypes = rankedCardTypes | CardTypes{CardType::SuitCard, CardType::WildCard};
// A tap on these is an ordinary move, and the wildcard goes on waiting.
constexpr CardTypes activatableTypes{CardType::PlusCard, CardType::KeyCard, CardType::MysteryCard,
                                     CardType::UfoRepairCard};

}  // namespace

COMPONENT(MatWildcardController);

void MatWildcardController::Init(DuvedodozSimulator& simulator) {
  BoosterSpot::Init(simulator);
  Listen<&MatWildcardController::OnPlayed>(this);
  Listen<&MatWildcardController::OnPlayUndone>(this);
  Listen<TriggerSwedishFishEvent>([this] { Deactivate(); });
  Listen<WildcardReadyToBePlayedEvent>([this](const WildcardReadyToBePlayedEvent& event) { Offer(event.Wildcard); });
  Listen<Undo<WildcardReadyToBePlayedEvent>>(
      [this](const Undo<WildcardReadyToBePlayedEvent>& undo) { TakeBackOffer(undo.Event.Wildcard); });
  FollowStreak();
}

void MatWildcardController::FollowStreak() {
  // Following starts with a cleared flag, so nothing carries over from an earlier streak.
  streakLacksOneCard = false;
  Listen<StreakChangedEvent>([this](const StreakChangedEvent& event) {
    // True when one more card would complete the streak: with a length of 5, four cards give 5 ==
    // 5 and three give 5 == 4. std::ssize keeps the comparison signed.
    streakLacksOneCard = event.CurrentStreakLength == std::ssize(event.CurrentStreakCards) + 1;
    CheckAndHighlightSelf();
  });
  Listen<StreakCompletedEvent>([this] {
    streakLacksOneCard = false;
    CheckAndHighlightSelf();
  });
}

void MatWildcardController::Deactivate() {
  StopHighlightingTargets();
  SetActive(false);
}

void MatWildcardController::OnPlayed(const WildcardPlayedEvent& event) {
  HighlightTargets();
  if (event.FromWildcardSpot) {
    audio::AudioEvents::WildcardPlayedEvent.Trigger();
    FlyToPile(event.Wildcard);
    SetActive(true);
  }
}

void MatWildcardController::OnPlayUndone(const Undo<WildcardPlayedEvent>& undo) {
  // A wildcard from elsewhere did not set out from this spot, so there is nothing to fly back;
  // FollowTheTable settles its highlights.
  if (!undo.Event.FromWildcardSpot) return;
  audio::AudioEvents::UndoWildcardPlayedEvent.Trigger();
  FlyBack(undo.Event.Wildcard);
}

void MatWildcardController::FollowTheTable() {
  if (!Is<Wildcard>(Simulator().DiscardPile().TopCard())) return Deactivate();
  SetActive(IsOnTopOfPile(Current()));
  HighlightTargets();
}

bool MatWildcardController::CanTake(const CardController& target) const {
  const CardPtr& card = target.Card();
  // Unlike the lollipop, the wildcard takes nothing from the hold slot: the card must be on top of
  // the tableau.
  if (!clearableTypes.Has(card->Type()) || !Simulator().Tableau().IsOnTop(card)) return false;
  if (const auto* linked = As<LinkedBlockerCard>(card)) {
    return !linked->IsBlockerActive() && linked->IsConnectedCardOnTop();
  }
  // A MovingLockCard is refused while its blocker is active; other types are not asked about one
  // here.
  return card->Type() != CardType::MovingLockCard || !HasActiveBlocker(card);
}

bool MatWildcardController::IsWorthPointingOut(const Cards& cardsLeftToWin) const {
  // A streak that lacks one card is reason enough, however many cards are left. Otherwise a single
  // RegularCard must remain, and the size test guards the index.
  return streakLacksOneCard || (cardsLeftToWin.size() == 1 && cardsLeftToWin[0]->Type() == CardType::RegularCard);
}

void MatWildcardController::OnTapWhileActive(const Ref<CardController>& found) {
  if (found == CurrentCard()) {
    // A tap on the wildcard itself asks the simulator to hold; it does not undo the move as a tap
    // on the lollipop does.
    Simulator().Hold();
  } else if (CanTake(*found)) {
    Simulator().UseAWildcard(Cast<Wildcard>(Current()), found->Card());
  } else if (found->MatLocation() == CardMatLocation::Tableau) {
    TapTableau(found);
  }
}

void MatWildcardController::TapTableau(const Ref<CardController>& found) {
  // These types are passed on whether or not they are covered; IsOnTop is asked just for the rest.
  if (activatableTypes.Has(found->Card()->Type())) return EventBus().Publish(CardInTableauClickedEvent{true, found});
  if (Simulator().Tableau().IsOnTop(found->Card())) PlayCantMoveAnimation(*found);
}

void MatWildcardController::OnMatTapWhileActive() {
  // After any other action the tap does nothing, since Interrupt would undo that action and not
  // the wildcard.
  if (Simulator().LastActionIsPlayAWildcard()) Interrupt();
}

void MatWildcardController::AnnounceInPlace() {
  EventBus().Publish(session::WildCardInPlaceEvent{});
}

void MatWildcardController::PlayCantMoveAnimation(CardController& card) {
  card.TriggerCannotPlayCardWithoutToolTip();
}

}  // namespace hud
