#pragma once
// What a round costs: the entry price, and the boosters that the player takes along. It is owed back until the round
// has been dealt, so neither a level that can't be dealt nor a kill on the way into one costs anything.

#include <vector>

#include "economy/payments/payments.h"

namespace levels {
class StartingGameOptions;
}

namespace rewards {

// False, with nothing taken or marked, if the player is short. `boosters` are those that leave the stock.
[[nodiscard]] bool PayTheEntry(const levels::StartingGameOptions& options, const std::vector<rules::ItemType>& boosters,
                               const economy::Mark& mark);
// The round has been dealt.
void KeepTheEntry();
// The round could not begin. Does nothing if none was paid for.
void RefundTheEntry();

}  // namespace rewards
