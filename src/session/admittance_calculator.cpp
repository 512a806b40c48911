/*
 * Decides on what terms the player enters a level. The first condition that holds wins, and the
 * entry fee remains when none does.
 */
#include "session/admittance_calculator.h"

#include "contracts/economy/inventory_service.h"
#include "contracts/economy/time_limited_boosters_service.h"
#include "levels/data/level_data.h"
#include "levels/ftue_service.h"

namespace session {

levels::Admittance AdmittanceCalculator::Determine() const {
  using levels::Admittance;
  if (Services::Ftue().Flags().SkipPlayLevelPopup) return Admittance::SkipPlayLevelPopup;
  if (progression.LevelData()->Type == rules::LevelType::Bonus) return Admittance::IsBonusLevel;
  // Comes before the tickets: with both an active booster and a ticket, the answer is
  // TimeLimitedFreeEntry.
  if (Services::TimeLimitedBoostersService().IsActive(economy::TimeLimitedBooster::FreeEntry)) {
    return Admittance::TimeLimitedFreeEntry;
  }
  if (Services::Inventory().GetFreeEntry().HasAny()) return Admittance::FreeEntryTicket;
  return Admittance::EntryFee;
}

}  // namespace session
