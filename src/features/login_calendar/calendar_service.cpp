/*
 * Runs the daily login calendar as a history with one entry per counted day, measured from a start
 * date that serves as day 0. MarkAsLoggedIn brings the stored record up to date on a visit: it
 * deals with a wrong date, begins a week where one is due, trims or fills the history, and saves.
 * ClaimDailyRewards then pays for today, has the day appended and, after the last day, opens the
 * next week. Save also stores the time of the visit, from which UtcNow and NormalizedNow correct
 * later clock readings.
 */
#include "features/login_calendar/calendar_service.h"

#include <fmt/format.h>

#include <algorithm>

#include "base/json_text.h"
#include "base/type.h"
#include "contracts/economy/scaled_coins.h"
#include "contracts/levels/level_progression_service.h"
#include "economy/inventory/transaction_contexts.h"
#include "economy/payments/payments.h"
#include "framework/events/event_bus.h"
#include "framework/logging.h"
#include "kit/last_ones.h"
#include "kit/waits.h"

namespace login_calendar {
namespace {

using base::DateTime;
using base::TimeSpan;
using enum RewardCollectionStatus;

int32_t LevelOrdinal() {
  return Services::LevelProgression().LevelOrdinal();
}

// Searches from the back for the last Missed, so Collected, Missed, Collected, Collected gives 2.
// Without a Missed the whole length is the answer, and an empty history gives 0.
int32_t CollectedAtTheEnd(const History& history) {
  return static_cast<int32_t>(std::find(history.rbegin(), history.rend(), Missed) - history.rbegin());
}

}  // namespace

DESCRIBE(DailyLoginCalendarSettings) {
  type.FIELD(ftueRewards).FIELD(regularRewards).FIELD(activatesAtLevel);
  type.FIELD(enableStreakCounter).FIELD(enableRewardReset);
}
SETTINGS_SECTION(DailyLoginCalendarSettings);

DESCRIBE(DailyLoginCalendarCycleData) {
  type.FIELD(startTime).FIELD(collectionHistory).FIELD(userLevelIndexAtCycleStart);
}

DESCRIBE(DailyLoginCalendarUserData) {
  type.FIELD(ShouldUseFtueCalendar).FIELD(ActiveCycle).FIELD(CycleOrdinal).FIELD(StreakCounter).FIELD(StreakBest);
  type.FIELD(LastSeenUtcTicks).FIELD(LastSeenLocalTicks).FIELD(CycleStartUtcTicks).FIELD(CycleStartLocalTicks);
}

DESCRIBE(DailyLoginCalendarLastDays) {
  type.FIELD(days);
}

base::Routine DailyLoginCalendarService::Start() {
  co_yield kit::WaitForThePlayer();
}

bool DailyLoginCalendarService::IsFeatureAvailable() const {
  // A week without days would end at every visit.
  const bool hasRewards = !settings.ftueRewards.empty() && !settings.regularRewards.empty();
  return hasRewards && LevelOrdinal() >= settings.activatesAtLevel;
}

bool DailyLoginCalendarService::IsTodayRewardReady() const {
  // Day 3 is ready with two entries and no longer with three. Day 0 is not ready even with an
  // empty history, as 0 is not greater than 0.
  return HasActiveCalendarCycle() && CurrentDayOrdinal() > DaysCounted();
}

std::vector<rules::InventoryItem> DailyLoginCalendarService::Rewards() const {
  const economy::IScaledCoinsConversionService& coins = Services::ScaledCoinsConversion();
  const int32_t level = Data().ActiveCycle.value().userLevelIndexAtCycleStart + 1;
  std::vector<rules::InventoryItem> rewards;
  for (const auto& reward : Data().ShouldUseFtueCalendar ? settings.ftueRewards : settings.regularRewards) {
    rewards.push_back(coins.IsScaledCoins(reward.type) ? coins.ConvertItem(reward.ToItem(), level) : reward.ToItem());
  }
  return rewards;
}

int32_t DailyLoginCalendarService::FinalDayOrdinal() const {
  return static_cast<int32_t>((Data().ShouldUseFtueCalendar ? settings.ftueRewards : settings.regularRewards).size());
}

int32_t DailyLoginCalendarService::CurrentDayOrdinal() const {
  // With seven rewards, a start nine days ago gives 7 and a start tomorrow gives 0, so the result
  // can also serve as a length for the history.
  return std::clamp(DaysSinceTheStart(), 0, FinalDayOrdinal());
}

DailyLoginCalendarService::TrackingOrdinals DailyLoginCalendarService::GetTrackingOrdinals() const {
  return {LevelOrdinal(), CurrentDayOrdinal(), Data().CycleOrdinal};
}

// A clock that goes back by minutes, also over midnight, stands still.
DateTime DailyLoginCalendarService::UtcNow() const {
  const DateTime lastSeen{Data().LastSeenUtcTicks};
  const DateTime now = time.UtcNow();
  // Last seen at 00:01, a clock at 23:59 is only two minutes behind, and 00:01 is kept. From one
  // hour behind on, the clock is believed.
  return lastSeen - now < TimeSpan::FromHours(1) ? std::max(now, lastSeen) : now;
}

// The local time in the zone in which the week began.
DateTime DailyLoginCalendarService::NormalizedNow() const {
  const DailyLoginCalendarUserData& data = Data();
  // The difference of the two readings is the zone's offset, such as six hours, and it stays the
  // same for the whole week wherever the device goes.
  if (data.CycleStartUtcTicks > 0) return UtcNow() + TimeSpan{data.CycleStartLocalTicks - data.CycleStartUtcTicks};
  if (data.LastSeenUtcTicks > 0) return UtcNow() + TimeSpan{data.LastSeenLocalTicks - data.LastSeenUtcTicks};
  return time.Now();
}

int32_t DailyLoginCalendarService::DaysSinceTheStart() const {
  // Both sides are cut to their dates first, so one minute over midnight counts as a day.
  return (NormalizedNow().Date() - Data().ActiveCycle.value().startTime.Date()).Days();
}

bool DailyLoginCalendarService::MarkAsLoggedIn() {
  if (!IsFeatureAvailable()) {
    throw base::InvalidOperationError(fmt::format("Feature not available! Current level: {}; Activates at: {}",
                                                  LevelOrdinal(), settings.activatesAtLevel));
  }
  // Comes before the check for a cycle, because it may put another record in place of the current
  // one.
  if (Data().ActiveCycle) RecoverFromAWrongDate();
  if (!HasActiveCalendarCycle()) {
    // A reason is passed only if an expired week has to be closed. The very first week has none
    // before it.
    StartNewRewardCycle(true, Data().ActiveCycle ? std::optional(Reason::timer_ended) : std::nullopt);
    return true;
  }
  // After a trim the history is as long as today's ordinal, so the next step finds no missed days
  // to add.
  InvalidateIfTimeTraveledBackward();
  // The call stands first in the condition, so missed days are noted even when the reset is
  // switched off.
  if (RecordMissedDays() && settings.enableRewardReset) StartNewRewardCycle(true, Reason::missed_streak);
  Save();
  return IsTodayRewardReady();
}

void DailyLoginCalendarService::RecoverFromAWrongDate() {
  const int32_t today = TimeSpan{NormalizedNow().ticks}.Days();
  // Keeps one offset for all records, so that their dates and today's are comparable.
  const auto dayOf = [zone = NormalizedNow() - UtcNow()](const DailyLoginCalendarUserData& data) {
    return (TimeSpan{data.LastSeenUtcTicks} + zone).Days();
  };
  // The record still shows the state of the last visit here, so it is remembered before anything
  // below replaces it.
  kit::Remember(lastDays.Value().days, Data(), dayOf);
  lastDays.Save();
  // Left on a later date, or before yesterday: one may be wrong, and what has happened on it counts only there.
  if (dayOf(Data()) > today || dayOf(Data()) < today - 1) {
    // Picks the latest record that is not after today: on day 10, with records of days 8, 9 and
    // 40, that of day 9. If there is none, the current record stays.
    const DailyLoginCalendarUserData* last = nullptr;
    for (const DailyLoginCalendarUserData& data : lastDays.Value().days) {
      if (dayOf(data) <= today && (!last || dayOf(data) > dayOf(*last))) last = &data;
    }
    if (last) GoOnAs(*last);
  }
  // For who has travelled, a week may begin tomorrow. The new one pays from tomorrow on, as today may have been paid.
  if (DaysSinceTheStart() < -1) StartNewRewardCycle(false, Reason::timer_ended);
}

void DailyLoginCalendarService::GoOnAs(const DailyLoginCalendarUserData& last) {
  // Read before the record is overwritten, since the best streak is the one value that must not
  // drop with it.
  const int32_t best = std::max(StreakBest(), last.StreakBest);
  Data() = last;
  Data().StreakBest = best;
}

void DailyLoginCalendarService::InvalidateIfTimeTraveledBackward() {
  const int32_t today = CurrentDayOrdinal();
  if (today >= DaysCounted()) return;
  framework::Log::Warning(fmt::format(
      "[DailyLoginCalendar] Backward time travel detected: TotalRewardDaysCounted={}, CurrentDayOrdinal={}. Trimming "
      "history.",
      DaysCounted(), today));
  // Worked out before the resize, which changes DaysCounted. A streak of 10 with three days
  // counted, set back to day 1, becomes 8, which keeps the days of earlier weeks. If the cut
  // removes a Missed, the count at the end of the history can be the greater one and wins.
  const int32_t streakWithout = Data().StreakCounter - (DaysCounted() - today);
  Data().ActiveCycle->collectionHistory.resize(static_cast<size_t>(today));
  Data().StreakCounter = std::max(CollectedAtTheEnd(CollectionHistory()), streakWithout);
}

bool DailyLoginCalendarService::RecordMissedDays() {
  // Today is left out, as it can still be claimed. With day 1 counted and a return on day 3 this
  // is 2, so one Missed is added. Past the end of the week it stops at the last day.
  const int32_t yesterday = std::min(DaysSinceTheStart() - 1, FinalDayOrdinal());
  if (yesterday <= DaysCounted()) return false;
  Data().ActiveCycle->collectionHistory.resize(static_cast<size_t>(yesterday), Missed);
  Data().StreakCounter = 0;
  return true;
}

void DailyLoginCalendarService::StartNewRewardCycle(bool makeRewardClaimable, std::optional<Reason> reason) {
  DailyLoginCalendarUserData& data = Data();
  // Has to be read before the new cycle is assigned: only a player without any cycle gets the
  // first week's rewards.
  data.ShouldUseFtueCalendar = !data.ActiveCycle;
  const int32_t dayReached = reason ? EndRewardCycle(*reason) : 0;
  // Starting yesterday makes today day 1, which can be claimed at once. Starting today makes it
  // day 0, and the first reward comes tomorrow.
  data.ActiveCycle = {
      time.Now().Date().AddDays(makeRewardClaimable ? -1 : 0), {}, Services::LevelProgression().LevelIndex()};
  data.CycleStartUtcTicks = time.UtcNow().ticks;
  data.CycleStartLocalTicks = time.Now().ticks;
  Save();
  Services::EventBus().PublishToAll(
      DailyLoginCalendarWeekStartedEvent{LevelOrdinal(), data.CycleOrdinal, dayReached, StreakCounter(), StreakBest()});
}

int32_t DailyLoginCalendarService::EndRewardCycle(Reason reason) {
  if (reason == Reason::timer_ended) RecordMissedDays();
  const auto logins = static_cast<int32_t>(std::ranges::count(CollectionHistory(), Collected));
  // After a missed streak only the logins count: Collected, Missed gives 1, where the other
  // reasons would give 2.
  const int32_t dayReached = reason == Reason::missed_streak ? logins : DaysCounted();
  Services::EventBus().PublishToAll(DailyLoginCalendarWeekEndedEvent{LevelOrdinal(), Data().CycleOrdinal,
                                                                     CollectionHistory(), logins, reason, dayReached,
                                                                     StreakCounter(), StreakBest()});
  // Raised after the event, which must still carry the number of the week that ended.
  ++Data().CycleOrdinal;
  return dayReached;
}

economy::RewardBundle DailyLoginCalendarService::ClaimDailyRewards() {
  if (!IsTodayRewardReady()) throw base::InvalidOperationError("Daily bonus is not ready for collection");
  // Midnight may have passed since the login.
  RecordMissedDays();
  // Taken before a new week can begin, as that changes both the day and the week number.
  const auto [level, day, week] = GetTrackingOrdinals();
  const rules::InventoryItem reward = Rewards().at(static_cast<size_t>(day - 1));
  const std::string details = base::JsonObjectBuilder().Add("week_ordinal", week).Add("day_ordinal", day).ToString();
  const economy::RewardBundle granted =
      economy::Grant(economy::RewardBundle::CreateSingleItemBundle(reward),
                     economy::TransactionContext::CreateContext(economy::GameFeature::DailyLoginCalendar, details),
                     [this] { RecordCollectedDay(); });
  Services::EventBus().PublishToAll(DailyLoginCalendarDailyRewardClaimedEvent{
      level, week, day, reward.Type, reward.Amount, economy::BalanceAfterPayments(reward.Type), StreakCounter()});
  // The claim is published before this, so its event precedes those for the end and the start of a
  // week.
  if (day == FinalDayOrdinal()) StartNewRewardCycle(false, Reason::last_reward_claimed);
  return granted;
}

void DailyLoginCalendarService::RecordCollectedDay() {
  DailyLoginCalendarUserData& data = Data();
  data.ActiveCycle->collectionHistory.push_back(Collected);
  // A running streak goes on over the border of a week, where the history starts empty. From 0 it
  // is counted anew, which gives 1 right after a Missed.
  data.StreakCounter = data.StreakCounter != 0 ? data.StreakCounter + 1 : CollectedAtTheEnd(CollectionHistory());
  data.StreakBest = std::max(data.StreakBest, data.StreakCounter);
  Save();
}

void DailyLoginCalendarService::FastForward(TimeSpan span) {
  if (!Data().ActiveCycle) return;
  // Moves the start back instead of the clock, so a span of one day makes day 2 into day 3.
  Data().ActiveCycle->startTime = Data().ActiveCycle->startTime - span;
  Save();
}

void DailyLoginCalendarService::DeleteData() {
  // The old week is closed while its data is still there. The new one then gets no reason, so it
  // isn't closed a second time.
  if (Data().ActiveCycle) EndRewardCycle(Reason::timer_ended);
  Data() = {};
  StartNewRewardCycle(false, std::nullopt);
}

void DailyLoginCalendarService::StartCycleWith(DateTime startTime, int32_t collectedDays) {
  // Replaces the running week without publishing its end. The number of collected days must not be
  // negative, as it becomes the length of the history.
  DailyLoginCalendarUserData& data = Data();
  data.ActiveCycle = {startTime, History(static_cast<size_t>(collectedDays), Collected),
                      Services::LevelProgression().LevelIndex()};
  data.CycleOrdinal = 1;
  if (IsStreakCounterEnabled()) data.StreakCounter += collectedDays;
  data.StreakBest = std::max(data.StreakBest, data.StreakCounter);
  Save();
}

void DailyLoginCalendarService::Save() {
  Data().LastSeenUtcTicks = UtcNow().ticks;
  // Adds the device's present offset to the corrected UTC time. Taking the local clock directly
  // would mix a held-back clock into the offset.
  Data().LastSeenLocalTicks = Data().LastSeenUtcTicks + (time.Now() - time.UtcNow()).ticks;
  SavePersistedData();
}

}  // namespace login_calendar
