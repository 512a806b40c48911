/*
 * Hits the uncovered cards that a colour bomb can trigger, then removes the bomb from the tableau
 * if it lies there. The targets are fixed and sorted before anything is hit, and kept for the undo
 * event and the log text.
 */
#pragma once

#include "rules/actions/blast.h"
#include "rules/actions/destroy_card_from_tableau_simulator_action.h"
#include "rules/special/color_bomb/color_bomb_card.h"
#include "rules/special/hold_slot_squatter/hold_slot_squatter_card.h"

namespace rules {

class ActivateColorBombCardSimulatorAction final : public SimulatorAction {
 public:
  ActivateColorBombCardSimulatorAction(DuvedodozSimulator& simulator, std::shared_ptr<ColorBombCard> bomb)
      : SimulatorAction(simulator), bomb(std::move(bomb)) {}

  std::string ToString() const override {
    return fmt::format("{} (Card = {}, CardsToDestroy = {})", Name(), TextOf(bomb), targets.size());
  }

 private:
  bool Execute() override {
    targets = tableau.GetCardsOnTop();
    std::erase_if(targets, [](const CardPtr& card) { return !ColorBombCard::CanTrigger(card); });
    // A plain card (0) comes first, then a blocker (2), a flying card (5) and a card over a
    // squatter (10). Equal values keep the order of the tableau.
    std::ranges::stable_sort(targets, {}, [this](const CardPtr& card) { return Lateness(card); });
    // Made for the whole list before the first hit runs, so a card that is uncovered on the way
    // does not become a target.
    const auto hits = CreateBlastActions(simulator, bomb, targets, DestroyCardReason::Colorbomb);
    Publish(ColorBombActivatingEvent{bomb, targets});
    for (const ActionPtr& hit : hits) simulator.Execute(hit);
    // One that was drawn lies on the discard pile.
    if (tableau.Contains(bomb)) Run<DestroyCardFromTableauSimulatorAction>(bomb, DestroyCardReason::ColorbombCard);
    return true;
  }

  void OnUndo() override { PublishUndo(ColorBombActivatingEvent{bomb, targets}); }

  // The more a hit stirs up, the later it comes.
  int Lateness(const CardPtr& card) const {
    const std::vector<int>& below = tableau.GetSlot(card)->Below;
    // Tested first, so a flying card over a squatter counts as 10, not 5. Only the first slot
    // below is looked at.
    if (!below.empty() && Is<HoldSlotSquatterCard>(tableau.GetCardAt(below.front()))) return 10;
    if (card->Type() == CardType::FlyingCard) return 5;
    return Is<IBlockerCard>(card) ? 2 : 0;
  }

  std::shared_ptr<ColorBombCard> bomb;
  Cards targets;
};

}  // namespace rules
