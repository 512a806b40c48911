#pragma once

#include "app/testing/scripted_player.h"
#include "features/hi_lo/hi_lo_scene.h"

namespace hi_lo {

// Twelve hours into the event's two days.
inline const base::DateTime monday = base::DateTime::Utc(2026, 1, 5, 12);

// Absent in any other scene.
engine::Ref<VuDaZuzuroSceneRoot> Theatre();
// Until a guess can be made.
const RowInPlay& WaitForTheRow();
// For somebody who sees through the cards.
void GuessRight();
// Guesses right where the other button is off. Ends as the wrong guess is made.
void GuessWrong();
// Until it has closed.
void TapTheRewardsAway();

template <class Player>
class Guesser : public Player {
 public:
  void Arrive() { this->StartAtHome(27, {.features = {"hi_lo"}, .date = monday}); }
  void Enter() {
    Arrive();
    Player::Tap("HiLoStartPopup/PlayButton");
    WaitForTheRow();
  }
};

}  // namespace hi_lo
