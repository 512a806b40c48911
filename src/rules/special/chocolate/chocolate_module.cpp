/*
 * Listens for cards that leave the tableau or change their face, and melts at most one chocolate
 * for each. The list starts in order from the left; chocolates that are added later, or brought
 * back by an undo, join at its end. The melting itself runs as an action on the card.
 */
#include "rules/special/chocolate/chocolate_module.h"

#include "rules/actions/trigger_blocker_simulator_action.h"
#include "rules/special/flying/flying_cards.h"
#include "rules/special/suit/suit_card.h"

namespace rules {

ChocolateModule::ChocolateModule(DuvedodozSimulator& simulator) : SimulatorModule(simulator) {
  On<RegularCardClearedEvent>(
      [this](const RegularCardClearedEvent& cleared) { Melt(cleared.Card, cleared.CardsOnTopBeforeCardCleared); });
  On<SuitCardClearedEvent>(
      [this](const SuitCardClearedEvent& cleared) { Melt(cleared.Card, cleared.CardsOnTopBeforeCardCleared.Get()); });
  On<CardsAddedToTableauEvent>([this](const CardsAddedToTableauEvent& added) {
    for (const CardPtr& card : added.GeneratedCards()) Join(card);
  });
  On<CardDestroyedEvent>([this](const CardDestroyedEvent& destroyed) {
    // Taken off the list first, so that a destroyed chocolate cannot be picked to melt by its own
    // suit.
    std::erase(chocolates, destroyed.Card);
    Melt(destroyed.Card, destroyed.CardsOnTopBeforeCardCleared);
  });
  OnUndo<CardDestroyedEvent>([this](const CardDestroyedEvent& destroyed) { Join(destroyed.Card); });
  On<CardRankAndSuitChangedEvent>([this](const CardRankAndSuitChangedEvent& changed) {
    if (Is<FlyingBlockerCard>(changed.Card))
      Melt(changed.Card, changed.CardsOnTopBeforeCardCleared.Get(), changed.Suit);
  });
}

bool ChocolateModule::IsAnyChocoBlockerActive() const {
  return std::ranges::any_of(chocolates, HasActiveBlocker);
}

void ChocolateModule::Join(const CardPtr& card) {
  const auto chocolate = Cast<ChocolateBlockerCard>(card);
  // The check for duplicates keeps a chocolate that is still listed from being entered twice.
  if (chocolate && std::ranges::count(chocolates, chocolate) == 0) chocolates.push_back(chocolate);
}

void ChocolateModule::Melt(const CardPtr& card, const Cards& cardsOnTop, std::optional<CardSuit> suit) {
  // The first match in list order wins: with two hearts chocolates uncovered, one heart melts only
  // the earlier. A chocolate missing from cardsOnTop stays, even when its suit matches.
  const auto melting = std::ranges::find_if(chocolates, [&](const auto& chocolate) {
    const bool isTriggered = suit ? chocolate->IsTriggeredBy(*suit) : chocolate->IsTriggeredBy(card);
    return isTriggered && std::count(cardsOnTop.begin(), cardsOnTop.end(), chocolate) > 0;
  });
  if (melting != chocolates.end()) Run<TriggerBlockerSimulatorAction>(*melting, BlockerHit{card});
}

}  // namespace rules
