#pragma once
// A cup's stages and the made-up people in them, after cup.json. Nothing here is stored: the same cup, stage and time
// give the same standings.

#include <optional>
#include <string>
#include <vector>

#include "stand_ins/server/schedule.h"
#include "stand_ins/server/server.h"

namespace stand_ins {

// The ranks from `first` to `last` go on to that stage.
struct CupTransition {
  int32_t first = 0;
  int32_t last = 0;
  int64_t nextStageId = 0;
};

struct PlannedStage {
  // Its very last moment still belongs to it.
  bool HasEndedAt(base::DateTime now) const { return now > end; }

  // From 1, in the order of the file.
  int64_t id = 0;
  std::string name{};
  base::DateTime start{};
  base::DateTime end{};
  bool isEntryPoint = false;
  // About as many tokens has the best of the made-up players at the end. The others are spread evenly below.
  int32_t bestRival = 0;
  std::vector<CupTransition> transitions{};
};

struct CupScore {
  int64_t coreUserId = 0;
  int64_t tokens = 0;
};

struct CupPlan {
  // None unless the caller is told of a cup with this activity's id.
  static std::optional<CupPlan> Find(const Request& request, const std::string& id);

  // Null if there is none.
  const PlannedStage* Stage(int64_t stageId) const;
  // A whole group, best first. Without a player all of it is made up.
  std::vector<CupScore> Standings(const PlannedStage& stage, std::optional<CupScore> player, base::DateTime now) const;

  std::string id;
  Occurrence occurrence;
  int32_t groupSize = 0;
  std::vector<PlannedStage> stages{};
};

}  // namespace stand_ins
