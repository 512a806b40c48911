#pragma once

#include "framework/flows/action_flow.h"

namespace quests {

// Pays the full milestones, a popup each: the overflow of one may fill the next.
class QuestRewardFlow final : public framework::ActionFlow {
 private:
  base::Task<> Execute(base::CancelToken token) override;
};

}  // namespace quests
