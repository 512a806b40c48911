/*
 * Brings the race into one state after another for a gallery of its screens. A scripted player
 * arrives at home, starts a race, and then has the streak set or time passed until the wanted
 * popup is there. The steps stack: being offered a tier includes winning or losing, which includes
 * arriving, so an entry calls just the outermost one and adds its last taps.
 */
#include "app/testing/scripted_player.h"
#include "engine/testing/gallery.h"
#include "features/race/race_popups.h"
#include "features/race/testing/racing.h"
#include "rewards/popup/rewards_popup.h"

namespace race {
namespace {

class Driver : public app::ScriptedPlayer {
 public:
  void Arrive() { StartAtHome(44, {.features = {"race"}}); }
  void BeUnderWay() {
    Arrive();
    StartARace(2);
    SetStreak(3);
    // Stops 200 seconds short of the first bot's finish, so the race is still open: a bot due at
    // second 900 leaves the clock at 700.
    PassTime(TimeOfTheFirstBot() - base::TimeSpan::FromSeconds(200));
  }
  void Win(int32_t tier) {
    Arrive();
    StartARace(tier);
    SetStreak(Race().TierSettings().levelsWinStreak);
    WaitForPopup<EpisodeRacePopup>();
  }
  void Lose(int32_t tier) {
    Arrive();
    StartARace(tier);
    // Any streak under the tier's target will do here, as the bot's finish decides the race.
    SetStreak(1);
    PassTime(TimeOfTheFirstBot());
    WaitForPopup<EpisodeRacePopup>();
  }
  void WinAndBeOffered(int32_t tier) {
    Win(tier);
    // The offer opens only after the chest's popup has closed, so the wait below depends on this
    // Close.
    WaitForPopup<rewards::RewardsPopup>()->Close();
    WaitForPopup<EpisodeRaceWinPopup>();
  }
  void LoseAndBeOffered(int32_t tier) {
    Lose(tier);
    WaitForPopup<EpisodeRaceLosePopup>();
  }
};

GALLERY(Driver, race_start) {
  Arrive();
  Tap("EpisodeRaceButton/Dish");
}

GALLERY(Driver, race_matchmaking) {
  Arrive();
  Tap("EpisodeRaceButton/Dish");
  Tap("StartButton");
}

GALLERY(Driver, race_button) {
  BeUnderWay();
}

GALLERY(Driver, race_popup) {
  BeUnderWay();
  Tap("EpisodeRaceButton/Dish");
  Run(1);
}

GALLERY(Driver, race_rules) {
  BeUnderWay();
  Tap("EpisodeRaceButton/Dish");
  Tap("InfoButton");
}

GALLERY(Driver, race_widget_before_joining) {
  Arrive();
  OpenThePlayPopup();
}

GALLERY(Driver, race_widget) {
  BeUnderWay();
  OpenThePlayPopup();
}

GALLERY(Driver, race_won) {
  Win(3);
  Run(1);
}

GALLERY(Driver, race_lost) {
  Lose(1);
  Run(1);
}

GALLERY(Driver, race_won_tier_1) {
  WinAndBeOffered(1);
}

GALLERY(Driver, race_lost_tier_1) {
  LoseAndBeOffered(1);
}

GALLERY(Driver, race_won_tier_2) {
  WinAndBeOffered(2);
}

GALLERY(Driver, race_lost_tier_2) {
  LoseAndBeOffered(2);
}

GALLERY(Driver, race_won_tier_3) {
  WinAndBeOffered(3);
}

GALLERY(Driver, race_lost_tier_3) {
  LoseAndBeOffered(3);
}

}  // namespace
}  // namespace race
