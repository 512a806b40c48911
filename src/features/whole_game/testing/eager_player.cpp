/*
 * Starts the game with all features on, settles on the home screen, and can go back to a kept day.
 * KeepTheBeginning copies the data folder and notes the time, and ReturnToTheBeginning restores
 * both, so the first must have run before the second. Both quit the game first, so that it doesn't
 * write while its files are copied.
 */
#include "features/whole_game/testing/eager_player.h"

#include "engine/platform/files.h"
#include "kit/home/home_screen.h"

namespace whole_game {

namespace fs = std::filesystem;
using engine::Files;
using rules::ItemType;

void EagerPlayer::StartOn(base::DateTime noon, int32_t level) {
  const app::Beginning everything{.features = {app::all},
                                  .activities = {app::all},
                                  .date = noon,
                                  .items = {{ItemType::SeasonPassPremiumTicket, 1}, {ItemType::StickerPack03, 5}}};
  StartAtHome(level, everything);
  SettleAtHome();
  JoinAll();
}

void EagerPlayer::JoinAll() {
  for (const char* button : {"TeamButton/Dish", "EpisodeRaceButton/Dish", "TugOfWarButton/Dish", "CupButton/Dish"}) {
    if (!TapIfThere(button)) continue;
    Run(1);
    // They join whatever asks them to.
    WaitUntilHomeIsFree();
  }
}

void EagerPlayer::KeepTheBeginning() {
  Quit();
  start = base::Clock::UtcNow();
  fs::copy(Files::Data(), beginning, fs::copy_options::recursive);
}

void EagerPlayer::ReturnToTheBeginning() {
  Quit();
  Files::Delete(Files::Data());
  fs::copy(beginning, Files::Data(), fs::copy_options::recursive);
  base::Clock::Set(start);
}

void EagerPlayer::StartAndSettle() {
  BeginLaunch();
  SettleAtHome();
}

void EagerPlayer::ComeBackOn(base::DateTime date) {
  Quit();
  PassTimeUntil(date);
  StartAndSettle();
}

// What a flow asks the server may bring the next popup a while after the home screen has become free.
void EagerPlayer::SettleAtHome() {
  constexpr float secondsOfPatience = 2;
  // The same seed each time, so that the taps which HastyPlayer leaves to chance fall alike on
  // each run.
  whims = base::Random(1);
  do {
    GetHome();
    Run(secondsOfPatience);
  } while (!kit::IsIdleAtHome());
}

}  // namespace whole_game
