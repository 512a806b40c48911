#pragma once

#include "base/enum.h"

namespace levels {

// How a level is entered.
ENUM(Admittance, NotRequired = 0, EntryFee = 1, SkipPlayLevelPopup = 2, IsBonusLevel = 3, FreeEntryTicket = 4,
     TimeLimitedFreeEntry = 5);

}  // namespace levels
