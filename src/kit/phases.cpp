/*
 * Moves the machine from one phase to the next, either directly or when a waiting phase finds its
 * condition true.
 */
#include "kit/phases.h"

#include "framework/logging.h"

namespace kit {

void Phases::Begin(IPhase& phase) {
  if (!logName.empty()) framework::ConsoleLog::Info(logName + " begin phase " + base::NameOf(typeid(phase)));
  if (IsIn(phase)) return;
  currentPhase->End();
  // Set before the new phase begins, so that a Begin called from within it ends the right one.
  currentPhase = &phase;
  phase.Begin();
}

void WaitUntilPhase::Update() {
  if (waitUntilCondition()) phases.Begin(nextPhase);
}

}  // namespace kit
