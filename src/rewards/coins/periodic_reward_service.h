#pragma once

#include "base/clock.h"
#include "contracts/economy/stored_currency.h"
#include "contracts/economy/time_limited_boosters_service.h"
#include "contracts/rewards/periodic_reward_service.h"
#include "framework/persistence/persisted.h"
#include "levels/waiting_service.h"

namespace rewards {

struct PeriodicRewardUserData : framework::IClientOnlyData {
  static void Describe(base::Describing<PeriodicRewardUserData>& type);

  // Of the next collection; nothing until it has been set up.
  economy::StoredCurrency reward;
  // In seconds.
  int64_t rewardFrequency = 0;
  // In ticks of UTC; 0 for never.
  int64_t lastCollectedTime = 0;
  int64_t collectedOnAWrongDate = 0;
};

// Amount and interval are read anew at every collection: from the economy, or from a coin booster while one runs.
class PeriodicRewardService final : public IPeriodicRewardService,
                                    public levels::WaitingService,
                                    private framework::ServiceWithPersistedData<PeriodicRewardUserData> {
 public:
  PeriodicRewardService(framework::Persisted<PeriodicRewardUserData> data, const base::ITimeProvider& time,
                        const economy::ITimeLimitedBoostersService& boosters, levels::Prerequisites prerequisites = {})
      : WaitingService(std::move(prerequisites)), ServiceWithPersistedData(data), time(time), boosters(boosters) {}

  bool IsReady() override { return RemainingTime() == base::TimeSpan::Zero(); }
  rules::Currency Reward() override { return EnsuredData().reward.Value(); }
  base::TimeSpan RemainingTime() override;
  rules::Currency CollectReward() override;
  void ResetTimer() override;

 private:
  void OnPrerequisitesReady() override;
  void OnBoosterActivated(const economy::TimeLimitedBoosterActivatedEvent& event);
  const PeriodicRewardUserData& EnsuredData();
  void SetUp();
  void SetUp(rules::Currency reward, int64_t frequencySeconds);

  const base::ITimeProvider& time;
  const economy::ITimeLimitedBoostersService& boosters;
  base::Subscription activations;
};

}  // namespace rewards
