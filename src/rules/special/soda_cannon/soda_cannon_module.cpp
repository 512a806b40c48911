/*
 * Drives the cannons from game events. Cleared and destroyed cards go to CountDown, which lowers
 * the counters of matching cannons, spawns the uncovered ones and, unless told to wait, fires one
 * that is due. Events that end a longer effect call FireNextDueCannon to catch up on the shots
 * held back meanwhile. The list of cannons and the isActivating flag are the state shared between
 * events.
 */
#include "rules/special/soda_cannon/soda_cannon_module.h"

#include "rules/actions/trigger_blocker_simulator_action.h"
#include "rules/special/all_cards.h"
#include "rules/special/soda_cannon/activate_soda_cannon_simulator_action.h"
#include "rules/special/soda_cannon/spawn_soda_cannon_simulator_action.h"

namespace rules {

namespace {

bool IsUfoOrColorBomb(CardRef card) {
  return Is<UfoCard>(card) || Is<ColorBombCard>(card);
}

}  // namespace

SodaCannonModule::SodaCannonModule(DuvedodozSimulator& simulator) : SimulatorModule(simulator) {
  // Sticky hands and linked cards count at once, but the shot waits for the hand's
  // CardActivatedEvent or for LinkedCardsClearedEvent.
  On<RegularCardClearedEvent>([this](const RegularCardClearedEvent& cleared) {
    CountDown(cleared.Card, cleared.Card->Color(),
              Is<StickyHandCard>(cleared.Card) || Is<LinkedBlockerCard>(cleared.Card));
  });
  On<SuitCardClearedEvent>(
      [this](const SuitCardClearedEvent& cleared) { CountDown(cleared.Card, cleared.Card->Color(), false); });
  // Also when a hammer has set it off.
  On<SodaCannonActivatingEvent>([this] { isActivating = true; });
  On<CardDestroyedEvent>([this](const CardDestroyedEvent& destroyed) { OnCardDestroyed(destroyed); });
  OnUndo<CardDestroyedEvent>([this](const CardDestroyedEvent& destroyed) {
    if (const auto cannon = Cast<SodaCannonCard>(destroyed.Card)) cannons.push_back(cannon);
  });
  // A flying card counts by the colour of the suit that the event carries.
  On<CardRankAndSuitChangedEvent>([this](const CardRankAndSuitChangedEvent& changed) {
    if (Is<FlyingBlockerCard>(changed.Card)) CountDown(changed.Card, GetColor(changed.Suit), false);
  });
  On<CardActivatedEvent>([this](const CardActivatedEvent& activated) {
    Is<StickyHandCard>(activated.Card) ? FireNextDueCannon() : Spawn();
  });
  On<LinkedCardsClearedEvent>([this] { FireNextDueCannon(); });
  On<PlusCardClearedEvent>([this](const PlusCardClearedEvent& cleared) {
    if (Is<HoldSlotSquatterCard>(cleared.ClearedCard)) Spawn();
  });
  On<CardConsumedFromDiscardPileEvent>([this](const CardConsumedFromDiscardPileEvent& consumed) {
    if (IsUfoOrColorBomb(consumed.CardToConsume)) FireNextDueCannon();
  });
}

Rect SodaCannonModule::GetAreaOfEffectRect(framework::Float2 position, CardDirection direction) {
  constexpr float width = Tableau::TableauSize.Width;
  // A shot to the left ends at the cannon's X, and one in another direction starts there. The band
  // is centred on its Y: with Y 5 and a height of 2 it would begin at 4.
  const float left = direction == CardDirection::Left ? position.X - width : position.X;
  return {left, position.Y - areaOfEffectHeight / 2, width, areaOfEffectHeight};
}

void SodaCannonModule::OnCardDestroyed(const CardDestroyedEvent& destroyed) {
  if (Is<SodaCannonCard>(destroyed.Card)) {
    // The fired cannon leaves the list and the flag is dropped before the next search, which would
    // otherwise start nothing. This is how several due cannons go off one after another.
    std::erase(cannons, destroyed.Card);
    isActivating = false;
    FireNextDueCannon();
  } else if (IsUfoOrColorBomb(destroyed.Card)) {
    FireNextDueCannon();
  } else if (destroyed.Reason != DestroyCardReason::BombCard) {
    const bool isInBlast =
        destroyed.Reason == DestroyCardReason::UFO || destroyed.Reason == DestroyCardReason::Colorbomb;
    // Cards destroyed by a bomb never get here, so they fill no cannon. Those hit by a UFO or a
    // colour bomb do count, but firing waits until that card is itself destroyed or consumed.
    CountDown(destroyed.Card, ColorOf(destroyed.Card), isInBlast);
  }
}

void SodaCannonModule::CountDown(const CardPtr& card, std::optional<SuitColor> color, bool delayFiring) {
  for (const auto& cannon : cannons) {
    const bool isFilling =
        cannon->Spawned() && !cannon->Activated() && cannon->IsBlockerActive() && tableau.IsOnTop(cannon);
    // A card without a colour passes an empty optional, which equals no cannon's colour, so no
    // counter moves, though spawning and firing still follow.
    if (isFilling && cannon->Color() == color) Run<TriggerBlockerSimulatorAction>(cannon, BlockerHit{card});
  }
  // Spawning comes after the count, so a cannon that spawns here does not count the card that
  // uncovered it.
  Spawn();
  if (!delayFiring) FireNextDueCannon();
}

void SodaCannonModule::Spawn() {
  for (const auto& cannon : cannons) {
    if (!cannon->Spawned() && tableau.IsOnTop(cannon)) Run<SpawnSodaCannonSimulatorAction>(cannon);
  }
}

void SodaCannonModule::FireNextDueCannon() {
  const auto due = std::ranges::find_if(cannons, [this](const auto& cannon) {
    // A counter of 1 that takes a matching card drops to 0 and makes its cannon due, provided
    // nothing covers it.
    return !cannon->Activated() && cannon->Counter() <= 0 && tableau.IsOnTop(cannon);
  });
  if (!isActivating && due != cannons.end()) Run<ActivateSodaCannonSimulatorAction>(*due);
}

}  // namespace rules
