#pragma once
// What the star tournament and the leagues have in common: both count the player's stars.

#include "contracts/features/feature_events.h"
#include "economy/payments/payments.h"

namespace tournaments {

inline constexpr char finishPriority[] = "StarTournamentFinish";

struct WeeklyLeaderboardStartedEvent {
  tournaments::TournamentType TournamentType{};
};

bool AreTournamentsUnlocked();
bool IsOnline();
int32_t StarsOfThePlayer();
// The mark saves the new tournament, and the stars go back to 0 with it. Those of the unlocking win are kept.
void BeginWithoutStars(const economy::Mark& mark);

}  // namespace tournaments
