#include "contracts/economy/inventory_service.h"
#include "contracts/levels/level_progression_service.h"
#include "contracts/rewards/coin_refill_service.h"
#include "contracts/rewards/periodic_reward_service.h"
#include "device/reminders/reminder.h"

namespace rewards {
namespace {

base::TimeSpan TimeUntilFreeCoins() {
  const ICoinRefillService& refill = Services::CoinRefillService();
  return refill.Unlocked() ? refill.RemainingTime() : Services::PeriodicReward().RemainingTime();
}

const device::Reminder whenShortOfCoins(device::ReminderOrder::HourlyCoins, [](device::IReminderPlan& plan) {
  const int64_t entryFee = Services::LevelProgression().LevelEntryFee().Amount();
  if (Services::Inventory().GetCoinsRealBalance() >= 2 * entryFee) return;
  plan.Safe("LocalNotifications.General.HourlyCoins", plan.Now() + TimeUntilFreeCoins());
});

}  // namespace
}  // namespace rewards
