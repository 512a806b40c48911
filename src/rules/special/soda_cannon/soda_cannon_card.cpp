/*
 * Lets a cannon hit whatever any blast can hit, and makes sure that a level with a cannon has the
 * module that spawns, counts down and fires them.
 */
#include "rules/special/soda_cannon/soda_cannon_card.h"

#include "rules/actions/blast.h"
#include "rules/special/soda_cannon/soda_cannon_module.h"

namespace rules {

bool SodaCannonCard::CanTrigger(CardRef card) {
  return CanBeHitByAnyBlast(card);
}

void SodaCannonCard::Init(DuvedodozSimulator& simulator) {
  simulator.GetOrAddModule<SodaCannonModule>();
}

std::string SodaCannonCard::ToString() const {
  return fmt::format("SodaCannonCard(Id: {}, SuitColor: {}, Direction: {}, Counter: {})", Id().ToString(),
                     base::TextOf(color), base::TextOf(direction), counter);
}

}  // namespace rules
