/*
 * Declares the reports of an event's start, a player's start, a guess and an event's end, each fed
 * from one HiLoStanding.
 */
#pragma once

#include <cstdint>
#include <string>

#include "base/time.h"

namespace hi_lo {

// The two start reports do not read tier, round, roundMilestone or tokens.
struct HiLoStanding {
  int64_t eventId = 0;
  base::TimeSpan remaining;
  std::string winsPerTier;
  int32_t tier = 0;
  int32_t round = 0;
  int32_t roundMilestone = 0;
  int64_t tokens = 0;
};

void TrackVuDaZuzuroEventStarted(const HiLoStanding& standing);
void TrackVuDaZuzuroPlayerStarted(const HiLoStanding& standing);
void TrackVuDaZuzuroEventEnded(const HiLoStanding& standing);
void TrackVuDaZuzuroPlayerAttempt(const HiLoStanding& standing, bool wasCorrect);

}  // namespace hi_lo
