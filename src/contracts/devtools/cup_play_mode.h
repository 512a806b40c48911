#pragma once

namespace devtools {

// This run plays a prepared cup, which the server's copy of the saves must not replace. The game never turns it on.
inline bool UseRavUriroTournamentCustomPlayMode = false;

}  // namespace devtools
