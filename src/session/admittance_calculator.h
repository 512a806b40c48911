/*
 * Declares an admittance calculator that keeps just a reference to the progression service it is
 * given, so that service must outlive it.
 */
#pragma once

#include "contracts/levels/level_progression_service.h"
#include "contracts/session/level_session.h"

namespace session {

class AdmittanceCalculator final : public IAdmittanceCalculator {
 public:
  explicit AdmittanceCalculator(levels::ILevelProgressionService& progression) : progression(progression) {}

  levels::Admittance Determine() const override;

 private:
  levels::ILevelProgressionService& progression;
};

}  // namespace session
