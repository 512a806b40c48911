#pragma once

#include "features/cup/api/cup_api.h"

namespace teams {
class IDuvedodozUsers;
}

namespace cup {

// For so many minutes after a stage's end its results settle.
struct CupCooldowns {
  int32_t stageEndedMinutes = 0;
  int32_t finalStageEndedMinutes = 0;
};

// One cup as the game sees it: the server's answers, the names of those in them, and what the times mean.
class Cup {
 public:
  Cup(std::unique_ptr<ICupApi> api, teams::IDuvedodozUsers& users, CupCooldowns cooldowns, base::CancelToken life)
      : api(std::move(api)), users(users), cooldowns(cooldowns), life(std::move(life)) {}

  // For the leaderboards.
  const ICupApi& Api() const { return *api; }
  std::vector<CupStagePtr> Stages() const { return api->Stages(); }
  CupStagePtr FirstStage() const { return api->FirstStage(); }
  CupStagePtr FinalStage() const { return api->FinalStage(); }
  CupStagePtr CurrentStage() const { return api->CurrentStage(); }
  CupStagePtr Stage(Id stageId) const { return api->Stage(stageId); }
  base::DateTime LastCheckedServerTime() const { return api->LastCheckedServerTime().ToDateTime(); }
  // Where a player of that rank goes from there. Null if they are out.
  CupStagePtr NextStageForRank(Id stageId, int32_t rank) const;

  // Both end when the names are known too.
  base::Task<> PeekData();
  base::Task<> UpdateData();
  base::Task<> PostScore(Id userId, int32_t score) { return api->PostScore(userId, score); }

  // From the start of the first entry stage to the end of the last. None if there is no such stage.
  std::optional<DateTimeInterval> EntryPointPeriod() const;
  std::optional<Id> ScheduledStageId(base::DateTime time) const;
  // An invalid id if there is none. Neither end of a cooldown belongs to it.
  Id StageInCooldown(base::DateTime time) const;
  base::DateTime EndOfCooldown(const CupStage& stage) const;

 private:
  base::Task<> RequestNames(std::vector<Id> ids);

  std::unique_ptr<ICupApi> api;
  teams::IDuvedodozUsers& users;
  CupCooldowns cooldowns;
  base::CancelToken life;
};

}  // namespace cup
