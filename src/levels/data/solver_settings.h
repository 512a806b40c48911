#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/describe_fwd.h"
#include "rules/economy/item_type.h"

namespace levels {

ENUM(CardPlayStrategyEnum, Default = 0);
// When the solver plays its pre-game boosters.
ENUM(BoosterBehaviour, ActivateAtStart = 0, ActivateBeforeFirstPurchase = 1, Disabled = 2);
// A row for each level and variation, or a row for each level with the variations side by side.
ENUM(OutputStructure, Default = 0, VariationsAsColumnsForOnFire = 1);

// One way in which the solver plays.
struct SolverGameplayVariation {
  static void Describe(base::Describing<SolverGameplayVariation>& type);

  std::string ToString() const;
  bool operator==(const SolverGameplayVariation&) const = default;

  std::string label = "Default";
  CardPlayStrategyEnum cardPlayStrategy = CardPlayStrategyEnum::Default;
  BoosterBehaviour boosterBehaviour = BoosterBehaviour::ActivateAtStart;
  int32_t stockpileChange = 0;
  bool useHoldSlot = true;
  // Below 0 there is no limit.
  int32_t allowedEndGamePurchases = 0;
  bool walletAllowsDebt = true;
  // Above 0, the boosters of that stage are added.
  int32_t onFireStage = 0;
  std::optional<std::vector<rules::ItemType>> boosters{};
};

// How often and in which ways the solver plays. Every level carries its own.
struct SolverSettings {
  static void Describe(base::Describing<SolverSettings>& type);

  // An error when there is none.
  const SolverGameplayVariation& FirstVariation() const;

  int32_t numberOfRepetitions = 500;
  bool threadedExecution = true;
  bool abortOnFirstSolverFailure = false;
  OutputStructure outputStructure = OutputStructure::Default;
  std::vector<SolverGameplayVariation> solverGameplayVariations = std::vector<SolverGameplayVariation>(1);
};

}  // namespace levels
