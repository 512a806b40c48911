#pragma once

#include "base/errors.h"
#include "contracts/economy/rewards_service.h"

namespace app {

// While it exists every grant fails: for a story that shows that nobody is left stuck.
class BrokenRewards final : private economy::IRewardProvider {
 public:
  BrokenRewards() { Services::Rewards().AddProvider(*this); }
  ~BrokenRewards() override { Services::Rewards().RemoveProvider(*this); }

 private:
  bool CanReplaceReward(economy::RewardType) const override {
    throw base::InvalidOperationError("The rewards are broken.");
  }
};

}  // namespace app
