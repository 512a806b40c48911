/*
 * Settles the face of a stock card on its first draw and reports later draws to the difficulty
 * module. Init must run before the first draw for the module to have a say; without a module even
 * a managed card is rigged.
 */
#include "rules/dealing/rigged_regular_card.h"

#include "rules/cards/clearing_rule.h"
#include "rules/dealing/difficulty_management_module.h"

namespace rules {

void RiggedRegularCard::DoRigging(CardGenerator& cardGenerator, framework::IEventBus& eventBus) {
  // The flag is set even if rigging is then declined, so a later draw can't ask again.
  if (std::exchange(wasRevealed, true)) {
    if (module) module->RecordRedraw();
    return;
  }
  if (isDifficultyManaged && module && !module->ShouldRig(*this)) return;
  SetFace(cardGenerator.GenerateNextRiggedCard());
  hasValue = true;
  // Published after the new face is set, so a handler that reads the card sees the final value.
  eventBus.Publish(CardModifiedEvent{shared_from_this()});
}

void RiggedRegularCard::Init(DuvedodozSimulator& simulator) {
  module = simulator.DifficultyManagementModule();
}

bool RiggedRegularCard::CanBeActivated(const Tableau& tableau, const HoldSlot& holdSlot,
                                       CardRef lastDiscardedCard) const {
  return IsOnTopAndFits(*this, tableau, holdSlot, lastDiscardedCard);
}

std::string RiggedRegularCard::ToString() const {
  return "RegularCard(" + (hasValue ? IdAndFace() : Id().ToString() + ";  of ") + ")";
}

}  // namespace rules
