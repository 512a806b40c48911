#pragma once

#include "stand_ins/server/server.h"

namespace stand_ins {

// The game sends only its current record of the team event. This books it, and answers the sections with all the
// caller's records of the last events in its place.
base::JsonValue WithTeamEventRecords(const Request& request, base::JsonValue sections);

}  // namespace stand_ins
