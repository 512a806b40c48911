#pragma once
// Who takes part in a competition against bots, and who leads.

#include <algorithm>
#include <cstdint>
#include <string>
#include <tuple>
#include <vector>

#include "base/object.h"

namespace kit {

// No bot has it.
inline constexpr int64_t playerId = 0;

struct TournamentParticipant {
  bool IsPlayer() const { return id == playerId; }
  int32_t Value() const { return value; }
  bool operator==(const TournamentParticipant&) const = default;

  int64_t id = 0;
  std::string name{};
  // Stars, crowns, wins or points.
  int32_t value = 0;
};

using Standings = std::vector<TournamentParticipant>;

// The highest value first. The player wins a tie, and of two bots the one with the higher id does.
template <class Standing>
std::vector<Standing> OrderedByValue(std::vector<Standing> standings) {
  std::ranges::stable_sort(standings, std::greater{}, [](const Standing& standing) {
    return std::tuple(standing.Value(), standing.IsPlayer(), standing.id);
  });
  return standings;
}

class ITournamentParticipants : public virtual base::Object {
 public:
  // As they stand at this moment, in no order.
  virtual Standings Gather() const = 0;

  int32_t Count() const { return static_cast<int32_t>(Gather().size()); }
  Standings OrderedByValue() const { return kit::OrderedByValue(Gather()); }
  // A KeyNotFoundError if there is none.
  TournamentParticipant Participant(int64_t id) const;
  // From 1; 0 for somebody who takes no part.
  int32_t Rank(int64_t id) const;
};

}  // namespace kit
