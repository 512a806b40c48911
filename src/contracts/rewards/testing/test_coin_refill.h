/*
 * Stands in for the coin refill in tests, with its state in public fields that a test may set
 * directly. Coins and remaining time are independent: no time passes by itself, and moving the
 * timer gathers no coins. Collecting does reach outside, to the inventory and the event bus, so
 * both must be there.
 */
#pragma once

#include "contracts/economy/inventory_service.h"
#include "contracts/rewards/coin_refill_service.h"

namespace rewards {

// A refill that stands where the test puts it.
class TestCoinRefill final : public ICoinRefillService {
 public:
  bool IsInitialized() const override { return true; }
  base::Routine Initialize() override { return {}; }
  bool FeatureEnabled() const override { return true; }
  bool Unlocked() const override { return isUnlocked; }

  bool TimerStarted() const override { return isStarted; }
  void StartTimer() override { isStarted = true; }
  void StopTimer() override { isStarted = false; }
  // A full refill takes four hours here: one hour elapsed leaves three.
  void SetTimer(base::TimeSpan elapsedTime) override { remaining = base::TimeSpan::FromHours(4) - elapsedTime; }
  base::TimeSpan RemainingTime() const override { return remaining; }
  base::TimeSpan TimeUntilCoins(int64_t) const override { return remaining; }

  void RefreshCoins() override {}
  int32_t Coins() const override { return coins; }
  int32_t CoinsCap() const override { return 1500; }
  bool CoinsAreMaxed() const override { return coins >= CoinsCap(); }
  void DiscountTime() override { remaining -= base::TimeSpan::FromMinutes(30); }
  void SetFull() override {
    coins = CoinsCap();
    remaining = {};
  }
  void CollectCoins() override {
    // The exchange empties the purse before the balance changes, and the event comes last, so its
    // listeners find the timer stopped and back at four hours.
    Services::Inventory().GetCoins().RealBalanceApplyDelta(std::exchange(coins, 0), nullptr);
    StopTimer();
    SetTimer({});
    Services::EventBus().Publish(CoinRefillServiceCoinsRefilledEvent{});
  }

  bool isUnlocked = true;
  bool isStarted = false;
  int32_t coins = 250;
  base::TimeSpan remaining = base::TimeSpan::FromMinutes(195);
};

}  // namespace rewards
