#pragma once

#include "framework/flows/action_flow.h"

namespace tournaments {

// Shows the final table of a week. Then it pays the rank's chest, and with that the player changes leagues.
class LeaguesTournamentRewardFlow final : public framework::ActionFlow {
  base::Task<> Execute(base::CancelToken token) override;
};

}  // namespace tournaments
