// Where globe trotting joins the game: its services, its section of the server's record, its icon beside the stake, its
// reminder, its achievement and its cheats.

#include "device/reminders/reminder.h"
#include "features/globe_trotting/globe_trotting_service.h"
#include "features/globe_trotting/journey_popup.h"
#include "framework/console/command_set.h"
#include "framework/context/registration.h"
#include "kit/achievements.h"
#include "player_data/api/all_player_data_dto.h"
#include "player_data/sync/server_sections.h"
#include "rewards/play/stake_icon.h"

namespace globe_trotting {
namespace {

// The service gets the saved user data, the settings and the clock here. The lambdas below look
// the service up when they run, not when these constants are built.
const framework::ServiceGroup services("globe_trotting", [](framework::Registration& game) {
  game.Add<GlobeTrottingService>(game.Saved<GlobeTrottingUserData>(), Settings::GlobeTrottingSettings(),
                                 game.Get<base::ITimeProvider>());
});

// The section carries the same struct that the service saves.
const player_data::ServerSectionOf<GlobeTrottingUserData> serverSection(
    &player_data::AllPlayerDataDto::globeTrottingUserDataDto);

const rewards::StakeIcon stakeIcon(rewards::StakeIconOrder::GlobeTrotting, []() -> std::optional<economy::RewardType> {
  return Services::GlobeTrottingService().EventOngoing() ? std::optional(economy::RewardType::Passport) : std::nullopt;
});

// Nothing is planned while the feature is off or its level isn't reached. The last argument tells
// a running event from one still to come: the reminder is about the end or about the next start.
const device::Reminder reminder(device::ReminderOrder::GlobeTrotting, [](device::IReminderPlan& plan) {
  const GlobeTrottingService& globe = Services::GlobeTrottingService();
  if (!globe.IsEventAvailable()) return;
  kit::PlanReminder(plan, "LocalNotifications.Events.WinStreak", globe.Schedule(), globe.EventOngoing());
});

// The condition holds until the next event starts with an empty list of claims. With hard mode off
// the standard milestones are enough.
const kit::EarnedAchievements achievements([] {
  if (Services::GlobeTrottingService().AreAllMilestonesClaimed()) {
    kit::GooglePlayGamesAchievements::Unlock(kit::Achievement::GlobeTrotter);
  }
});

const framework::CommandSet cheats(
    "GlobeTrottingCheats", framework::CommandScope::Home, [](framework::Declarations& add) {
      add.Group("Globe Trotting");
      add.Button("Add A Passport", [] {
        Services::GlobeTrottingService().AddPassports(1);
        // Only an open map has a display to refresh; the passport is added either way.
        if (const auto map = GlobeTrottingPopupBase::Find()) map->CheatRefreshDisplay();
      });
      add.Button("Restart Event", [] { Services::GlobeTrottingService().CheatRestartEvent(); });
      add.Button("Start Hard Mode", [] { Services::GlobeTrottingService().CheatStartHardMode(); });
    });

}  // namespace
}  // namespace globe_trotting
