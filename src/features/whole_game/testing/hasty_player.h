#pragma once

#include <vector>

#include "app/testing/regular_player.h"
#include "kit/home/home_widget.h"

namespace whole_game {

// Gets through as much of the game as can be in few, long frames, and knows no feature. Whatever they set out to do,
// they end on a free home screen, or throw.
class HastyPlayer : public app::RegularPlayer {
 protected:
  // From wherever they are. A level is won by the cheat.
  void GetHome();
  // The play button must open its popup.
  void ExpectHomeToTakeTaps();
  // With the boosters that are on offer and a few real moves, if the entry can be paid.
  void WinALevel();
  // Presses that button of the home screen, and taps what comes up. Answers how many taps that were.
  int LookInto(kit::HomePlace place);
  // For a few minutes at most.
  void IdleUntil(const std::function<bool()>& condition);

  static std::vector<kit::HomePlace> PlacesToLookInto();

 private:
  void TryToGetOn(int attempt);
  void TrySomethingElse();
};

}  // namespace whole_game
