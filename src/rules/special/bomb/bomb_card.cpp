/*
 * Steps a bomb's countdown down and back up, and throws at either end, so timer stays between 0
 * and initialTimer.
 */
#include "rules/special/bomb/bomb_card.h"

#include <fmt/core.h>

#include "rules/special/bomb/bomb_module.h"

namespace rules {

void BombCard::Trigger() {
  if (timer == 0)
    throw base::InvalidOperationError("Trying to tick BombCard Timer below 0! Bomb should have triggered?");
  --timer;
}

void BombCard::UndoTrigger() {
  // With an initial timer of 5, two triggers leave 3; two undos restore 5 and a third throws.
  if (timer == initialTimer) throw base::InvalidOperationError("Should not tick BombCard Timer above initial value!");
  ++timer;
}

void BombCard::Init(DuvedodozSimulator& simulator) {
  simulator.GetOrAddModule<BombModule>();
}

std::string BombCard::ToString() const {
  return fmt::format("BombCard({}; Timer {})", IdAndFace(), timer);
}

}  // namespace rules
