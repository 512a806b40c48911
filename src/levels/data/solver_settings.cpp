/*
 * Describes the solver's settings for reading and writing, and gives a variation as one line of
 * text.
 */
#include "levels/data/solver_settings.h"

#include <fmt/core.h>

#include "base/lists.h"
#include "base/text.h"
#include "base/type.h"

namespace levels {

DESCRIBE(SolverGameplayVariation) {
  type.FIELD(label).FIELD(cardPlayStrategy).FIELD(boosterBehaviour).FIELD(stockpileChange).FIELD(useHoldSlot);
  type.FIELD(allowedEndGamePurchases).FIELD(walletAllowsDebt).FIELD(onFireStage).FIELD(boosters);
}

// Booster behaviour, stockpile change and on-fire stage are not in the text, so unequal variations
// can read alike. Missing boosters count as 0, just like an empty list.
std::string SolverGameplayVariation::ToString() const {
  return fmt::format(
      "variationLabel: {} useHold: {} cardPlayStrategy: {} allowedEGPs: {} walletAllowsDebt: {} #boosters: {}", label,
      base::TextOf(useHoldSlot), base::TextOf(cardPlayStrategy), allowedEndGamePurchases,
      base::TextOf(walletAllowsDebt), boosters ? boosters->size() : 0);
}

DESCRIBE(SolverSettings) {
  type.FIELD(numberOfRepetitions).FIELD(threadedExecution).FIELD(abortOnFirstSolverFailure).FIELD(outputStructure);
  type.FIELD(solverGameplayVariations);
}

// The default settings hold one variation, so this fails only after the list has been emptied.
const SolverGameplayVariation& SolverSettings::FirstVariation() const {
  return base::At(solverGameplayVariations, 0);
}

}  // namespace levels
