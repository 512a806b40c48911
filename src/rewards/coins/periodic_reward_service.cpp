#include "rewards/coins/periodic_reward_service.h"

#include <algorithm>

#include "contracts/economy/inventory_service.h"
#include "economy/inventory/transaction_contexts.h"
#include "economy/payments/payments.h"
#include "economy/player_level.h"
#include "economy/settings/economy_settings.h"
#include "framework/calendar/wait.h"
#include "framework/persistence/save_together.h"
#include "player_data/settings/time_limited_booster_settings.h"

namespace rewards {
namespace {

using base::TimeSpan;
using rules::Currency;

constexpr auto coinBooster = economy::TimeLimitedBooster::CoinReward;

TimeSpan Seconds(int64_t seconds) {
  return TimeSpan{base::ticksPerSecond} * seconds;
}

}  // namespace

DESCRIBE(PeriodicRewardUserData) {
  type.FIELD(reward).FIELD(rewardFrequency).FIELD(lastCollectedTime).FIELD(collectedOnAWrongDate);
}

void PeriodicRewardService::OnPrerequisitesReady() {
  EnsuredData();
  activations = Services::EventBus().Listen<&PeriodicRewardService::OnBoosterActivated>(this);
}

const PeriodicRewardUserData& PeriodicRewardService::EnsuredData() {
  if (Data().reward.amount == 0) SetUp();
  if (Data().lastCollectedTime == 0) ResetTimer();
  return Data();
}

void PeriodicRewardService::SetUp() {
  const economy::EconomySettings& economy = Settings::Economy();
  const int32_t level = economy::MainLevelOrdinal();
  if (!boosters.IsActive(coinBooster)) {
    return SetUp(economy.GetPeriodicRewardForLevel(level), economy.GetPeriodicRewardFrequencySeconds());
  }
  const rules::ItemType item = boosters.GetItemThatActivatedCurrentTLB(coinBooster);
  const player_data::TLBSetting& setting = Settings::TimeLimitedBooster().perItemSettings.At(item);
  SetUp(rules::Coins{economy.GetGameStartCostForLevel(level).Amount * setting.coinsRewardAsPercentageOfGameStart},
        static_cast<int64_t>(setting.frequencySeconds));
}

void PeriodicRewardService::SetUp(Currency reward, int64_t frequencySeconds) {
  Data().reward = reward;
  Data().rewardFrequency = frequencySeconds;
  SavePersistedData();
  Services::EventBus().PublishToAll(CoinsFundUpdateEvent{reward});
}

void PeriodicRewardService::ResetTimer() {
  Data().lastCollectedTime = (time.UtcNow() - Seconds(Data().rewardFrequency)).ticks;
  SavePersistedData();
}

TimeSpan PeriodicRewardService::RemainingTime() {
  const TimeSpan interval = Seconds(EnsuredData().rewardFrequency);
  const int64_t now = time.UtcNow().ticks;
  if (framework::BringBack(Data().lastCollectedTime, Data().collectedOnAWrongDate, now)) SavePersistedData();
  return std::max(interval - TimeSpan{now - Data().lastCollectedTime}, TimeSpan::Zero());
}

Currency PeriodicRewardService::CollectReward() {
  const Currency reward = Reward();
  const auto context = economy::TransactionContext::For(economy::GameFeature::FreeCoinWidget).Build();
  economy::Deposit({{rules::GetItemType(reward.Type()), reward.Amount()}}, context, [this] {
    Data().lastCollectedTime = time.UtcNow().ticks;
    SetUp();
  });
  return reward;
}

void PeriodicRewardService::OnBoosterActivated(const economy::TimeLimitedBoosterActivatedEvent& event) {
  if (event.TimeLimitedBooster != coinBooster || !boosters.IsActive(coinBooster)) return;
  SetUp();
  framework::AfterSaving([reward = CollectReward()] {
    const CoinsFundRewardedEvent rewarded{reward};
    Services::EventBus().PublishToAll(rewarded);
    if (!rewarded.Consumed) Services::Inventory().Item(reward.Type()).SyncRealAndVisualizedBalance();
  });
}

}  // namespace rewards
