#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "telemetry/tracking_service.h"

namespace tournaments {

struct LeagueWeek {
  // 0 is Bronze, 4 is Diamond.
  int32_t number = 0;
  std::string tierName;
  int32_t promotionSlots = 0;
  int32_t demotionSlots = 0;
  int32_t playersPerLeague = 0;
  int64_t startSeconds = 0;
  int64_t endSeconds = 0;
};

struct LeaderboardStanding {
  int32_t levelOrdinal = 0;
  int64_t stars = 0;
  int32_t rank = 0;
  std::vector<int64_t> starCounts;
  int64_t eventId = 0;
  // With a league the events are sent in version 2, which names the league and only its ten best.
  std::optional<LeagueWeek> league;
};

void TrackTournamentStarted(telemetry::ITrackingService& tracking, const LeaderboardStanding& standing);
void TrackTournamentFinished(telemetry::ITrackingService& tracking, const LeaderboardStanding& standing,
                             bool isRewarded);
void TrackLeaderboardPlayerRankUpdated(telemetry::ITrackingService& tracking, const LeaderboardStanding& standing,
                                       std::string_view reason);
void TrackPlayerNameModified(telemetry::ITrackingService& tracking, LeaderboardStanding standing,
                             bool changedFromDefault);

}  // namespace tournaments
