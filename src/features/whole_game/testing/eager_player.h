#pragma once

#include "features/whole_game/testing/hasty_player.h"

namespace whole_game {

// A player who takes part in everything, and can live the same day again and again.
class EagerPlayer : public HastyPlayer {
 protected:
  // At home, where they join whatever can be joined.
  void StartOn(base::DateTime noon, int32_t level = 75);
  void JoinAll();
  // Leaves the game. From here they can begin again, at the same moment.
  void KeepTheBeginning();
  void ReturnToTheBeginning();
  void StartAndSettle();
  void ComeBackOn(base::DateTime date);
  void SettleAtHome();

  base::DateTime start;

 private:
  const std::filesystem::path beginning = Folder() / "beginning";
};

}  // namespace whole_game
