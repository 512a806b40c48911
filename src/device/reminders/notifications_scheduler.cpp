/*
 * Plans the reminders that the device shows while the player is away. When the game enters the
 * background, the scheduler service carries out a cancellation that is still due and builds a
 * fresh ReminderPlan, which goes through the absences, the new player's next level and the
 * registered features. Reminders for single occasions go straight to the notifications service,
 * while those for the start and end of events are first collected by time and sent at the end. On
 * return to the foreground a flag is set, and the next tick cancels what was planned.
 */
#include <map>

#include "base/type.h"
#include "contracts/levels/level_progression_service.h"
#include "device/reminders/local_notifications_service.h"
#include "device/reminders/safe_time.h"
#include "engine_support/coroutines/waits.h"
#include "framework/async/engine_proxy.h"
#include "framework/context/registration.h"
#include "player_data/remote/settings_service.h"

namespace device {

SETTINGS_SECTION(LocalNotificationsSettings);

DESCRIBE(LocalNotificationsSettings) {
  type.FIELD(canScheduleInactivityNotifications).FIELD(canScheduleFTUENotifications);
  type.FIELD(canScheduleTimerBasedNotifications).FIELD(inactivityScheduleTimeInHours);
  type.FIELD(dailyGiftScheduleTimeInHours).FIELD(dailyLoginStreakScheduleTimeInHours);
  type.FIELD(dailyTasksMorningScheduleTimeInHours).FIELD(dailyTasksEveningScheduleTimeInHours);
  type.FIELD(treatTrailMorningScheduleTimeInHours).FIELD(treatTrailEveningScheduleTimeInHours);
  type.FIELD(startNighttimeInterruptionInHours).FIELD(endNighttimeInterruptionInHours);
  type.FIELD(timerBasedEndingOffsetTimeToScheduleInHours).FIELD(timerBasedStartedOffsetTimeToScheduleInHours);
  type.FIELD(cooldownAfterSessionEndsInHours);
}

namespace {

using base::DateTime;

// Up to this level a player hears only of the next level, and of no feature.
constexpr int32_t ftueLevelThreshold = 9;

// Only a time marked as UTC is converted. Any other kind is taken to be local already.
DateTime Local(DateTime time) {
  return time.kind == base::DateKind::Utc ? time.ToLocal() : time;
}

// An absent bound stays absent and so sets no limit.
std::optional<DateTime> Local(std::optional<DateTime> time) {
  return time ? std::optional(Local(*time)) : std::nullopt;
}

// One pass over all reminders.
class ReminderPlan final : public IReminderPlan {
 public:
  using IReminderPlan::Safe;

  void MakeAll();

  DateTime Now() const override { return now; }
  void Direct(std::string_view prefix, DateTime time) override;
  void Safe(std::string_view prefix, DateTime time, const Bounds& bounds) override;
  void EventStarted(std::string_view prefix, DateTime nextStart) override;
  void EventEnding(std::string_view prefix, DateTime nextEnd) override;

 private:
  std::optional<DateTime> SafeTime(DateTime time, const Bounds& bounds) const;
  void Merge(std::string_view prefix, std::string_view prefixOfSeveral, std::optional<DateTime> time);
  void PlanInactivity();
  void PlanFeatures(bool withTimers);

  // The reminder to send at one moment. The second prefix takes the place of the first as soon as
  // another event falls on the same moment.
  struct Merged {
    std::string prefix;
    std::string prefixOfSeveral;
  };

