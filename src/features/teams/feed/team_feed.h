#pragma once

#include <variant>

#include "features/teams/requests/team_resource_request.h"
#include "features/teams/team_calls.h"

namespace teams {

// The only one that the game has: the bubblegum machine.
inline constexpr int64_t bubblegumTeamEventId = 4;

// Somebody has come, gone, taken over, or reached the level in `Arg0`.
struct TeamFeedActivityNotification {
  TeamActivityOperationType OperationType{};
  int64_t Arg0 = 0;
};

struct TeamFeedActivityCoinRequest {
  TeamResourceRequest Request{};
};

// Somebody has bought the season pass, and each of the others may claim a gift.
struct TeamFeedActivitySeasonPass {};

// Somebody has achieved something in another feature. What the arguments mean depends on the operation.
struct TeamFeedActivityMetaEvent {
  TeamActivityOperationType OperationType{};
  int64_t Arg0 = 0;
  int64_t Arg1 = 0;
  std::string Arg2{};
};

struct TeamFeedActivity {
  // Higher for a later one, over all teams.
  base::Id FeedActivityId{};
  // Whom it is about.
  base::Id UserId{};
  std::string UserName{};
  std::variant<TeamFeedActivityNotification, TeamFeedActivityCoinRequest, TeamFeedActivitySeasonPass,
               TeamFeedActivityMetaEvent>
      Kind{};
};

struct TeamFeed {
  // Null if it has none of that id.
  const TeamFeedActivity* Activity(base::Id id) const {
    const auto found = std::ranges::find(Activities, id, &TeamFeedActivity::FeedActivityId);
    return found == Activities.end() ? nullptr : &*found;
  }

  // Oldest first.
  std::vector<TeamFeedActivity> Activities{};
};

}  // namespace teams
