#pragma once

#include <functional>

#include "base/routine.h"
#include "kit/views/milestone_bar.h"
#include "ui/bursts/effect_manager.h"

namespace kit {

// A claim's tokens on their way to a MilestoneBar, which fills when they have come:
//
//   co_yield kit::LetTokensFly(bar, {&ui::EffectManager::ShowTreatTrailBurst, tokens, card, icon, &Tokens});
struct TokenFlight {
  decltype(&ui::EffectManager::ShowTreatTrailBurst) burst;
  int32_t tokens = 0;
  engine::Vec3 start{};
  engine::Vec3 end{};
  // What the bar shows in the end. Another claim may have added to it by then.
  std::function<int64_t()> points;
  std::function<void()> onFirstArrival{};
  // Nothing may come between a milestone and its popup.
  bool reachesAMilestone = false;
};

base::Routine LetTokensFly(engine::Ref<MilestoneBar> bar, TokenFlight flight);

}  // namespace kit
