/*
 * Stands in for the periodic reward in tests: the remaining time is whatever the test sets, and
 * the reward is ready only when that is exactly zero. Collecting returns zero coins, credits
 * nothing and leaves the time as it was.
 */
#pragma once

#include "contracts/rewards/periodic_reward_service.h"

namespace rewards {

// An empty chest whose clock stands still.
class MockPeriodicRewardService final : public IPeriodicRewardService {
 public:
  MockPeriodicRewardService& WithRemainingTimeToNextReward(base::TimeSpan span) {
    remaining = span;
    return *this;
  }

  bool IsInitialized() const override { return true; }
  base::Routine Initialize() override { return {}; }
  bool IsReady() override { return remaining == base::TimeSpan::Zero(); }
  rules::Currency Reward() override { return rules::Coins::Zero(); }
  base::TimeSpan RemainingTime() override { return remaining; }
  rules::Currency CollectReward() override { return Reward(); }
  void ResetTimer() override {}

 private:
  base::TimeSpan remaining;
};

}  // namespace rewards
