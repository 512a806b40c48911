#pragma once

#include <cstdlib>

#include "app/testing/regular_player.h"

namespace whole_game {

// The next world's screen is 1920 x 1080. Nobody sees the windows that open there, or hears a sound.
struct FullHd {
  static constexpr int width = 1920;
  static constexpr int height = 1080;

  FullHd() {
    engine::TestWorld::machine = {"en-US", width, height};
    setenv("SDL_VIDEODRIVER", "dummy", 1);
    setenv("SDL_AUDIODRIVER", "dummy", 1);
  }
};

// Whom the figures are measured on: a player with everything on.
class Veteran : public FullHd, public app::RegularPlayer {
 public:
  static constexpr int32_t level = 75;
  static constexpr uint32_t plentyOfCoins = 10'000'000;

  using RegularPlayer::BeginLaunch;

  // A Saturday with the jigsaw and the cascading offer.
  static app::Beginning TheBusiestDay() {
    return {.features = {app::all}, .activities = {app::all}, .date = base::DateTime::Utc(2026, 1, 10, 12)};
  }

  // At home at their level, having met all that runs.
  void Arrive() {
    StartAtHome(level - 1, TheBusiestDay());
    WaitUntilHomeIsFree();
    Win(level - 1);
  }

  // With no break, which would free what the game has loaded.
  void Win(int32_t levelOrdinal) {
    JumpIntoLevel(levelOrdinal, {.coins = plentyOfCoins});
    PlayToTheWin();
    GetOnUntil("for the win popup", [] { return CanTap("CollectButton"); });
    Tap("CollectButton");
    WaitUntilHomeIsFree();
  }

 private:
  void TestBody() override {}
};

}  // namespace whole_game
