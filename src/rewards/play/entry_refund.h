#pragma once

namespace levels {
class StartingGameOptions;
}

namespace rewards {

// For a round that could not begin: gives back the price and the boosters that the play popup took for it.
void RefundEntry(const levels::StartingGameOptions& options);

}  // namespace rewards
