#pragma once

#include <cstdint>

namespace stand_ins {

struct Request;
class Teams;

// Lets a team's made-up members do what they would have done since it last caught up, for a week at most, or for two
// days if no player is in it. What they do depends on the clock, and not on how often it is asked. A clock that was
// set back finds them resting.
void CatchUp(Teams& teams, int64_t teamId, const Request& request);

}  // namespace stand_ins
