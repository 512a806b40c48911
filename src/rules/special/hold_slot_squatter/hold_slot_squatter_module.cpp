/*
 * Watches for plays that uncover the squatter, then moves it into the hold slot and counts the
 * streak that drives it out. Every state change through Enter pushes the old state onto a history,
 * and Return pops it for undo. Both then switch the hold slot on or off to suit.
 */
#include "rules/special/hold_slot_squatter/hold_slot_squatter_module.h"

#include "rules/special/hold_slot_squatter/hold_slot_squatter_actions.h"

namespace rules {

HoldSlotSquatterModule::HoldSlotSquatterModule(DuvedodozSimulator& simulator) : SimulatorModule(simulator) {
  On<CardActivatedEvent>([this](const CardActivatedEvent& activated) { OnCardActivated(activated.Card->Type()); });
  On<CardDestroyedEvent>([this](const CardDestroyedEvent& destroyed) {
    // The squatter of a mystery card moves in through a delayed action of its own.
    if (destroyed.Card->Type() != CardType::MysteryCard) ClearSquatterAfterClearingCard(false);
  });
  On<RegularCardClearedEvent>([this](const RegularCardClearedEvent& cleared) {
    // Too early for a linked card, whose partner may still cover the squatter;
    // LinkedCardsClearedEvent follows once the pair is dealt with.
    if (!IsLinkedCard(cleared.Card->Type())) ClearSquatterAfterClearingCard(true);
  });
  On<LinkedCardsClearedEvent>([this] { ClearSquatterAfterClearingCard(true); });
  On<PlusCardClearedEvent>([this] { ClearSquatterAfterClearingCard(false); });
  On<StreakChangedEvent>([this](const StreakChangedEvent& streak) { OnStreakChanged(streak); });
  On<StreakCompletedEvent>([this] { Advance(); });
  On<HoldSlotSquatterDestroyEvent>([this] { OnHammered(); });
  Publish(HoldSlotSquatterLoadViewEvent{});
}

void HoldSlotSquatterModule::Start() {
  const auto squatters = tableau.GetCardsOfType<HoldSlotSquatterCard>();
  if (squatters.size() != 1)
    throw base::InvalidOperationError("A level must not have more than one hold-slot squatter");
  squatter = squatters.front();
}

void HoldSlotSquatterModule::ClearSquatterAfterClearingCard(bool isClearedCardOnDiscardPile) {
  if (!tableau.IsOnTop(squatter)) return;
  // Pushes one history entry, which the undo registered below pops, so the two must stay paired.
  Enter(HoldSlotSquatterState::Appeared);
  // The later states go back with the streak's own undo, but not every play that uncovers the squatter is in a streak.
  simulator.RegisterAdditionalUndo([this] { Return(); });
  Run<ClearHoldSlotSquatterCardSimulatorAction>(squatter, isClearedCardOnDiscardPile);
}

void HoldSlotSquatterModule::OnCardActivated(CardType type) {
  constexpr CardTypes uncovering{CardType::WildCard, CardType::KeyCard, CardType::LockCard, CardType::SuitCard,
                                 CardType::FlyingCard};
  if (uncovering.Has(type)) ClearSquatterAfterClearingCard(type == CardType::SuitCard);
}

void HoldSlotSquatterModule::OnStreakChanged(const StreakChangedEvent& streak) {
  if (state == HoldSlotSquatterState::Inactive) return;
  if (streak.IsChangedDueToUndo) {
    Return();
  } else if (!streak.CurrentStreakCards.empty()) {
    Advance();
  } else {
    // A broken streak sets the squatter back to Appeared unless it is Gone. Enter runs even when
    // nothing changes, so that the streak's undo finds an entry to pop: State2 falls to Appeared,
    // and Return gives State2 again.
    Enter(state == HoldSlotSquatterState::Gone ? state : HoldSlotSquatterState::Appeared);
  }
}

// Bypasses Enter and the history, because the hammer's action switches the hold slot itself, both
// ways.
void HoldSlotSquatterModule::OnHammered() {
  simulator.RegisterAdditionalUndo([this, before = state] { state = before; });
  state = HoldSlotSquatterState::Inactive;
}

// From Appeared, three calls give State1, State2 and Gone, and further calls stay at Gone. The
// check for Inactive is needed here too, as a completed streak arrives without passing
// OnStreakChanged.
void HoldSlotSquatterModule::Advance() {
  using enum HoldSlotSquatterState;
  if (state == Inactive) return;
  if (state == Appeared) return Enter(State1);
  Enter(state == State1 ? State2 : Gone);
}

void HoldSlotSquatterModule::Enter(HoldSlotSquatterState next) {
  prevStates.push_back(std::exchange(state, next));
  Propagate();
}

void HoldSlotSquatterModule::Return() {
  if (prevStates.empty()) return;
  state = prevStates.back();
  prevStates.pop_back();
  Propagate();
}

void HoldSlotSquatterModule::Propagate() {
  holdSlot.SetEnabled(state == HoldSlotSquatterState::Inactive || state == HoldSlotSquatterState::Gone);
  Publish(HoldSlotSquatterStateEvent{state});
}

}  // namespace rules
