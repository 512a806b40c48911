/*
 * Narrows a UFO's targets to those of a colour bomb, taking a link only by its first card and only
 * while its partner is uncovered too, and gives levels with a crashed UFO their module.
 */
#include "rules/special/ufo/ufo_cards.h"

#include "rules/special/color_bomb/color_bomb_card.h"
#include "rules/special/linked/linked_blocker_card.h"
#include "rules/special/ufo/crashing_ufo_module.h"

namespace rules {

bool UfoCard::CanTrigger(CardRef card) {
  const auto* linked = As<LinkedBlockerCard>(card);
  return ColorBombCard::CanTrigger(card) &&
         (!linked || (linked->IsFirstCardInLink() && linked->IsConnectedCardOnTop()));
}

void UfoCrashCard::Init(DuvedodozSimulator& simulator) {
  simulator.GetOrAddModule<CrashingUfoModule>();
}

}  // namespace rules
