/*
 * Initialising a squatter card fetches the module that drives it, creating it if needed.
 */
#include "rules/special/hold_slot_squatter/hold_slot_squatter_card.h"

#include "rules/special/hold_slot_squatter/hold_slot_squatter_module.h"

namespace rules {

void HoldSlotSquatterCard::Init(DuvedodozSimulator& simulator) {
  simulator.GetOrAddModule<HoldSlotSquatterModule>();
}

}  // namespace rules
