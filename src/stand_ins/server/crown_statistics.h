#pragma once

#include "stand_ins/server/server.h"

namespace stand_ins {

// The sections that a game has sent, with the server's own statistics of crowns in place of the game's copy.
// They are worked out from all the weeks of rounds that the player has reported.
base::JsonValue WithCrownStatistics(const Request& request, base::JsonValue sections);

}  // namespace stand_ins
