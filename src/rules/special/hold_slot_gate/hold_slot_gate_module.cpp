/*
 * Recomputes the gates whenever a card is drawn, held, cleared or destroyed, and after undos. Each
 * gate is asked for the state it is due, and a difference is applied through an undoable action.
 * Afterwards listeners learn whether some gate still matters, and the face-ups of the tableau are
 * fixed.
 */
#include "rules/special/hold_slot_gate/hold_slot_gate_module.h"

#include "rules/special/hold_slot_gate/hold_slot_gate_simulator_action.h"

namespace rules {

HoldSlotGateModule::HoldSlotGateModule(DuvedodozSimulator& simulator) : SimulatorModule(simulator) {
  const auto update = [this] { UpdateGates(); };
  On<CardDrawnEvent>(update);
  OnUndo<CardDrawnEvent>(update);
  On<CardHeldEvent>(update);
  On<CardUnHeldEvent>(update);
  On<CardHeldDestroyedEvent>(update);
  OnUndo<CardHeldDestroyedEvent>(update);
  On<CardUnheldToClearEvent>([this](const CardUnheldToClearEvent& unheld) { unholdToClearCard = unheld.CardToClear; });
  On<CardDestroyedEvent>([this](const CardDestroyedEvent& destroyed) {
    // Destroying a gate only drops it from the list; destroying another card may have uncovered or
    // emptied a gate.
    if (std::erase(gates, destroyed.Card) == 0) UpdateGates();
  });
  OnUndo<CardDestroyedEvent>([this](const CardDestroyedEvent& destroyed) {
    if (const auto gate = Cast<HoldSlotGateCard>(destroyed.Card)) gates.push_back(gate);
    // Forced, because a returning gate may already store the state it is due and would then not be
    // announced.
    UpdateGates(true);
  });
  On<CardClearedEvent>(update);
  OnUndo<CardClearedEvent>(update);
  // An undo may put a key or a flying card back without any of these events.
  On<UndoActionExecutedEvent>([this] {
    // Checked first, since UpdateGates publishes and fixes face-ups even when no gate changes.
    const auto lags = [this](const auto& gate) { return gate->State() != gate->DueState(tableau, holdSlot); };
    if (std::ranges::any_of(gates, lags)) UpdateGates();
  });
}

void HoldSlotGateModule::Start() {
  gates = tableau.GetCardsOfType<HoldSlotGateCard>();
  Publish(HoldSlotGateModuleActiveEvent{true});
}

void HoldSlotGateModule::UpdateGates(bool force) {
  for (const auto& gate : gates) UpdateGate(gate, force);
  const auto matters = [](const auto& gate) { return gate->State() != HoldSlotGateState::Inactive; };
  Publish(HoldSlotGateModuleActiveEvent{std::ranges::any_of(gates, matters)});
  tableau.FixAllFaceUps();
}

void HoldSlotGateModule::UpdateGate(const std::shared_ptr<HoldSlotGateCard>& gate, bool force) {
  const HoldSlotGateState before = gate->State();
  const HoldSlotGateState after = gate->DueState(tableau, holdSlot);
  if (before == after && !force) return;
  Run<HoldSlotGateSimulatorAction>(gate, after);
  // Bringing back the held card to play a card can shut the gate above that very card, so it is
  // passed on to be shown once.
  const bool hasClosed = before == HoldSlotGateState::Unlocked && after == HoldSlotGateState::Locked;
  if (hasClosed && unholdToClearCard) tableau.CheckBelowAndForceFaceUpOnce(gate, unholdToClearCard);
}

}  // namespace rules
