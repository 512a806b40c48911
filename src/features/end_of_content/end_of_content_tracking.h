#pragma once
// The details with which the popups are tracked, and the event of a won crown.

#include <string>

namespace session {
struct EndGameData;
}

namespace end_of_content {

struct WeekResult;

std::string LevelsCompletedPopupDetails();
std::string StartPopupDetails();
std::string LeaderboardPopupDetails();
std::string InfoPopupDetails();
// Of the week that has ended; the next may run already.
std::string RewardsPopupDetails(const WeekResult& result);

// Before the crowns are added.
void TrackCrownsWon(const session::EndGameData& game);

}  // namespace end_of_content
