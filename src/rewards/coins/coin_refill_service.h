#pragma once

#include "base/clock.h"
#include "contracts/rewards/coin_refill_service.h"
#include "framework/calendar/wait.h"
#include "framework/persistence/persisted.h"
#include "levels/waiting_service.h"

namespace rewards {

// The coins grow evenly from target to target, from none at the start to the cap at the last. Both round up, and need
// at least one target.
struct CoinRefillCalculator {
  static int32_t CalculateCoins(int32_t gameStartCost, base::TimeSpan elapsedTime,
                                const std::vector<RefillTarget>& targets);
  static base::TimeSpan TimeUntilCoins(int64_t amount, int32_t gameStartCost, const std::vector<RefillTarget>& targets);
  static int32_t CoinsMaxCap(int32_t gameStartCost, const std::vector<RefillTarget>& targets);
};

struct CoinRefillServiceUserData {
  static void Describe(base::Describing<CoinRefillServiceUserData>& type);

  bool timerStarted = false;
  base::SerializableDateTimeUtc timerStartTime{};
  base::SerializableDateTimeUtc lastCollectedTime{};
  // The entry fee of this level measures the whole refill.
  int32_t startLevelOrdinal = 0;
};

class CoinRefillService final : public ICoinRefillService,
                                public levels::WaitingService,
                                private framework::ServiceWithPersistedData<CoinRefillServiceUserData> {
 public:
  CoinRefillService(framework::Persisted<CoinRefillServiceUserData> data, const base::ITimeProvider& time,
                    levels::Prerequisites prerequisites = {})
      : WaitingService(std::move(prerequisites)), ServiceWithPersistedData(data), time(time) {}

  bool FeatureEnabled() const override;
  bool Unlocked() const override;

  bool TimerStarted() const override { return Data().timerStarted; }
  void StartTimer() override;
  void StopTimer() override;
  void SetTimer(base::TimeSpan elapsedTime) override;
  base::TimeSpan RemainingTime() const override;
  base::TimeSpan TimeUntilCoins(int64_t amount) const override;

  void RefreshCoins() override;
  int32_t Coins() const override { return coins; }
  int32_t CoinsCap() const override;
  void CollectCoins() override;
  bool CoinsAreMaxed() const override { return coins >= CoinsCap(); }
  void SetFull() override;
  void DiscountTime() override;

 private:
  bool IsFilling() const { return Unlocked() && TimerStarted(); }
  framework::Wait Filling() const;
  void SaveStart(base::DateTime moment);
  int32_t GameStartCost() const;

  const base::ITimeProvider& time;
  int32_t coins = 0;
};

}  // namespace rewards
