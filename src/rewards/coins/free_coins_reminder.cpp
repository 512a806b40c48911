#include "contracts/economy/inventory_service.h"
#include "contracts/levels/level_progression_service.h"
#include "contracts/rewards/coin_refill_service.h"
#include "contracts/rewards/periodic_reward_service.h"
#include "device/reminders/reminder.h"

namespace rewards {
namespace {

const device::Reminder whenShortOfCoins(device::ReminderOrder::HourlyCoins, [](device::IReminderPlan& plan) {
  const int64_t entryFee = Services::LevelProgression().LevelEntryFee().Amount();
  if (Services::Inventory().GetCoinsRealBalance() >= 2 * entryFee) return;
  const ICoinRefillService& refill = Services::CoinRefillService();
  const base::TimeSpan wait =
      refill.Unlocked() ? refill.TimeUntilCoins(entryFee) : Services::PeriodicReward().RemainingTime();
  plan.Safe("LocalNotifications.General.HourlyCoins", plan.Now() + wait);
});

}  // namespace
}  // namespace rewards
