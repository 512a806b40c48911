#pragma once

#include <functional>

namespace app {

class RunningGame;

// Runs `stretch` once in the game that runs, and keeps the data folder as each write of a save or a balance leaves it.
// Then starts the game from each of those folders, and calls `check`. Answers how many there were.
//
//   KillAtEveryWrite(*this, [] { service.Claim(); }, [&] { EXPECT_EQ(Coins(), IsClaimed() ? 600 : 100); });
int KillAtEveryWrite(RunningGame& game, const std::function<void()>& stretch, const std::function<void()>& check);

}  // namespace app
