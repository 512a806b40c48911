#pragma once

#include <optional>
#include <string_view>

#include "player_data/experiments/experiment_collection.h"

namespace levels {

// The costs of area tasks have changed: whoever has worked them out must do so again.
struct NewFtueVariantChangedEvent {};

// In case 1, new players get other first levels and pay other prices for four area tasks.
class SetupGameplayNewFtue final : public player_data::IDuvedodozExperimentSetup {
 public:
  static constexpr char ExperimentName[] = "Gameplay-NewFTUE";

  // Null while the game has no experiments.
  static const SetupGameplayNewFtue* Instance();

  SetupGameplayNewFtue();
  ~SetupGameplayNewFtue() override;

  bool IsTestVariant() const { return isTestVariant; }
  std::optional<int32_t> TryGetEnergyOverride(std::string_view postcardKey, std::string_view taskId) const;

  void InitialSetup(uint32_t caseNum) override { UpdateTestCase(caseNum); }
  // Without a list of levels for the case it fails, and the player stays in the control variant.
  void UpdateTestCase(uint32_t caseNum) override;

 private:
  bool isTestVariant = false;
};

}  // namespace levels
