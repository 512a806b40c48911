/*
 * Picks one move at a time and, while updates are allowed, plays it: a clear is tried first, then
 * a draw, then a purchase. Each step refreshes the cards on top, and the priority logic looks
 * among them for one that fits the top of the discard pile, the card beneath it or the held card.
 * Outcomes go through Record into the attempts, which the no-luck count, the suggestion and the
 * printed log read back. Init has to come first, since the simulator, the stats and the priorities
 * are unset until then.
 */
#include "devtools/solver/solver_ai.h"

#include <fmt/core.h>

#include <algorithm>

#include "base/text.h"
#include "board/cards/card_utils.h"
#include "rules/actions/hold_simulator_action.h"
#include "rules/cards/clearing_rule.h"
#include "rules/simulator/duvedodoz_simulator.h"
#include "rules/special/hold_slot_gate/hold_slot_gate_card.h"

namespace devtools {

using rules::CardPtr;
using rules::CardType;

std::string SolverSuggestion::SuggestionString() const {
  using enum devtools::PlayAction;
  if (Card) {
    using board::CardUtils;
    const std::string label = CardUtils::WithUnicodeSuitSymbol(CardUtils::GetCardName(CardUtils::GetCardHash(*Card)));
    if (PlayAction == Clear) return "Solver would CLEAR card " + label;
    if (PlayAction == HoldAndClear) return "Solver would HOLD (then clear " + label + " using held card).";
    if (PlayAction == UnHoldAndClear) return "Solver would UN-HOLD (then clear " + label + ").";
    if (PlayAction == HoldAndClearUsingSecondOnDiscard) return "Solver would HOLD (then clear " + label + ").";
  }
  if (PlayAction == PurchaseOrQuit) return ":( EGP, Retry or Quit.";
  if (PlayAction == Draw && !IsHoldSlotEmpty) return "Solver would UN-HOLD card (and then Draw).";
  return "Solver would " + base::ToUpper(base::TextOf(PlayAction));
}

// Clears all that is carried from step to step, so one AI can play several games in turn. The
// stats are not reset: counting goes on from what they hold.
void FairlyGoodSolverAI::Init(rules::DuvedodozSimulator& game, LevelSolverStats& gameStats) {
  simulator = &game;
  stats = &gameStats;
  priorities.emplace(game);
  attempts.clear();
  lastCardToClear = nullptr;
  noLuckDrawChain = 0;
  hasActivatedBoosters = false;
}

bool FairlyGoodSolverAI::TryPlayAnAction() {
  priorities->RefreshCardsOnTop();
  // A clear records itself, as its kind varies. When it fails and a draw follows, the attempts end
  // with Clear = False, Draw = True.
  if (TryClearACard() || Record(PlayAction::Draw, TryDrawACard())) return true;
  const bool mayBuy = allowedEndGamePurchases != 0 && simulator->LevelData().IsBuyMoreCardsAllowed();
  return mayBuy && Record(PlayAction::Purchase, TryPurchase());
}

SolverSuggestion FairlyGoodSolverAI::GetSuggestion() {
  if (!TryPlayAnAction()) return {simulator->HoldSlot().IsEmpty()};
  // The slot is read after the attempt, so with updates on it shows the state that the move has
  // left.
  return {simulator->HoldSlot().IsEmpty(), attempts.back().first, lastCardToClear};
}

std::string FairlyGoodSolverAI::PrintActions(int countFromEnd) const {
  if (attempts.empty()) return "No action record to print.";
  std::string text;
  // The clamp keeps the start inside the list: with 3 attempts, 10 prints all three and -1 prints
  // none.
  for (auto i = attempts.end() - std::clamp<ptrdiff_t>(countFromEnd, 0, std::ssize(attempts)); i != attempts.end();
       ++i) {
    text += fmt::format("{} = {}\n", base::TextOf(i->first), base::TextOf(i->second));
  }
  return text;
}

bool FairlyGoodSolverAI::IsHoldAllowed() const {
  const CardPtr top = simulator->DiscardPile().TopCard();
  const rules::HoldSlot& slot = simulator->HoldSlot();
  // The top card must be holdable only while the slot is empty; with a full slot it is the held
  // card that gets used.
  return allowHold && simulator->LevelData().IsHoldAllowed() && slot.IsEnabled() && top &&
         top->Type() != CardType::WildCard && (!slot.IsEmpty() || rules::HoldSimulatorAction::CanBeHeld(top));
}

bool FairlyGoodSolverAI::TryClearACard() {
  const CardPtr choice = priorities->FindPrioritisedCardToClear(priorities->CardsOnTop(), PlayableCard::TopOfDiscard);
  // Holding goes before a plain clear, even if there is a choice: with a 6 lying on a 5, a 4 is
  // taken by way of the 5 although a 7 would fit the 6.
  if (IsHoldAllowed() && (TryClearHoldSlotGatedCard() || TryClearUsingHold(choice))) return true;
  // This must precede the Record below, which would put a failed clear where the last draw is
  // looked for.
  if (!choice) RecordNoLuckDraws();
  return Record(PlayAction::Clear, ClearACard(choice));
}

// Holding the top card opens its gates. What lies under them is played onto the card that comes up, or onto the held
// one.
bool FairlyGoodSolverAI::TryClearHoldSlotGatedCard() {
  if (!simulator->HoldSlot().IsEmpty()) return false;
  const rules::Cards gated =
      rules::GetClearableCardsUnderHoldSlotGates(simulator->Tableau(), simulator->DiscardPile().TopCard());
  if (simulator->DiscardPile().SecondCard()) {
    if (const CardPtr card = priorities->FindPrioritisedCardToClear(gated, PlayableCard::SecondInDiscard)) {
      return HoldAndClear(card, PlayAction::HoldAndClearUsingSecondOnDiscard);
    }
  }
  const CardPtr card = priorities->FindPrioritisedCardToClear(gated, PlayableCard::TopOfDiscard);
  return card && HoldAndClear(card, PlayAction::HoldAndClear);
}

bool FairlyGoodSolverAI::TryClearUsingHold(const CardPtr& discardChoice) {
  const rules::Cards& cards = priorities->CardsOnTop();
  if (simulator->HoldSlot().IsEmpty()) {
    const CardPtr card = priorities->FindPrioritisedCardToClear(cards, PlayableCard::SecondInDiscard);
    return card && HoldAndClear(card, PlayAction::HoldAndClearUsingSecondOnDiscard);
  }
  // The held card is spent only when the top of the discard pile takes nothing.
  const CardPtr card = discardChoice ? nullptr : priorities->FindPrioritisedCardToClear(cards, PlayableCard::HoldSlot);
  return card && Record(PlayAction::Clear, ClearACard(card));
}

bool FairlyGoodSolverAI::HoldAndClear(const CardPtr& card, PlayAction action) {
  if (allowSimulatorUpdate) simulator->Hold();
  // Coins collect themselves as soon as a gate has opened over them.
  const bool isCollected = card->Type() == CardType::CurrencyRewardCard && !simulator->Tableau().Contains(card);
  return Record(action, isCollected || ClearACard(card));
}

bool FairlyGoodSolverAI::ClearACard(const CardPtr& card) {
  if (!card) return false;
  // A refusal means that the priority logic and the simulator disagree about the rules, so it
  // throws instead of trying another card.
  if (allowSimulatorUpdate && !simulator->ClearACard(card)) {
    throw base::InvalidOperationError("Suggested card failed to clear: " + rules::TextOf(card));
  }
  noLuckDrawChain = 0;
  const auto color = rules::ColorOf(card);
  if (color == rules::SuitColor::Red) ++stats->StatsRedCardsCollected;
  if (color == rules::SuitColor::Black) ++stats->StatsBlackCardsCollected;
  lastCardToClear = card;
  return true;
}

bool FairlyGoodSolverAI::TryDrawACard() {
  if (simulator->StockPile().IsEmpty()) return false;
  if (allowSimulatorUpdate) {
    if (!simulator->HoldSlot().IsEmpty()) simulator->UnHold();
    simulator->DrawACard();
  }
  if (!lastCardToClear) ++stats->StatsInitialDraws;
  return true;
}

bool FairlyGoodSolverAI::TryPurchase() {
  // A negative allowance never equals the count and so sets no limit; 0 was ruled out by the
  // caller.
  if (!simulator->StockPile().IsEmpty() || stats->StatsEGPs == allowedEndGamePurchases) return false;
  if (allowSimulatorUpdate) {
    // The flag is set on the first try, whether or not a booster starts. If one does, the step
    // ends before the count below, so it uses up none of the allowance.
    const bool boostersComeFirst = boosterBehaviour == levels::BoosterBehaviour::ActivateBeforeFirstPurchase &&
                                   !std::exchange(hasActivatedBoosters, true);
    if (boostersComeFirst && simulator->ActivatePreGameBoosters()) return true;
    simulator->BuyMoreCards(true);
  }
  ++stats->StatsEGPs;
  return true;
}

bool FairlyGoodSolverAI::Record(PlayAction action, bool result) {
  attempts.emplace_back(action, result);
  return result;
}

void FairlyGoodSolverAI::RecordNoLuckDraws() {
  // Only a draw directly before this step counts. Two such draws in a row make a chain of 2, and
  // the next clear sets the chain back to 0.
  if (attempts.empty() || attempts.back() != Attempt(PlayAction::Draw, true)) return;
  ++stats->StatsNoLuckDraws;
  stats->StatsLongestChainOfNoLuckDraws = std::max(stats->StatsLongestChainOfNoLuckDraws, ++noLuckDrawChain);
}

}  // namespace devtools
