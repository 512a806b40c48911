/*
 * Flies a card to a location by moving its slot: the card keeps its slot index, while that slot
 * takes over the position, rotation and links of the location. Links are stored twice, in Above of
 * the lower slot and Below of the upper one, and the helpers keep the two in step. Execute saves
 * the old face and slot, and OnUndo puts them back and returns the location to the module.
 */
#include "rules/special/flying/flying_card_triggered_simulator_action.h"

namespace rules {

namespace {

bool HasSlot(const std::vector<int>& slots, int slot) {
  return std::ranges::find(slots, slot) != slots.end();
}

void AddSlotOnce(std::vector<int>& slots, int slot) {
  if (!HasSlot(slots, slot)) slots.push_back(slot);
}

}  // namespace

FlyingCardTriggeredSimulatorAction::FlyingCardTriggeredSimulatorAction(DuvedodozSimulator& simulator,
                                                                       std::shared_ptr<FlyingBlockerCard> card,
                                                                       const Cards& otherCardsTriggered,
                                                                       FlyingCardModule& module)
    : TableauCardAction(simulator, std::move(card)), module(module), layout(tableau.OwnLayout()) {
  // Other flying cards from the same hit that are still active are about to leave, so their slots
  // should not shape this landing. They are noted now, while the cards are still in them.
  for (const CardPtr& other : otherCardsTriggered) {
    if (Is<FlyingBlockerCard>(other) && HasActiveBlocker(other)) slotsToIgnore.push_back(tableau.GetSlotIndex(other));
  }
}

bool FlyingCardTriggeredSimulatorAction::Execute() {
  // Without an active blocker there is no flight. Location stays null, which tells OnUndo that
  // there is nothing to restore.
  if (!card->IsBlockerActive()) return true;
  location = module.TakeNextLocation();
  if (!location) return false;
  locationSlot = tableau.GetSlotIndex(location);
  faceBefore = card->GetRankAndSuit();

  // The card is out of the tableau while its slot is rewired, and goes back in only when the links
  // are complete.
  ownSlot = tableau.Remove(card);
  const SlotDefinition& landing = tableau.GetSlot(locationSlot).SlotDefinition;
  card->Land(landing.Rank, landing.Suit);
  MoveSlotOntoLocation();
  tableau.Add(card, ownSlot);

  Publish(FlyingCardTriggeredEvent{card, layout[ownSlot]});
  // Carries the old suit, because the card already shows the new one.
  Publish(CardRankAndSuitChangedEvent{card, faceBefore.Suit, simulator.QueryCardsOnTop()});
  tableau.Remove(location);
  Publish(UpdateCardShadesEvent{});
  return true;
}

void FlyingCardTriggeredSimulatorAction::OnUndo() {
  if (!location) return;
  // Runs Execute backwards: the location returns first, then the card leaves its slot before that
  // slot moves.
  tableau.Add(location, locationSlot);
  tableau.Remove(card);
  MoveSlotBack();
  tableau.Add(card, ownSlot);
  PublishUndo(FlyingCardTriggeredEvent{card, slotBefore});
  card->UndoLanding(faceBefore);
  Publish(UpdateCardShadesEvent{});
  module.ReturnLocation();
}

void FlyingCardTriggeredSimulatorAction::MoveSlotOntoLocation() {
  slotBefore = layout[ownSlot];
  // A copy, since LayOn changes the Above lists of the live layout.
  const TableauSlot target = layout[locationSlot];
  layout[ownSlot].Layer = LandingLayer();
  layout[ownSlot].Position = target.Position;
  layout[ownSlot].Rotation = target.Rotation;

  LiftSlot();
  // Put in first so that the location heads the list. LayOn(locationSlot) then finds it there and
  // adds only the matching Above entry.
  layout[ownSlot].Below.push_back(locationSlot);
  for (const int cover : target.Above) LayOnCoverOfLocation(cover);
  LayOn(locationSlot);
  for (const int below : target.Below) {
    if (!IsIgnored(below)) LayOn(below);
  }
}

void FlyingCardTriggeredSimulatorAction::MoveSlotBack() {
  // The new links must go before the old slot is copied back, as its Below list is what leads to
  // them.
  LiftSlot();
  layout[ownSlot] = slotBefore;
  for (const int below : slotBefore.Below) AddSlotOnce(layout[below].Above, ownSlot);
}

void FlyingCardTriggeredSimulatorAction::LiftSlot() {
  // The exchange empties Below and gives the loop the old list, so both halves of each link
  // disappear.
  for (const int below : std::exchange(layout[ownSlot].Below, {})) std::erase(layout[below].Above, ownSlot);
}

void FlyingCardTriggeredSimulatorAction::LayOn(int slot) {
  AddSlotOnce(layout[slot].Above, ownSlot);
  AddSlotOnce(layout[ownSlot].Below, slot);
}

void FlyingCardTriggeredSimulatorAction::LayOnCoverOfLocation(int slot) {
  // The second test ends the climb at slots already linked, so covers reached by two routes are
  // handled once.
  if (IsIgnored(slot) || HasSlot(layout[slot].Above, ownSlot)) return;
  // Linked before the loop, so that the Above list being walked does not grow under it.
  LayOn(slot);
  for (const int next : layout[slot].Above) {
    // Climbs only through cards that cover the location too. If slots 4 and 9 both cover it and 9
    // lies on 4, the card is laid on 4 and then on 9.
    if (HasSlot(layout[locationSlot].Above, next)) LayOnCoverOfLocation(next);
  }
}

// One above the highest card that overlaps the location; 0 when there is none.
int FlyingCardTriggeredSimulatorAction::LandingLayer() const {
  int layer = 0;
  const auto clear = [&](int slot) {
    const CardPtr& other = tableau.GetCardAt(slot);
    // Neighbours on layers 4 and 6 give 7. Empty slots and other locations do not raise the card.
    if (other && !Is<FlyingLocationCard>(other)) layer = std::max(layer, layout[slot].Layer + 1);
  };
  for (const int above : layout[locationSlot].Above) {
    if (!IsIgnored(above)) clear(above);
  }
  for (const int below : layout[locationSlot].Below) clear(below);
  return layer;
}

bool FlyingCardTriggeredSimulatorAction::IsIgnored(int slot) const {
  // The card may itself have covered the location before the flight, and must not be laid on its
  // own slot.
  return slot == ownSlot || HasSlot(slotsToIgnore, slot);
}

}  // namespace rules
