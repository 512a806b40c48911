/*
 * Works out which state a gate is due and which cards a newly held card would free. Both only read
 * the tableau and the held card; the stored state changes through the module's action.
 */
#include "rules/special/hold_slot_gate/hold_slot_gate_card.h"

#include "rules/cards/clearing_rule.h"
#include "rules/cards/wildcard.h"
#include "rules/special/hold_slot_gate/hold_slot_gate_module.h"

namespace rules {

bool HoldSlotGateCard::CardMatchesColor(CardRef card) const {
  const auto color = ColorOf(card);
  return color ? IsMetBy(condition, *color) : Is<Wildcard>(card);
}

// The order of the checks counts: a covered gate is Blocked whatever is held, and colour matters
// only when a card lies beneath.
HoldSlotGateState HoldSlotGateCard::DueState(const Tableau& tableau, const HoldSlot& holdSlot) const {
  if (!tableau.IsOnTop(*this)) return HoldSlotGateState::Blocked;
  if (tableau.HighestCardBelow(tableau.GetSlotIndex(*this)) < 0) return HoldSlotGateState::Inactive;
  return CardMatchesColor(holdSlot.CurrentlyHeldCard()) ? HoldSlotGateState::Unlocked : HoldSlotGateState::Locked;
}

void HoldSlotGateCard::Init(DuvedodozSimulator& simulator) {
  simulator.GetOrAddModule<HoldSlotGateModule>();
}

Cards GetClearableCardsUnderHoldSlotGates(const Tableau& tableau, CardRef cardToHold) {
  auto opening = tableau.GetCardsOfType<HoldSlotGateCard>();
  std::erase_if(opening,
                [&](const auto& gate) { return !tableau.IsOnTop(gate) || !gate->CardMatchesColor(cardToHold); });
  // Gates that open together do not block each other, so a card under two matching gates is freed,
  // while one matching and one closed gate keep it shut.
  const auto staysInTheWay = [&](int slot) {
    const CardPtr& card = tableau.GetCardAt(slot);
    return card && card->IsCovering() && std::count(opening.begin(), opening.end(), card) == 0;
  };
  Cards freed;
  for (const auto& gate : opening) {
    const int slot = tableau.HighestCardBelow(tableau.GetSlotIndex(gate));
    if (slot >= 0 && std::ranges::none_of(tableau.GetSlot(slot).Above, staysInTheWay))
      freed.push_back(tableau.GetCardAt(slot));
  }
  return freed;
}

}  // namespace rules
