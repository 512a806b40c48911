#pragma once
// For the mocked services of the competitions.

#include "base/random.h"
#include "kit/competition/standings.h"

namespace kit {

class TournamentParticipantsMock final : public ITournamentParticipants {
 public:
  TournamentParticipantsMock& WithParticipants(Standings value) {
    participants = std::move(value);
    return *this;
  }
  Standings Gather() const override { return participants; }

 private:
  Standings participants;
};

struct MockPlayerNameGenerator {
  static std::string GetNameForIndex(int32_t index) { return "Player" + std::to_string(index); }
};

// The player first, each with a value from 0 to the largest.
inline Standings GenerateMockParticipants(int32_t count, int32_t largestValue, base::IRandom& random) {
  Standings participants;
  for (int32_t id = 0; id < count; ++id) {
    const std::string name = id == playerId ? "YOU" : MockPlayerNameGenerator::GetNameForIndex(id);
    participants.push_back({id, name, random.Next(0, largestValue + 1)});
  }
  return participants;
}

}  // namespace kit
