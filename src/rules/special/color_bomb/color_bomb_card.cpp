/*
 * Widens the targets of a colour bomb from what any blast can hit to plus cards.
 */
#include "rules/special/color_bomb/color_bomb_card.h"

#include "rules/actions/blast.h"
#include "rules/special/plus/plus_card.h"

namespace rules {

bool ColorBombCard::CanTrigger(CardRef card) {
  return CanBeHitByAnyBlast(card) || Is<PlusCard>(card);
}

}  // namespace rules
