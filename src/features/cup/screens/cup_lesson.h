#pragma once

namespace cup {

// The cup's three lessons wait in no queue. A popup asks for its own as it opens, and gets it once.
struct RavUriroTournamentTutorials {
  static void TournamentBegins();
  static void Leaderboard();
  static void StageEnded();
};

}  // namespace cup
