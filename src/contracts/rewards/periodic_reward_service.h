#pragma once

#include "base/time.h"
#include "contracts/services.h"
#include "framework/context/game_service.h"
#include "rules/economy/currency.h"

namespace rewards {

// The next reward has been set up.
struct CoinsFundUpdateEvent {
  rules::Currency Reward;
};

// A coin booster has paid its first reward into the real balance. Whoever shows it arriving says so in `Consumed`;
// otherwise the shown balance jumps.
struct CoinsFundRewardedEvent {
  rules::Currency Reward;
  mutable bool Consumed = false;
};

// Free coins, once in every interval.
class IPeriodicRewardService : public virtual framework::IGameService {
 public:
  virtual bool IsReady() = 0;
  virtual rules::Currency Reward() = 0;
  virtual base::TimeSpan RemainingTime() = 0;
  // Credits the real balance and starts the next interval, ready or not.
  virtual rules::Currency CollectReward() = 0;
  // Makes it ready.
  virtual void ResetTimer() = 0;
};

}  // namespace rewards

SERVICE_GETTER(PeriodicReward, rewards::IPeriodicRewardService)
