#pragma once

#include "app/testing/scripted_player.h"
#include "features/promotions/promotions_service.h"

namespace promotions {

// Tells the library of so many returns from a level, without playing them.
inline void PretendReturns(int count) {
  for (int returned = 0; returned < count; ++returned) {
    const auto trigger = Services::PromotionsBrazeService().TryTriggerInAppMessage(
        Placement::YSTRA_PROMOTIONS_BRAZE_PLACEMENT_BACK_TO_MAP, {});
    app::ScriptedPlayer::Await("the library's word", [&trigger] { return trigger.IsDone(); });
  }
}

}  // namespace promotions
