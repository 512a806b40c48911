#pragma once
// What the player is shown when a season is over.

#include <memory>

#include "framework/flows/action_flow.h"

namespace season_pass {

// The bank's popup, until its coins have flown.
std::shared_ptr<framework::ActionFlow> MakeBankOpenFlow();
// Closes the season unless that was done, hands out what it owes, and offers the rest of its card back.
std::shared_ptr<framework::ActionFlow> MakeFinishFlow();

}  // namespace season_pass
