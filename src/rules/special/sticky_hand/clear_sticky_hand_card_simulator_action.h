/*
 * Clears a sticky hand like a regular card and then makes it grab one random uncovered card. The
 * regular clear runs first, so the choice is made among the cards that lie on top after it. With
 * nothing to grab the action still succeeds, and its events go out with a null card.
 */
#pragma once

#include "rules/actions/clear_a_regular_card_simulator_action.h"
#include "rules/actions/trigger_blocker_simulator_action.h"
#include "rules/special/shy/dispel_blocker_simulator_action.h"
#include "rules/special/sticky_hand/sticky_hand_card.h"

namespace rules {

class ClearStickyHandCardSimulatorAction final : public ClearARegularCardSimulatorAction {
 public:
  ClearStickyHandCardSimulatorAction(DuvedodozSimulator& simulator, const std::shared_ptr<StickyHandCard>& stickyHand)
      : ClearARegularCardSimulatorAction(simulator, stickyHand, false), stickyHand(stickyHand) {}

  std::string ToString() const override {
    return fmt::format("{}, OtherCardToClear = {})", OpenEndedText(), TextOf(otherCard));
  }

 private:
  bool Execute() override {
    if (!ClearARegularCardSimulatorAction::Execute()) return false;
    otherCard = ChooseOtherCard();
    simulator.PublishAndRegisterUndo(StickyHandCardActivatingEvent{stickyHand, otherCard});
    if (otherCard) simulator.Execute(CreateGrab());
    // This follows the grab because SodaCannonModule takes it as the sign that the hand is done
    // and a due cannon may fire.
    Publish(CardActivatedEvent{stickyHand, ActivateCardReason::StickyHandCard});
    stickyHand->SetIsUsed(true);
    return true;
  }

  void OnUndo() override { stickyHand->SetIsUsed(false); }

  CardPtr ChooseOtherCard() const {
    Cards candidates = tableau.GetCardsOnTop();
    std::erase_if(candidates, [](const CardPtr& candidate) { return !StickyHandCard::CanTrigger(candidate); });
    // The empty case is settled first, so the random stream is not used when there is nothing to
    // choose from.
    return candidates.empty() ? nullptr
                              : candidates[simulator.StickyHandRandom().Next(static_cast<int>(candidates.size()))];
  }

  ActionPtr CreateGrab() const {
    // A shy card with an active blocker is only dispelled and such a chocolate card only
    // triggered; neither is activated. Other cards are activated, as are these two kinds once
    // their blocker is inactive.
    if (HasActiveBlocker(otherCard)) {
      if (const auto shy = Cast<ShyBlockerCard>(otherCard))
        return simulator.Make<DispelBlockerSimulatorAction>(shy, BlockerHit{stickyHand});
      if (otherCard->Type() == CardType::ChocolateCard)
        return simulator.Make<TriggerBlockerSimulatorAction>(otherCard, BlockerHit{stickyHand});
    }
    return simulator.CreateCardActivationAction(otherCard, true);
  }

  std::shared_ptr<StickyHandCard> stickyHand;
  CardPtr otherCard;
};

}  // namespace rules
