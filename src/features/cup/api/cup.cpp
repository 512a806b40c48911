/*
 * Refreshes a cup through its api and tells what its times and ranks mean. A refresh awaits the
 * api first, since its success is what gives the cup a current and a final stage, and then asks
 * for the users' names. The questions about time take the clock from the caller.
 */
#include "features/cup/api/cup.h"

#include <algorithm>

#include "features/teams/guilds/duvedodoz_users.h"

namespace cup {

CupStagePtr Cup::NextStageForRank(Id stageId, int32_t rank) const {
  const CupStagePtr stage = Stage(stageId);
  if (!stage) return nullptr;
  // The first span that holds the rank wins: with 1-10 and then 11-50, rank 12 takes the second.
  for (const CupStageTransition& transition : stage->Transitions) {
    if (transition.RankSpan.InRank(rank)) return Stage(transition.ToStageId);
  }
  return nullptr;
}

base::Task<> Cup::PeekData() {
  co_await api->PeekData();
  std::vector<Id> ids = CurrentStage()->Participants.Ids();
  std::ranges::copy(FinalStage()->Participants.Ids(), std::back_inserter(ids));
  co_await RequestNames(ids);
}

base::Task<> Cup::UpdateData() {
  co_await api->UpdateData();
  co_await RequestNames(CurrentStage()->Participants.Ids());
}

base::Task<> Cup::RequestNames(std::vector<Id> ids) {
  try {
    co_await WithinTheTimeLimit(users.RequestDuvedodozUsers(ids), life);
  } catch (const base::CancelledError&) {
    // A cancel passes unchanged, so that callers can tell it from a failure.
    throw;
  } catch (const base::Error&) {
    throw base::Error("Failed to request solitaire users");
  }
}

std::optional<DateTimeInterval> Cup::EntryPointPeriod() const {
  std::optional<DateTimeInterval> period;
  for (const CupStagePtr& stage : Stages()) {
    if (!stage->IsEntryPoint) continue;
    if (!period) period = stage->ActivePeriod;
    // Relies on the stages being in the order of their starts: entry stages of days 1-2 and 3-4
    // give 1-4.
    period->End = stage->ActivePeriod.End;
  }
  return period;
}

std::optional<Id> Cup::ScheduledStageId(base::DateTime time) const {
  for (const CupStagePtr& stage : Stages()) {
    if (stage->ActivePeriod.IsInInterval(time)) return stage->Id;
  }
  return {};
}

Id Cup::StageInCooldown(base::DateTime time) const {
  for (const CupStagePtr& stage : Stages()) {
    // For an end at 12:00 and 30 minutes, 12:01 is inside, but 12:00 and 12:30 are not.
    if (stage->ActivePeriod.End < time && time < EndOfCooldown(*stage)) return stage->Id;
  }
  return {};
}

base::DateTime Cup::EndOfCooldown(const CupStage& stage) const {
  return stage.ActivePeriod.End.AddMinutes(stage.IsFinal ? cooldowns.finalStageEndedMinutes
                                                         : cooldowns.stageEndedMinutes);
}

}  // namespace cup
