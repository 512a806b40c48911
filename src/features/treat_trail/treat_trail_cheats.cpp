/*
 * Console commands for use at home that put the trail into a chosen state. Completing steps goes
 * through ShowProgress, so the service's own rules apply, while undoing them writes to the saved
 * data through Tamper, which saves it and announces the change.
 */
#include <algorithm>

#include "features/treat_trail/treat_trail_service.h"
#include "framework/console/command_set.h"

namespace treat_trail {
namespace {

const TreatTrailStepDefinition& DefinitionOf(StepId id) {
  return Trail().GetStepsForDay(id.day).at(static_cast<size_t>(id.step));
}

std::vector<StepId> AllSteps() {
  std::vector<StepId> steps;
  for (int32_t day = 0; day < Trail().DayCount(); ++day) {
    for (int32_t step = 0; step < std::ssize(Trail().GetStepsForDay(day)); ++step) steps.push_back({day, step});
  }
  return steps;
}

// StateOf answers with an unclaimed default where no state is saved, so such steps drop out here
// and StateIn finds the rest.
std::vector<StepId> ClaimedSteps() {
  std::vector<StepId> steps = AllSteps();
  std::erase_if(steps, [](StepId id) { return !Trail().StateOf(id).isClaimed; });
  return steps;
}

TreatTrailStepData& StateIn(TreatTrailUserData& data, StepId id) {
  return data.dayData.at(static_cast<size_t>(id.day)).steps.at(static_cast<size_t>(id.step));
}

void Unclaim(TreatTrailUserData& data, StepId id) {
  StateIn(data, id).isClaimed = false;
  // Tokens stop at 0: with 5 collected and a reward of 10, 0 remain. Milestones that were already
  // claimed stay claimed.
  data.tokensCollected = std::max(data.tokensCollected - DefinitionOf(id).tokenReward, 0);
}

void ForceCompleteStep(StepId id) {
  const TreatTrailStepDefinition& step = DefinitionOf(id);
  // Adds just what is lacking: a target of 10 with 4 done gives 6. The amount also reaches other
  // open steps of the same type. For a step past its target it is zero or less, which ShowProgress
  // ignores.
  Trail().ShowProgress(step.stepType, step.CompletionAmount() - Trail().StateOf(id).cumulativeProgress);
}

void CompleteUnlockedDays() {
  for (const StepId id : AllSteps()) {
    if (Trail().WasDayUnlocked(id.day)) ForceCompleteStep(id);
  }
}

void ResetToPreTutorial() {
  Settings::TreatTrail().isFeatureEnabled = true;
  Trail().Tamper([](TreatTrailUserData& data) { data = {}; });
}

void RestartFeature() {
  // The reset must come first, because StartFeature returns at once if a start is already saved.
  ResetToPreTutorial();
  Trail().StartFeature();
}

void UnclaimLastStep() {
  const std::vector<StepId> claimed = ClaimedSteps();
  // The last in order of day and step, not the one claimed most recently.
  if (!claimed.empty()) Trail().Tamper([&claimed](TreatTrailUserData& data) { Unclaim(data, claimed.back()); });
}

void ResetStepProgress() {
  Trail().Tamper([](TreatTrailUserData& data) {
    // Tokens are taken back before the states are wiped: once the claimed flags are gone,
    // ClaimedSteps would find nothing to subtract.
    for (const StepId id : ClaimedSteps()) Unclaim(data, id);
    for (TreatTrailDayData& day : data.dayData) std::ranges::fill(day.steps, TreatTrailStepData{});
  });
}

void UnclaimAllSteps() {
  Trail().Tamper([](TreatTrailUserData& data) {
    // Progress is kept, and claiming does not ask for isCompleted, so these steps can be claimed
    // again at once.
    for (const StepId id : ClaimedSteps()) {
      StateIn(data, id).isClaimed = false;
      StateIn(data, id).isCompleted = false;
      data.tokensCollected = 0;
      data.milestonesClaimed.clear();
    }
  });
}

const framework::CommandSet cheats("TreatTrailCheats", framework::CommandScope::Home, [](framework::Declarations& add) {
  const auto cheat = [&add](const std::string& name, std::function<void()> run) {
    add.Button(name, std::move(run)).Guarded(name);
  };
  add.Group("Treat Trail");
  cheat("RestartFeature", &RestartFeature);
  cheat("ResetToPreTutorial", &ResetToPreTutorial);
  cheat("CompleteUnlockedDays", &CompleteUnlockedDays);
  cheat("UnclaimLastStep", &UnclaimLastStep);
  cheat("ResetStepProgress", &ResetStepProgress);
  cheat("UnclaimAllSteps", &UnclaimAllSteps);
});

}  // namespace
}  // namespace treat_trail
