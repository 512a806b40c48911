#pragma once
// The other players. There are none yet, so they are made up: the same people in every data folder, whether the player
// meets them in a team, its feed, a profile or a competition. `Teams` knows who is in which team by now.

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace stand_ins {

// Of one who has won every level, and plays for crowns.
struct Crowns {
  int32_t total = 0;
  int32_t mostAtOnce = 0;
  int32_t bestRank = 0;
  bool wonLastTime = false;
  // In the tournament that runs.
  int32_t current = 0;
  int32_t rank = 0;
};

struct Person {
  int64_t coreUserId = 0;
  std::string name{};
  int32_t levelIndex = 0;
  int32_t avatarId = 0;
  // Item types.
  std::vector<int64_t> cardBacks{};
  int64_t selectedCardBack = 0;
  // How long ago they last played, whenever one asks.
  int64_t idleSeconds = 0;
  std::optional<Crowns> crowns{};
};

// A team as it is before the player has met it. Its first member owns it, and the next two are its admins.
struct MadeUpTeam {
  std::string name;
  std::string description;
  int32_t icon = 0;
  std::vector<int64_t> members{};
};

// By rising id. No two share a name.
const std::vector<Person>& Population();
// Null for anybody else, such as a real player.
const Person* FindPerson(int64_t coreUserId);

const std::vector<MadeUpTeam>& MadeUpTeams();
// Made-up teams describe themselves in English. Other descriptions stay as they are.
std::string InThePlayersLanguage(const std::string& description);

// A seed that depends on both numbers, and is far from the seeds of their neighbours.
int32_t SeedOf(int64_t first, int64_t second);

}  // namespace stand_ins
