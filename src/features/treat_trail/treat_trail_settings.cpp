/*
 * Turns the configured trail into the data that its service reads, and tells how far a step has to
 * go. The DESCRIBE blocks bind the fields by name, and the merge step then overwrites prices and
 * rewards in place with those of the catalog. It changes only milestones that already exist, so
 * the settings have to be filled before it runs.
 */
#include "features/treat_trail/treat_trail_settings.h"

#include <algorithm>

#include "base/type.h"
#include "economy/catalog/catalog_settings_merger.h"

namespace treat_trail {
namespace {

// Rows match milestones by position, and the shorter list sets the end: of 5 rows for 3 milestones
// the last 2 are ignored.
const economy::MergeStep milestonesOfTheCatalog(300, [](const economy::SettingsReader& catalog) {
  const auto offered = catalog.MilestonesOf(economy::CatalogGroupId::TreatTrailMilestoneRewardGroup, "tokensRequired");
  std::vector<TreatTrailMilestoneDefinition>& milestones = Settings::TreatTrail().milestones;
  for (size_t index = 0; index < std::min(milestones.size(), offered.rows.size()); ++index) {
    milestones[index].tokensRequired = offered.values[index];
    // A row without rewards changes only the price.
    if (!offered.rows[index].rewards.empty()) milestones[index].rewards = offered.rows[index].rewards;
  }
});

}  // namespace

SETTINGS_SECTION(TreatTrailSettings);

DESCRIBE(TreatTrailStepDefinition) {
  type.FIELD(stepType).FIELD(targetAmount).FIELD(tokenReward).FIELD(shortcut);
}

DESCRIBE(TreatTrailDayDefinition) {
  type.FIELD(steps);
}

DESCRIBE(TreatTrailMilestoneDefinition) {
  type.FIELD(tokensRequired).FIELD(rewards);
}

DESCRIBE(TreatTrailSettings) {
  type.FIELD(isFeatureEnabled).FIELD(unlockLevel).FIELD(days).FIELD(milestones);
}

// A type that isn't listed, also a new one, waits for its day.
bool CanCompletePreUnlock(TreatTrailStepType type) {
  using enum TreatTrailStepType;
  switch (type) {
    case ReachLevel:
    case FinishPostcards:
    case PassPlayersWeeklyChallenge:
    case BeInTopWeeklyChallenge:
    case ChangeCardDeck:
    case JoinOrCreateTeam:
    case MakePurchase:
      return true;
    default:
      return false;
  }
}

// A better rank is a smaller number, so it can't be compared with growing progress: a step for the
// top 3 is done at 1, not at 3.
int32_t TreatTrailStepDefinition::CompletionAmount() const {
  return stepType == TreatTrailStepType::BeInTopWeeklyChallenge ? 1 : targetAmount;
}

// The earliest day wins. The pointer leads into the settings, so changing their days or steps may
// leave it dangling.
const TreatTrailStepDefinition* TreatTrailSettings::FirstStepOf(TreatTrailStepType type) const {
  for (const TreatTrailDayDefinition& day : days) {
    const auto step = std::ranges::find(day.steps, type, &TreatTrailStepDefinition::stepType);
    if (step != day.steps.end()) return &*step;
  }
  return nullptr;
}

}  // namespace treat_trail
