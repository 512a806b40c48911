#pragma once

#include "base/time.h"

namespace chase {

struct EpisodeChaseCheats {
  // Gives the bots so much more time.
  static void DecreaseTournamentStartTime(base::TimeSpan span);
  // The same bots, from now and from this level.
  static void ResetTournamentData();
  // Of a running chase. The rank is lower if bots finish within one minute, and higher if too few ever do.
  static void FinishChase(int32_t playerRank);
};

}  // namespace chase
