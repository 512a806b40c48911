#pragma once

#include <vector>

#include "base/enum.h"
#include "base/time.h"
#include "contracts/services.h"
#include "contracts/settings.h"
#include "framework/context/game_service.h"

namespace rewards {

ENUM(CoinRefillAdsButtonActivationBehaviour, DiscountTime = 0, SetsFull = 1);

// So many times the cost of starting a game can be collected at this minute.
struct RefillTarget {
  static void Describe(base::Describing<RefillTarget>& type);

  int32_t targetMinute = 0;
  float targetGameStartCosts = 0;
};

struct CoinRefillServiceSettings : base::Object {
  static void Describe(base::Describing<CoinRefillServiceSettings>& type);

  bool featureEnabled = false;
  int32_t availableFromLevel = 5;
  std::vector<RefillTarget> refillTargets;
  // What a rewarded ad does.
  CoinRefillAdsButtonActivationBehaviour adsButtonActivationBehaviour =
      CoinRefillAdsButtonActivationBehaviour::DiscountTime;
  int32_t minMinutesLeftToActivateAdsButton = 210;
  int32_t maxMinutesLeftToActivateAdsButton = 30;
  int32_t minutesDiscountedOnAdRewarded = 30;
};

// After a collection.
struct CoinRefillServiceCoinsRefilledEvent {};
// A refresh has found the coins at their cap.
struct CoinRefillServiceFullEvent {};

// Free coins that gather over time, up to a cap.
class ICoinRefillService : public virtual framework::IGameService {
 public:
  virtual bool FeatureEnabled() const = 0;
  virtual bool Unlocked() const = 0;

  virtual bool TimerStarted() const = 0;
  virtual void StartTimer() = 0;
  virtual void StopTimer() = 0;
  virtual void SetTimer(base::TimeSpan elapsedTime) = 0;
  // Until it is full.
  virtual base::TimeSpan RemainingTime() const = 0;
  // Until so many coins have gathered, or all that it holds.
  virtual base::TimeSpan TimeUntilCoins(int64_t amount) const = 0;

  virtual void RefreshCoins() = 0;
  // As last refreshed.
  virtual int32_t Coins() const = 0;
  virtual int32_t CoinsCap() const = 0;
  // Credits the real balance, and stops the timer.
  virtual void CollectCoins() = 0;
  virtual bool CoinsAreMaxed() const = 0;
  virtual void SetFull() = 0;
  virtual void DiscountTime() = 0;
};

}  // namespace rewards

SERVICE_GETTER(CoinRefillService, rewards::ICoinRefillService)
SETTINGS_GETTER(CoinRefillServiceSettings, rewards::CoinRefillServiceSettings)
