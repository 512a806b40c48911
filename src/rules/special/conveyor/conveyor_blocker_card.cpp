/*
 * Works out the rank one step along the conveyor, and the step back for an undo.
 */
#include "rules/special/conveyor/conveyor_blocker_card.h"

#include "rules/special/conveyor/conveyor_module.h"

namespace rules {

CardRank ConveyorBlockerCard::GetNextRank(rules::ConveyorType conveyor) const {
  if (conveyor == rules::ConveyorType::RankUp) return GetSuccessor(Rank());
  if (conveyor == rules::ConveyorType::RankDown) return GetPredecessor(Rank());
  throw base::ArgumentOutOfRangeError("conveyor");
}

void ConveyorBlockerCard::UndoTrigger() {
  // The opposite step to Trigger: a conveyor going up from 7 to 8 returns to 7. Other conveyor
  // types never get this far, as GetNextRank throws before the rank changes.
  SetRank(conveyorType == rules::ConveyorType::RankUp ? GetPredecessor(Rank()) : GetSuccessor(Rank()));
}

void ConveyorBlockerCard::Init(DuvedodozSimulator& simulator) {
  simulator.GetOrAddModule<ConveyorModule>();
}

}  // namespace rules
