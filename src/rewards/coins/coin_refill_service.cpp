/*
 * Lets free coins gather along a curve of targets, each a minute and a multiple of the cost of
 * starting a game, and pays them out when collected. The calculator does the arithmetic of the
 * curve, and the service feeds it the saved start, the clock and the settings. Filling turns the
 * saved times into elapsed and remaining time. RefreshCoins stores the amount that CollectCoins
 * deposits, so it has to run before a collection, and collecting stops the timer.
 */
#include "rewards/coins/coin_refill_service.h"

#include <algorithm>
#include <cmath>

#include "base/json_text.h"
#include "base/numbers.h"
#include "base/type.h"
#include "economy/inventory/transaction_contexts.h"
#include "economy/payments/payments.h"
#include "economy/player_level.h"
#include "economy/settings/economy_settings.h"
#include "player_data/api/all_player_data_dto.h"
#include "player_data/sync/server_sections.h"
#include "telemetry/details.h"

namespace rewards {
namespace {

using base::DateTime;
using base::TimeSpan;

const std::vector<RefillTarget>& Targets() {
  return Settings::CoinRefillServiceSettings().refillTargets;
}

void RequireAny(const std::vector<RefillTarget>& targets) {
  if (targets.empty()) throw base::InvalidOperationError("The coin refill has no targets.");
}

TimeSpan TotalTime() {
  RequireAny(Targets());
  return TimeSpan::FromMinutes(std::ranges::max(Targets(), {}, &RefillTarget::targetMinute).targetMinute);
}

// Clamping comes before the cast, because converting a double outside the range of int32_t is
// undefined.
int32_t RoundedUp(double coins) {
  return static_cast<int32_t>(std::clamp<double>(std::ceil(coins), 0, INT32_MAX));
}

const player_data::ServerSectionOf<CoinRefillServiceUserData> serverSection(
    &player_data::AllPlayerDataDto::coinRefillUserDataDto);

}  // namespace

// Takes the last target for the highest, so the targets must be in rising order.
int32_t CoinRefillCalculator::CoinsMaxCap(int32_t gameStartCost, const std::vector<RefillTarget>& targets) {
  RequireAny(targets);
  return RoundedUp(targets.back().targetGameStartCosts * static_cast<float>(gameStartCost));
}

// Finds the first target not yet passed and interpolates from the one before it. At a cost of 500
// with targets {60, 1} and {240, 3}, 9000 seconds leave 5400 of the second stretch's 10800, so the
// share is 0.5 and the result (1 + 0.5 * 2) * 500 = 1000. Past the last target the cap holds.
int32_t CoinRefillCalculator::CalculateCoins(int32_t gameStartCost, TimeSpan elapsedTime,
                                             const std::vector<RefillTarget>& targets) {
  const double seconds = std::trunc(elapsedTime.TotalSeconds());
  // This also keeps a target at minute 0 away from the division below, where its stretch would be
  // zero long: any positive time has already passed it.
  if (seconds <= 0) return 0;
  RefillTarget previous;
  for (const RefillTarget& target : targets) {
    const double secondsToGo = target.targetMinute * 60.0 - seconds;
    if (secondsToGo >= 0) {
      const double share = 1 - secondsToGo / ((target.targetMinute - previous.targetMinute) * 60.0);
      const float growth = target.targetGameStartCosts - previous.targetGameStartCosts;
      return RoundedUp((previous.targetGameStartCosts + share * growth) * gameStartCost);
    }
    previous = target;
  }
  return CoinsMaxCap(gameStartCost, targets);
}

// The curve read backwards: 1000 coins at a cost of 500 are 2 costs, halfway between targets {60,
// 1} and {240, 3}, which gives minute 150. An amount beyond the curve yields the last target's
// minute.
TimeSpan CoinRefillCalculator::TimeUntilCoins(int64_t amount, int32_t gameStartCost,
                                              const std::vector<RefillTarget>& targets) {
  const double wanted = static_cast<double>(amount) / gameStartCost;
  RefillTarget previous;
  for (const RefillTarget& target : targets) {
    if (wanted <= target.targetGameStartCosts) {
      const double share =
          (wanted - previous.targetGameStartCosts) / (target.targetGameStartCosts - previous.targetGameStartCosts);
      return TimeSpan::FromMinutes(std::lerp(previous.targetMinute, target.targetMinute, share));
    }
    previous = target;
  }
  return TimeSpan::FromMinutes(previous.targetMinute);
}

DESCRIBE(CoinRefillServiceUserData) {
  type.FIELD(timerStarted).FIELD(timerStartTime).FIELD(lastCollectedTime).FIELD(startLevelOrdinal);
}

bool CoinRefillService::FeatureEnabled() const {
  return Settings::CoinRefillServiceSettings().featureEnabled && !Targets().empty();
}

bool CoinRefillService::Unlocked() const {
  return FeatureEnabled() && economy::MainLevelOrdinal() >= Settings::CoinRefillServiceSettings().availableFromLevel;
}

// Repeated calls keep the first start. The level is saved with it, so the cost that the coins are
// reckoned by stays the same if the player advances during the fill.
void CoinRefillService::StartTimer() {
  if (TimerStarted()) return;
  Data().timerStarted = true;
  Data().timerStartTime = time.UtcNow();
  Data().startLevelOrdinal = economy::MainLevelOrdinal();
  SavePersistedData();
}

void CoinRefillService::StopTimer() {
  Data().timerStarted = false;
  SavePersistedData();
}

void CoinRefillService::SetTimer(TimeSpan elapsedTime) {
  SaveStart(time.UtcNow() - elapsedTime);
}

// A gift of time counts though it begins before the last collection.
void CoinRefillService::SaveStart(DateTime moment) {
  Data().timerStartTime = moment;
  // Filling goes by the later of the two times, so a start moved back would have no effect unless
  // the collection moved with it.
  Data().lastCollectedTime = std::min<DateTime>(Data().lastCollectedTime, moment);
  SavePersistedData();
}

// What was collected on a wrong date isn't there again when that date comes.
framework::Wait CoinRefillService::Filling() const {
  const DateTime now = time.UtcNow();
  const DateTime collected = Data().lastCollectedTime;
  const DateTime start = Data().timerStartTime;
  // Unlike SaveStart, this leaves the time of the last collection alone.
  const auto save = [this](DateTime moment) {
    Data().timerStartTime = moment;
    SavePersistedData();
  };
  // A collection later than now was stamped by a different clock. It is passed over, as the fill
  // would otherwise begin in the future.
  return {collected > now ? start : std::max(start, collected), TotalTime(), now, save};
}

TimeSpan CoinRefillService::RemainingTime() const {
  return IsFilling() ? Filling().Left() : TimeSpan::Zero();
}

TimeSpan CoinRefillService::TimeUntilCoins(int64_t amount) const {
  if (!IsFilling()) return TimeSpan::Zero();
  const TimeSpan fromTheStart = CoinRefillCalculator::TimeUntilCoins(amount, GameStartCost(), Targets());
  // If the amount is reached at minute 150 and 100 minutes have elapsed, 50 are left; an amount
  // already gathered gives zero.
  return std::max(TimeSpan::Zero(), fromTheStart - Filling().Elapsed());
}

int32_t CoinRefillService::GameStartCost() const {
  // A damaged record may name none.
  const int32_t levelOrdinal = std::max(Data().startLevelOrdinal, 1);
  return base::Low32(Settings::Economy().GetGameStartCostForLevel(levelOrdinal).Amount);
}

int32_t CoinRefillService::CoinsCap() const {
  // Level 0 counts as no recorded start. Without this check GameStartCost would fall back to level
  // 1 and yield a cap.
  return Data().startLevelOrdinal == 0 ? 0 : CoinRefillCalculator::CoinsMaxCap(GameStartCost(), Targets());
}

void CoinRefillService::RefreshCoins() {
  coins = IsFilling() ? CoinRefillCalculator::CalculateCoins(GameStartCost(), Filling().Elapsed(), Targets()) : 0;
  // Published on each refresh that finds the coins at their maximum, so listeners may hear it
  // repeatedly.
  if (CoinsAreMaxed()) Services::EventBus().Publish(CoinRefillServiceFullEvent{});
}

void CoinRefillService::CollectCoins() {
  base::JsonObjectBuilder details;
  // Read before the deposit, whose callback stops the timer.
  details.Add("seconds_left", std::to_string(telemetry::WholeSeconds(RemainingTime())));
  const auto context =
      economy::TransactionContext::CreateContext(economy::GameFeature::FreeCoinWidget, details.ToString());
  economy::Deposit({{rules::ItemType::Coins, coins}}, context, [this] {
    // Set before StopTimer, whose save then writes both changes.
    Data().lastCollectedTime = time.UtcNow();
    StopTimer();
  });
  Services::EventBus().Publish(CoinRefillServiceCoinsRefilledEvent{});
}

void CoinRefillService::SetFull() {
  // Has to come first: it may set the start to now, which SetTimer then moves back by the whole
  // filling time.
  StartTimer();
  SetTimer(TotalTime());
  RefreshCoins();
}

void CoinRefillService::DiscountTime() {
  const int32_t minutes = Settings::CoinRefillServiceSettings().minutesDiscountedOnAdRewarded;
  SaveStart(Data().timerStartTime.Value().AddMinutes(-minutes));
  RefreshCoins();
}

}  // namespace rewards
