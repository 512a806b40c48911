/*
 * Finds one participant by id, or its rank, in standings that are gathered anew at each call, so
 * two calls may see different values.
 */
#include "kit/competition/standings.h"

#include "base/errors.h"

namespace kit {

TournamentParticipant ITournamentParticipants::Participant(int64_t id) const {
  const Standings all = Gather();
  const auto found = std::ranges::find(all, id, &TournamentParticipant::id);
  if (found == all.end()) throw base::KeyNotFoundError("There is no participant " + std::to_string(id));
  return *found;
}

int32_t ITournamentParticipants::Rank(int64_t id) const {
  const Standings ordered = OrderedByValue();
  const auto found = std::ranges::find(ordered, id, &TournamentParticipant::id);
  // The index counts from 0, so the leader's 0 becomes rank 1.
  return found == ordered.end() ? 0 : static_cast<int32_t>(found - ordered.begin()) + 1;
}

}  // namespace kit
