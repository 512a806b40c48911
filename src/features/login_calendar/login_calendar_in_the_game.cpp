// What the calendar adds to the game's lists: its copy on the server, tracking, reminders, a cheat and the preset.

#include <fmt/format.h>

#include <cmath>

#include "contracts/devtools/play_mode.h"
#include "device/reminders/local_notifications_settings.h"
#include "device/reminders/reminder.h"
#include "features/login_calendar/calendar_service.h"
#include "features/login_calendar/daily_login_popup.h"
#include "framework/console/command_set.h"
#include "player_data/api/all_player_data_dto.h"
#include "player_data/sync/server_sections.h"
#include "telemetry/generic_tracking.h"
#include "telemetry/joined.h"
#include "telemetry/tracking_rows.h"

namespace login_calendar {
namespace {

using base::DateTime;
using player_data::DailyLoginCalendarPlayerDataDto;
using telemetry::Joined;
using telemetry::TrackingRow;

std::optional<DailyLoginCalendarPlayerDataDto> ToDto(const DailyLoginCalendarUserData& data) {
  // Without a cycle there is no section to send, and the start time below is read without a
  // further check.
  if (!data.ActiveCycle) return {};
  auto section = player_data::SameMembers<DailyLoginCalendarPlayerDataDto>(data);
  // The start is set by hand, because the section holds it in milliseconds and the local data as a
  // date and time.
  section.activeCycle->startTimeMs = data.ActiveCycle->startTime.ToUnixMilliseconds();
  return section;
}

// The server has the start as an instant, which in another time zone is no midnight, and perhaps on another date.
DateTime StartDateOf(const DailyLoginCalendarPlayerDataDto& section, const DailyLoginCalendarUserData& local) {
  // The local cycle is taken for the same one if the ordinals match and the starts are less than a
  // day apart. A local start of midnight on the 10th and a server start that reads 22:00 on the
  // 9th are two hours apart, so the local date is kept.
  const DateTime start = DateTime::FromUnixMilliseconds(section.activeCycle->startTimeMs).ToLocal();
  const bool isKnown = local.ActiveCycle && local.CycleOrdinal == section.cycleOrdinal &&
                       std::abs((local.ActiveCycle->startTime - start).TotalDays()) < 1;
  // For an unknown cycle, adding twelve hours and dropping the time rounds to the nearest
  // midnight. 22:00 on the 9th becomes 10:00 on the 10th, and so the 10th; 03:00 on the 10th also
  // gives the 10th.
  return isKnown ? local.ActiveCycle->startTime : start.AddHours(12).Date();
}

DailyLoginCalendarUserData FromDto(const DailyLoginCalendarPlayerDataDto& section, DailyLoginCalendarUserData local) {
  // The local data is not moved from, since StartDateOf still compares against it.
  auto data = player_data::SameMembers(section, local);
  if (section.activeCycle) data.ActiveCycle->startTime = StartDateOf(section, local);
  return data;
}

const player_data::ServerSectionOf section(&player_data::AllPlayerDataDto::dailyLoginCalendarPlayerDataDto, &ToDto,
                                           &FromDto);

void Track(std::string_view trigger, std::initializer_list<telemetry::Argument> arguments) {
  telemetry::TrackGenericEvent(Services::Tracking(), "daily_log_in_calendar", trigger, arguments);
}

const TrackingRow weekStarted([](const DailyLoginCalendarWeekStartedEvent& week) {
  // The rewards are read from the service when the event is handled. Types and amounts are joined
  // from the same list, so the entries of both texts match by position.
  const std::vector<rules::InventoryItem> rewards = Services::LoginCalendar().Rewards();
  Track("week_started",
        {week.LevelOrdinal, week.WeekOrdinal, Joined(rewards, &rules::InventoryItem::Type),
         Joined(rewards, &rules::InventoryItem::Amount), week.DayReachedPrevious, week.StreakCounter, week.StreakBest});
});

const TrackingRow claimed([](const DailyLoginCalendarDailyRewardClaimedEvent& day) {
  Track("daily_reward_claimed", {day.LevelOrdinal, day.WeekOrdinal, day.DayOrdinal, day.Reward, day.RewardAmount,
                                 day.BalanceAfterReward, day.StreakCounter});
});

const TrackingRow weekEnded([](const DailyLoginCalendarWeekEndedEvent& week) {
  Track("week_ended", {week.LevelOrdinal, week.WeekOrdinal, Joined(week.Attendance), week.NumberOfLogins, week.Reason,
                       week.DayReached, week.StreakCounter, week.StreakBest});
});

const device::Reminder reminders(device::ReminderOrder::LoginCalendar, [](device::IReminderPlan& plan) {
  const auto& calendar = Services::GetService<IDailyLoginCalendarService>();
  if (!calendar.IsFeatureAvailable() || !calendar.HasActiveCalendarCycle()) return;
  const device::LocalNotificationsSettings& hours = Settings::LocalNotifications();
  const DateTime today = plan.Now().Date();
  if (calendar.IsTodayRewardReady()) {
    // With the hour set to 18, a plan made at noon is for 18:00 today and one made at 19:00 is for
    // 18:00 tomorrow. A plan made at exactly 18:00 still names today.
    const DateTime time = today.AddHours(hours.dailyGiftScheduleTimeInHours);
    plan.Direct("LocalNotifications.General.DailyGift", plan.Now() > time ? time.AddDays(1) : time);
  }
  // This reminder does not depend on today's reward and is planned for tomorrow in each case, so
  // both may be planned together.
  if (calendar.IsStreakCounterEnabled()) {
    plan.Direct("LocalNotifications.General.DailyLoginStreak",
                today.AddDays(1).AddHours(hours.dailyLoginStreakScheduleTimeInHours));
  }
});

const framework::CommandSet cheats("DailyBonusCheats", framework::CommandScope::Home, [](framework::Declarations& add) {
  add.Group("Daily Bonus");
  // Takes the same path as the home button, so it opens nothing while the feature is unavailable.
  add.Button("Show Daily Calendar", [] { DailyLoginPopup::LogInAndOpen(); }).ClosesConsole();
  add.Button("Reset Daily data", [] { Services::LoginCalendar().DeleteData(); });
  add.Button("Fast-Forward A Day", [] { Services::LoginCalendar().FastForward(base::TimeSpan::FromDays(1)); });
  add.Button("Fast-Forward 7 Days", [] { Services::LoginCalendar().FastForward(base::TimeSpan::FromDays(7)); });
});

const devtools::PlayModeStep preset(70, [](const devtools::CustomPlayModeSettings& preset) {
  constexpr int daysOutOfReach = 1000;
  const DateTime today = Services::TimeProvider().Now().Date();
  // A negative day in the preset is raised to zero.
  const int32_t collected = preset.dailyLoginBonus ? std::max(preset.dailyLoginDay, 0) : 0;
  // The cycle must have started one day further back than the number of rewards collected, which
  // makes today the next one. With 3 collected it starts four days ago; with 0 it starts
  // yesterday. With the bonus off, the start lies 1000 days ahead.
  const int days = preset.dailyLoginBonus ? -(collected + 1) : daysOutOfReach;
  Services::LoginCalendar().StartCycleWith(today.AddDays(days), collected);
  framework::Log::Info(
      fmt::format("Saving DailyLoginCalendarUserData in CustomPlayModeInitializer Settings.dailyLoginBonus = {}",
                  preset.dailyLoginBonus));
});

}  // namespace
}  // namespace login_calendar
