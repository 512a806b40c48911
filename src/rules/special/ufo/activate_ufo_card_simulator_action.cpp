/*
 * Lets a UFO hit up to three uncovered cards. A booster draws a card first, so the choice already
 * knows what the player has to play on. The hits are prepared and the event, with the targets that
 * will outlast the blast, is published before the first hit changes the tableau.
 */
#include "rules/special/ufo/activate_ufo_card_simulator_action.h"

#include "rules/actions/blast.h"
#include "rules/actions/draw_a_card_simulator_action.h"
#include "rules/special/ufo/ufo_cards.h"

namespace rules {

std::string ActivateUfoCardSimulatorAction::ToString() const {
  return fmt::format("{} (Card = {}, CardsToDestroy = {})", Name(), TextOf(activating.UfoCard),
                     TextOf(activating.DestroyedObjects));
}

bool ActivateUfoCardSimulatorAction::Execute() {
  if (activating.Trigger == UfoTrigger::Booster) Run<DrawACardSimulatorAction>(DrawCardReason::Booster, false);
  activating.DestroyedObjects = ChooseTargets();
  for (const CardPtr& card : activating.DestroyedObjects) {
    if (SurvivesBlast(card)) activating.BlockerOnlyCardIds.insert(card->Id());
  }
  const auto hits =
      CreateBlastActions(simulator, activating.UfoCard, activating.DestroyedObjects, DestroyCardReason::UFO);
  simulator.PublishAndRegisterUndo(activating);
  for (const ActionPtr& hit : hits) simulator.Execute(hit);
  return true;
}

Cards ActivateUfoCardSimulatorAction::ChooseTargets() const {
  constexpr size_t maxTargets = 3;
  // While a UFO tops the discard pile, the next stock card is the one to judge playability by.
  const CardPtr nextToPlayOn = Is<UfoCard>(discardPile.TopCard()) ? stockPile.TopCard() : discardPile.TopCard();
  Cards cards = tableau.GetCardsOnTop();
  std::erase_if(cards, [](const CardPtr& card) { return !UfoCard::CanTrigger(card); });
  // False sorts before true, so cards that can't be played lead. With A and C unplayable and B and
  // D playable, the order is A, C, B, D and the cut keeps A, C, B.
  std::ranges::stable_sort(cards, {},
                           [&](const CardPtr& card) { return simulator.CanBeActivatedOn(card, nextToPlayOn); });
  // Taking the smaller number matters, since resizing beyond the cards found would append null
  // pointers.
  cards.resize(std::min(cards.size(), maxTargets));
  // Chocolate comes first, before the other hits can melt it.
  std::ranges::stable_sort(cards, {}, [](const CardPtr& card) {
    if (card->Type() != CardType::ChocolateCard) return 2;
    return HasActiveBlocker(card) ? 0 : 1;
  });
  return cards;
}

}  // namespace rules
