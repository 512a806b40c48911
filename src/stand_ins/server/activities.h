#pragma once
// The live-ops events that the server lists, after the rules in activities.json. docs/liveops.md describes that file.

#include <string>
#include <vector>

#include "stand_ins/server/schedule.h"
#include "stand_ins/server/server.h"

namespace stand_ins {

// One occurrence of a rule.
struct ListedActivity {
  // As the game knows it: "2026-01-07_0000_Regatta-Summer".
  std::string id;
  std::string type;
  Occurrence occurrence;
  // In the form that the game is sent.
  base::JsonValue json;
};

// Of each rule whose first level the caller has reached: those that ended in the last 60 days, and the one that runs.
// In the order of their ends. A rule that cannot be read is reported and left out.
std::vector<ListedActivity> ListActivities(const Request& request);

}  // namespace stand_ins
