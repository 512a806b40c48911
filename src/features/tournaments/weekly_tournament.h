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
// The mark saves the tournament, and the player has as many stars from then on. A new one begins with none, but those
// of the unlocking win are kept.
void BeginWithStars(int32_t stars, const economy::Mark& mark);

}  // namespace tournaments
