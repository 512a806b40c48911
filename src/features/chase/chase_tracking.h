#pragma once

#include <string>

#include "base/json_text.h"
#include "features/chase/chase.h"
#include "features/chase/chase_records.h"

namespace chase {

void TrackChaseEventJoined(const EpisodeChaseUserData& record);
void TrackChaseEventFinished(const EpisodeChaseUserData& record);
void TrackChaseStarted(const EpisodeChaseUserData& record);
void TrackChaseGameEnd(const EpisodeChaseUserData& record);
void TrackChaseFinished(const EpisodeChaseUserData& record);

// The details of what is shown or pressed begin with the level, and go on as far as they need.
base::JsonObjectBuilder LevelDetails();
base::JsonObjectBuilder EventDetails(int64_t eventId);
base::JsonObjectBuilder ChaseDetails(int64_t eventId, int64_t chaseId);
// Those of the prize's transaction.
std::string DetailsOf(const ChaseResult& result);

}  // namespace chase
