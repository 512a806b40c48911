/*
 * Holds the player's variant of one A/B test and answers price questions by it. The constructor
 * stores the object in a file-level pointer that Instance returns, and UpdateTestCase sets the
 * flag that TryGetEnergyOverride checks before it searches the table.
 */
#include "levels/progression/setup_gameplay_new_ftue.h"

#include "contracts/services.h"
#include "levels/progression/level_progression_settings.h"

namespace levels {
namespace {

struct EnergyOverride {
  std::string_view postcardKey;
  std::string_view taskId;
  int32_t cost;
};

constexpr EnergyOverride energyOverrides[] = {
    {"Postcards.Waikiki", "RozazFish", 3},
    {"Postcards.Waikiki", "Rainbow", 3},
    {"Postcards.Paris", "SodaBottles", 1},
    {"Postcards.Paris", "Lamppost", 1},
};

const SetupGameplayNewFtue* instance = nullptr;

[[maybe_unused]] const bool isAdded =
    player_data::ABTestExperimentCollection::Add<SetupGameplayNewFtue>(SetupGameplayNewFtue::ExperimentName);

}  // namespace

const SetupGameplayNewFtue* SetupGameplayNewFtue::Instance() {
  return instance;
}

SetupGameplayNewFtue::SetupGameplayNewFtue() {
  instance = this;
}

SetupGameplayNewFtue::~SetupGameplayNewFtue() {
  // A newer object may have taken the pointer, and then it must stay.
  if (instance == this) instance = nullptr;
}

std::optional<int32_t> SetupGameplayNewFtue::TryGetEnergyOverride(std::string_view postcardKey,
                                                                  std::string_view taskId) const {
  if (!isTestVariant) return std::nullopt;
  for (const EnergyOverride& row : energyOverrides) {
    if (row.postcardKey == postcardKey && row.taskId == taskId) return row.cost;
  }
  return std::nullopt;
}

void SetupGameplayNewFtue::UpdateTestCase(uint32_t caseNum) {
  const bool isTest = caseNum == 1;
  // Comes before the flag is written, so a throw here keeps the old variant and sends no event.
  Settings::LevelProgression().SetActiveAbTestCase(isTest ? 1 : -1);
  // The flag already has its new value when listeners ask for prices, and a repeated case sends
  // nothing.
  if (std::exchange(isTestVariant, isTest) != isTest) Services::EventBus().Publish(NewFtueVariantChangedEvent{});
}

}  // namespace levels
