/*
 * Declares the events of three competitions, with a standing struct for each that the caller fills
 * and passes in. The structs carry plain values and do no checking, so ids, ranks and scores must
 * be set before a call; number fields left alone hold zero.
 */
#pragma once
// The episode race, the tug of war and the end-of-content tournament.

#include <cstdint>
#include <string>
#include <string_view>

#include "base/time.h"
#include "telemetry/gui_ids.h"
#include "telemetry/tracking_service.h"

namespace telemetry {

struct EpisodeRaceStanding {
  int64_t eventId = 0;
  int32_t tier = 0;
  // Counts the player too: one is subtracted before sending, so at least 1 is expected and 0 would
  // be sent as -1.
  int32_t players = 0;
  // Counted from 1; decides between "won" and "lost" once a joined race has stopped running.
  int32_t rank = 0;
  int32_t value = 0;
  bool hasJoined = false;
  // Looked at only when hasJoined is true.
  bool isRunning = false;
};

// Returns the JSON that both GUI calls below attach.
std::string EpisodeRaceTrackingDetails(const EpisodeRaceStanding& race);
void TrackEpisodeRaceGuiShown(ITrackingService& tracking, GuiPlace place, const EpisodeRaceStanding& race);
void TrackEpisodeRaceGuiInteraction(ITrackingService& tracking, GuiPlace place, GuiElement element,
                                    const EpisodeRaceStanding& race);
void TrackEpisodeRaceTournamentStarted(ITrackingService& tracking, const EpisodeRaceStanding& race, int32_t attempt,
                                       int32_t winStreakTarget);
void TrackEpisodeRaceGameEnd(ITrackingService& tracking, const EpisodeRaceStanding& race);
void TrackEpisodeRaceTournamentFinished(ITrackingService& tracking, const EpisodeRaceStanding& race);

struct TugOfWarStanding {
  int64_t id = 0;
  int32_t teamScore = 0;
  int32_t opponentScore = 0;
  int32_t positionInTeam = 0;
};

// Takes the id and the names directly, as TugOfWarStanding has no team names.
void TrackTugOfWarJoined(ITrackingService& tracking, base::TimeSpan remaining, std::string_view teamName,
                         std::string_view opponentTeamName, int32_t participants, int64_t id);
void TrackTugOfWarPlayerScored(ITrackingService& tracking, base::TimeSpan remaining, int32_t pointsAdded,
                               const TugOfWarStanding& war);
void TrackTugOfWarEnded(ITrackingService& tracking, const TugOfWarStanding& war);

struct EndOfContentStanding {
  int64_t eventId = 0;
  int32_t pointsTotal = 0;
  int32_t position = 0;
};

void TrackEndOfContentStarted(ITrackingService& tracking, int64_t eventId, base::TimeSpan remaining, int32_t opponents);
void TrackEndOfContentEnded(ITrackingService& tracking, const EndOfContentStanding& standing);
void TrackEndOfContentCrownsWon(ITrackingService& tracking, const EndOfContentStanding& standing, int64_t gameRoundId,
                                base::TimeSpan remaining, int32_t pointsAdded);

}  // namespace telemetry
