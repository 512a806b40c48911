/*
 * Decides what a sticky hand may grab: a bomb only while its timer is above 0, and otherwise a
 * regular card that a blast can hit.
 */
#include "rules/special/sticky_hand/sticky_hand_card.h"

#include "rules/actions/blast.h"
#include "rules/special/bomb/bomb_card.h"

namespace rules {

bool StickyHandCard::CanTrigger(CardRef card) {
  if (const auto* bomb = As<BombCard>(card)) return bomb->Timer() > 0;
  return Is<IRegularCard>(card) && CanBeHitByAnyBlast(card);
}

}  // namespace rules