  const LocalNotificationsSettings& settings = Settings::LocalNotifications();
  // Read once, so that all reminders of a pass are measured from the same moment. Events that are
  // pushed to the end of the cooldown thereby get exactly equal times and can merge.
  const DateTime now = Services::TimeProvider().Now();
  // Keyed by the exact local time: two events a second apart remain two reminders.
  std::map<DateTime, Merged> merged;
};

void ReminderPlan::MakeAll() {
  if (settings.canScheduleInactivityNotifications) PlanInactivity();
  const int32_t level = Services::LevelProgression().LevelOrdinal();
  // Level 9 still counts as new, level 10 doesn't.
  const bool isNew = level <= ftueLevelThreshold;
  if (isNew && settings.canScheduleFTUENotifications) {
    Safe("LocalNotifications.FTUE.Level" + std::to_string(level), now.AddMinutes(10));
  }
  // Called even when the timers are off, because the Tower reminders are planned regardless.
  PlanFeatures(!isNew && settings.canScheduleTimerBasedNotifications);
  // Must follow PlanFeatures: a reminder sent earlier could no longer be merged with a later one.
  // The times have been through SafeTime already, so Direct is enough.
  for (const auto& [time, reminder] : merged) Direct(reminder.prefix, time);
}

void ReminderPlan::PlanInactivity() {
  constexpr std::pair<int, const char*> absences[] = {{1, "24h"}, {2, "48h"},  {3, "3d"},  {5, "5d"},
                                                      {7, "7d"},  {14, "14d"}, {30, "30d"}};
  // Counted from today's fixed hour and not from the moment of leaving. With the hour at 18, a
  // player who leaves on Monday at 20:00 gets the "24h" reminder on Tuesday at 18:00, after 22
  // hours. These go through Direct, so neither the night nor the cooldown moves them.
  const DateTime today = now.Date().AddHours(settings.inactivityScheduleTimeInHours);
  for (const auto& [days, suffix] : absences) {
    Direct(std::string("LocalNotifications.General.Inactivity") + suffix, today.AddDays(days));
  }
}

void ReminderPlan::PlanFeatures(bool withTimers) {
  for (const Reminder* reminder : Reminder::All()) {
    if (!withTimers && reminder->order != ReminderOrder::Tower) continue;
    try {
      reminder->plan(*this);
    } catch (...) {
      // A feature that throws loses only the rest of its own reminders. The other features are
      // still planned.
      framework::Log::Error(std::current_exception());
    }
  }
}

void ReminderPlan::Direct(std::string_view prefix, DateTime time) {
  // A time that is past or exactly now gives no reminder, so the offset below is above zero.
  if (Local(time) <= now) return;
  // Limited before the cast, since a double beyond the range of int32_t can't be converted. The
  // cast drops the fraction: 90.7 seconds become 90.
  const double seconds = std::min<double>((Local(time) - now).TotalSeconds(), INT32_MAX);
  auto& texts = Services::LocalizationService();
  Services::LocalNotificationsService().ScheduleLocalNotification({
      .secondsOffsetFromNow = static_cast<int32_t>(seconds),
      .title = texts.Localize("LocalNotifications.Title").Value,
      .bodyText = texts.Localize(std::string(prefix) + ".Text").Value,
      .trackingType = std::string(prefix),
      .titleKey = std::string(prefix),
  });
}

// Without an acceptable time the reminder is left out.
void ReminderPlan::Safe(std::string_view prefix, DateTime time, const Bounds& bounds) {
  if (const auto safeTime = SafeTime(time, bounds)) Direct(prefix, *safeTime);
}

void ReminderPlan::EventStarted(std::string_view prefix, DateTime nextStart) {
  // With an offset of 4 hours, a start at 14:00 asks for 18:00. A start at 19:00 asks for 23:00,
  // which a night from 21 to 8 moves to 08:00. The bound keeps such a move from landing before the
  // event has started.
  const DateTime wanted = nextStart.AddHours(settings.timerBasedStartedOffsetTimeToScheduleInHours);
  Merge(prefix, "LocalNotifications.Events.MultipleReady", SafeTime(wanted, {.activationTime = nextStart}));
}

void ReminderPlan::EventEnding(std::string_view prefix, DateTime nextEnd) {
  // With an offset of 4 hours and a night from 21 to 8, an end at 10:00 asks for 06:00 and gets
  // 08:00. For an end at 07:00 the morning would be too late, so the evening before at 21:00 is
  // tried.
  const DateTime wanted = nextEnd.AddHours(-settings.timerBasedEndingOffsetTimeToScheduleInHours);
  Merge(prefix, "LocalNotifications.Events.MultipleEnding", SafeTime(wanted, {.deactivationTime = nextEnd}));
}

std::optional<DateTime> ReminderPlan::SafeTime(DateTime time, const Bounds& bounds) const {
  return GetSafeScheduledTime(
      settings, now, Local(time),
      {Local(bounds.activationTime), Local(bounds.deactivationTime), bounds.checkCooldownAfterSessionEnds});
}

void ReminderPlan::Merge(std::string_view prefix, std::string_view prefixOfSeveral, std::optional<DateTime> time) {
  if (!time) return;
  // If the moment is taken, the entry there stays and only its prefix changes. The wording for
  // several comes from whichever event was there first, even if one event starts and the other
  // ends. A third event changes nothing more.
  const auto [place, isFirst] = merged.try_emplace(*time, Merged{std::string(prefix), std::string(prefixOfSeveral)});
  if (!isFirst) place->second.prefix = place->second.prefixOfSeveral;
}

// Reminders exist only while the game is out of focus: losing it plans them, and regaining it cancels them.
class LocalNotificationsSchedulerService final : public framework::StartingService, public framework::ITickable {
 public:
  // Carries out the cancellation that the return to the foreground has only marked.
  void Tick() override { CancelIfDue(); }

 private:
  base::Routine Start() override;
  void ScheduleNotifications();
  void CancelIfDue();

  framework::CompositeDisposable subscriptions;
  bool isCancelDue = false;
};

base::Routine LocalNotificationsSchedulerService::Start() {
  co_yield engine_support::WaitForServices<ILocalNotificationsService, player_data::SettingsService>();
  // Clears reminders that are still pending from before this start.
  Services::LocalNotificationsService().CancelAllNotifications();
  auto& engine = Services::GetService<framework::IEngineProxy>();
  subscriptions += engine.EnteredForeground.Subscribe([this] { isCancelDue = true; });
  subscriptions += engine.EnteredBackground.Subscribe([this] { ScheduleNotifications(); });
}

void LocalNotificationsSchedulerService::ScheduleNotifications() {
  // Returns before CancelIfDue, so a cancellation that is due stays due.
  if (!framework::GlobalContext::Get().IsInitialized()) return;
  // Left for later, it would take the new plan with it.
  CancelIfDue();
  // A new plan each time, because the current time and the merged reminders belong to a single
  // pass.
  ReminderPlan().MakeAll();
}

void LocalNotificationsSchedulerService::CancelIfDue() {
  // The flag is cleared as it is read, so one return to the foreground leads to one cancellation,
  // whether a tick or the next plan comes first.
  if (std::exchange(isCancelDue, false)) Services::LocalNotificationsService().CancelAllNotifications();
}

const framework::ServiceGroup scheduler("device/reminders", [](framework::Registration& game) {
  game.Add<LocalNotificationsSchedulerService>();
});

}  // namespace
}  // namespace device
