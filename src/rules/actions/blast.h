#pragma once

// What the colour bomb, the UFO and the soda cannon do to the cards that they hit.

#include <string>

#include "rules/actions/simulator_action.h"

namespace rules {

// Regular cards and coins, but no card that a link or a moving lock holds fast.
bool CanBeHitByAnyBlast(CardRef card);
// Whether a blast only wears down the card's blocker and leaves the card.
bool SurvivesBlast(CardRef card);

// One action for each target, in their order. All are chosen before the first runs.
std::vector<ActionPtr> CreateBlastActions(DuvedodozSimulator& simulator, const CardPtr& source, const Cards& targets,
                                          DestroyCardReason reason);

// Destroys a card of the tableau together with what hangs on it: its linked partner, or its place in a moving lock's
// group.
ActionPtr CreateDestroyAction(DuvedodozSimulator& simulator, const CardPtr& card, DestroyCardReason reason);

std::string MissingActionText(CardRef card);

}  // namespace rules
