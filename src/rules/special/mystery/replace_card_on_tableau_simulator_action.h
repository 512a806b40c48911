/*
 * Swaps a mystery card for the card inside it and announces this as a destruction, an addition and
 * a replacement. Undo swaps them back and withdraws the first two from the stored event.
 */
#pragma once

#include "rules/actions/simulator_action.h"
#include "rules/special/mystery/mystery_card.h"

namespace rules {

// The hidden card takes a mystery card's slot. A module that it brings in stays when that is undone.
class ReplaceCardOnTableauSimulatorAction final : public TableauCardAction<MysteryCard> {
 public:
  using TableauCardAction::TableauCardAction;

  std::string ToString() const override {
    return fmt::format("{} (Card to clear = {}, Replacement card = {})", Name(), TextOf(card),
                       TextOf(card->HiddenCard()));
  }

 private:
  bool Execute() override {
    // Filled in before the swap, while the mystery card still has a slot to ask for.
    destroyed = {card, tableau.GetSlotIndex(card), DestroyCardReason::MysteryCard, tableau.GetCardsOnTop()};
    tableau.Replace(card, card->HiddenCard());
    // Has to follow the swap, because Init may look at the tableau: a shifter card asks there
    // whether it lies on top.
    card->HiddenCard()->Init(simulator);
    Publish(destroyed);
    Publish(Added());
    Publish(CardReplacedEvent{card, card->HiddenCard()});
    Publish(UpdateCardShadesEvent{});
    return true;
  }

  void OnUndo() override {
    tableau.Replace(card->HiddenCard(), card);
    PublishUndo(destroyed);
    PublishUndo(Added());
    Publish(UpdateCardShadesEvent{});
  }

  // Built from the stored slot, so that doing and undoing name the same card and index.
  CardsAddedToTableauEvent Added() const { return {.CardsAndIndex = {{card->HiddenCard(), destroyed.SlotIndex}}}; }

  CardDestroyedEvent destroyed;
};

}  // namespace rules
