#pragma once

#include <vector>

#include "base/routine.h"
#include "board/mat/mat_controller.h"
#include "contracts/session/level_views.h"
#include "session/win_booking.h"

namespace session {

struct EndGameData;

// The show after a win: the stock turns into coins, the popup counts the rewards up, the player collects them, and the
// home screen loads. The popup opens in the first step.
base::Routine RewardFlow(BookedWin win, engine::Ref<board::MatController> mat,
                         std::vector<engine::Ref<ILevelView>> views);

}  // namespace session
