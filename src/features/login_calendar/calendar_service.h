#pragma once

#include <optional>
#include <vector>

#include "base/clock.h"
#include "base/enum.h"
#include "contracts/economy/reward_bundle.h"
#include "contracts/services.h"
#include "contracts/settings.h"
#include "framework/context/starting_service.h"
#include "framework/persistence/persisted.h"

namespace login_calendar {

ENUM(RewardCollectionStatus, Missed = 0, Collected = 1);
ENUM(DailyLoginCalendarTimerEndedReason, last_reward_claimed = 0, timer_ended = 1, missed_streak = 2);

using History = std::vector<RewardCollectionStatus>;

struct DailyLoginCalendarSettings : virtual base::Object {
  static void Describe(base::Describing<DailyLoginCalendarSettings>& type);

  // One for each day: of the player's first week, and of all later ones.
  std::vector<economy::SerializableItemWithQuantity> ftueRewards;
  std::vector<economy::SerializableItemWithQuantity> regularRewards;
  int32_t activatesAtLevel = 0;
  // Whether the streak is shown. It is counted in any case.
  bool enableStreakCounter = false;
  // A missed day begins a new week.
  bool enableRewardReset = false;
};

struct DailyLoginCalendarCycleData {
  static void Describe(base::Describing<DailyLoginCalendarCycleData>& type);

  // The local midnight of day 0, which has no reward.
  base::DateTime startTime{};
  // From day 1 on.
  History collectionHistory{};
  // Scaled coins keep the worth that they had then.
  int32_t userLevelIndexAtCycleStart = 0;
};

struct DailyLoginCalendarUserData {
  static void Describe(base::Describing<DailyLoginCalendarUserData>& type);

  bool ShouldUseFtueCalendar = false;
  std::optional<DailyLoginCalendarCycleData> ActiveCycle{};
  int32_t CycleOrdinal = 1;
  int32_t StreakCounter = 0;
  int32_t StreakBest = 0;
  // Two readings of one moment give a time zone's offset. They stay on this device.
  int64_t LastSeenUtcTicks = 0;
  int64_t LastSeenLocalTicks = 0;
  int64_t CycleStartUtcTicks = 0;
  int64_t CycleStartLocalTicks = 0;
};

// The record as it was left on each of the last three dates.
struct DailyLoginCalendarLastDays : framework::IClientOnlyData {
  static void Describe(base::Describing<DailyLoginCalendarLastDays>& type);

  std::vector<DailyLoginCalendarUserData> days;
};

struct DailyLoginCalendarWeekStartedEvent {
  int32_t LevelOrdinal = 0;
  int32_t WeekOrdinal = 0;
  int32_t DayReachedPrevious = 0;
  int32_t StreakCounter = 0;
  int32_t StreakBest = 0;
};

struct DailyLoginCalendarWeekEndedEvent {
  int32_t LevelOrdinal = 0;
  int32_t WeekOrdinal = 0;
  History Attendance{};
  int32_t NumberOfLogins = 0;
  DailyLoginCalendarTimerEndedReason Reason{};
  int32_t DayReached = 0;
  int32_t StreakCounter = 0;
  int32_t StreakBest = 0;
};

struct DailyLoginCalendarDailyRewardClaimedEvent {
  int32_t LevelOrdinal = 0;
  int32_t WeekOrdinal = 0;
  int32_t DayOrdinal = 0;
  rules::ItemType Reward{};
  int64_t RewardAmount = 0;
  int64_t BalanceAfterReward = 0;
  int32_t StreakCounter = 0;
};

class IDailyLoginCalendarService : public virtual framework::IGameService {
 public:
  struct TrackingOrdinals {
    int32_t level = 0;
    int32_t day = 0;
    int32_t week = 0;
  };

  virtual bool IsFeatureAvailable() const = 0;
  virtual bool IsStreakCounterEnabled() const = 0;
  virtual bool HasActiveCalendarCycle() const = 0;
  virtual bool IsTodayRewardReady() const = 0;
  // Notes the missed days, begins a week if one is due, and answers whether today's reward is ready. An error unless
  // the feature is available.
  virtual bool MarkAsLoggedIn() = 0;
  // These need a cycle, which MarkAsLoggedIn sees to.
  virtual std::vector<rules::InventoryItem> Rewards() const = 0;
  virtual TrackingOrdinals GetTrackingOrdinals() const = 0;
};

class DailyLoginCalendarService final : public IDailyLoginCalendarService,
                                        public framework::StartingService,
                                        private framework::ServiceWithPersistedData<DailyLoginCalendarUserData> {
 public:
  DailyLoginCalendarService(framework::Persisted<DailyLoginCalendarUserData> data,
                            framework::Persisted<DailyLoginCalendarLastDays> lastDays,
                            const DailyLoginCalendarSettings& settings, const base::ITimeProvider& time)
      : ServiceWithPersistedData(data), lastDays(lastDays), settings(settings), time(time) {}

  bool IsFeatureAvailable() const override;
  bool IsStreakCounterEnabled() const override { return settings.enableStreakCounter; }
  bool HasActiveCalendarCycle() const override {
    return Data().ActiveCycle && DaysSinceTheStart() <= FinalDayOrdinal();
  }
  bool IsTodayRewardReady() const override;
  int32_t StreakCounter() const { return Data().StreakCounter; }
  int32_t StreakBest() const { return Data().StreakBest; }

  // These need a cycle, which MarkAsLoggedIn sees to.
  const History& CollectionHistory() const { return Data().ActiveCycle.value().collectionHistory; }
  std::vector<rules::InventoryItem> Rewards() const override;
  // 0 on the day on which the last week was finished.
  int32_t CurrentDayOrdinal() const;
  int32_t FinalDayOrdinal() const;
  TrackingOrdinals GetTrackingOrdinals() const override;

  bool MarkAsLoggedIn() override;
  // Answers what was granted. An error unless it is ready.
  economy::RewardBundle ClaimDailyRewards();

  // For developers.
  void FastForward(base::TimeSpan span);
  void DeleteData();
  void StartCycleWith(base::DateTime startTime, int32_t collectedDays);

 private:
  using Reason = DailyLoginCalendarTimerEndedReason;

  base::Routine Start() override;
  base::DateTime UtcNow() const;
  base::DateTime NormalizedNow() const;
  int32_t DaysSinceTheStart() const;
  int32_t DaysCounted() const { return static_cast<int32_t>(CollectionHistory().size()); }
  void RecoverFromAWrongDate();
  void GoOnAs(const DailyLoginCalendarUserData& last);
  void InvalidateIfTimeTraveledBackward();
  bool RecordMissedDays();
  void RecordCollectedDay();
  void StartNewRewardCycle(bool makeRewardClaimable, std::optional<Reason> reason);
  // Answers the day that was reached.
  int32_t EndRewardCycle(Reason reason);
  void Save();

  framework::Persisted<DailyLoginCalendarLastDays> lastDays;
  const DailyLoginCalendarSettings& settings;
  const base::ITimeProvider& time;
};

}  // namespace login_calendar

SERVICE_GETTER(LoginCalendar, login_calendar::DailyLoginCalendarService)
SETTINGS_GETTER(LoginCalendar, login_calendar::DailyLoginCalendarSettings)
