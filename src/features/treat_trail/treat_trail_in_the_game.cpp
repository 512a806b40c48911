// The trail at home: its end, the button and the reminders.

#include <fmt/format.h>

#include <algorithm>

#include "contracts/economy/game_feature.h"
#include "contracts/economy/rewards_service.h"
#include "device/reminders/local_notifications_settings.h"
#include "device/reminders/reminder.h"
#include "engine/core/registry.h"
#include "features/treat_trail/treat_trail_popup.h"
#include "features/treat_trail/treat_trail_tracking.h"
#include "framework/context/registration.h"
#include "framework/logging.h"
#include "kit/celebration/celebration_popup.h"
#include "kit/flows.h"
#include "kit/home/home_widget.h"
#include "kit/home_button.h"
#include "rewards/popup/claim_and_show.h"
#include "ui/localization/localization.h"

namespace treat_trail {

using economy::GameFeature;

// Pays what the player has left unclaimed, all in one popup.
class TreatTrailEndFlow final : public framework::ActionFlow {
 private:
  // WindUp grants the rewards before a popup opens, so a cancel during the popups interrupts the
  // showing and not the payment.
  base::Task<> Execute(base::CancelToken token) override {
    TreatTrailService& trail = Services::TreatTrail();
    // Read before WindUp, which may claim the last milestone itself. If it was claimed earlier, in
    // the trail's popup, the celebration has had its turn there.
    const bool wasCelebrated = trail.IsLastMilestoneClaimed();
    economy::RewardBundle all;
    try {
      for (const auto& milestone : trail.WindUp()) {
        // Several milestones may be granted at once, so their rewards are merged into one bundle
        // for a single popup.
        std::ranges::copy(milestone.rewards.Rewards, std::back_inserter(all.Rewards));
      }
    } catch (...) {
      framework::Log::Error(
          fmt::format("[TreatTrailEndFlow] Flow failed: {}. Clearing pending end rewards to prevent stuck state.",
                      base::MessageOf(std::current_exception())));
      // WindUp clears the flag itself when it succeeds. After a failure the flag would still be
      // set, and the home flow's condition would go on holding. The exception is passed on all the
      // same.
      trail.ClearPendingEndRewards();
      throw;
    }
    // WindUp has just claimed the steps that were reached, so this also holds for a player who did
    // everything but left some of it unclaimed.
    if (trail.AreAllStepsCompleted() && !wasCelebrated) {
      co_await kit::CelebrationPopup::Open(GameFeature::TreatTrail)->HideCompletion().WithCancellation(token);
    }
    const rewards::RewardsPopupOptions options{.rewardDescription =
                                                   ui::Localization::Get("Meta.TreatTrail.UnclaimedRewards").Value};
    const economy::Granted shown{Services::Rewards().ResolveToDisplay(all, {}, true)};
    co_await rewards::Show(GameFeature::TreatTrail, shown, options).Closed().WithCancellation(token);
  }
};

// Ends the trail at home, so that no level is disturbed.
class TreatTrailClock final : public framework::ITickable {
 public:
  // The flow's condition refers to the trail, which must therefore outlive the clock. A new flow
  // object is made for each run.
  explicit TreatTrailClock(TreatTrailService& trail)
      : trail(trail),
        endFlow(
            "TreatTrailEndRewards", [&trail] { return trail.HasPendingEndRewards(); },
            [] { return std::make_shared<TreatTrailEndFlow>(); }) {}

  void Tick() override {
    if (!kit::IsAtHome()) return;
    // The snapshot sets the pending flag that the check below reads, so in this order a trail that
    // has just ended can start its flow in the same tick.
    trail.SnapshotFeatureEndIfNeeded();
    endFlow.Check();
  }

 private:
  TreatTrailService& trail;
  kit::HomeFlow endFlow;
};

class TreatTrailWidget final : public kit::HomeButton {
 public:
  static void Describe(base::Describing<TreatTrailWidget>& type);

 private:
  std::optional<Look> CurrentLook() const override {
    const TreatTrailService& trail = Services::TreatTrail();
    if (!trail.IsActive()) return {};
    // Once the last milestone is claimed the count is 0, even if steps could still be claimed. The
    // badge switched on in OnRefreshed stands in for it.
    return Look{.timeLeft = trail.RemainingTime(),
                .count = trail.IsLastMilestoneClaimed() ? 0 : trail.UnclaimedStepCount()};
  }

  void OnPlaced() override {
    // The listener holds a pointer to the button, so the button owns it and it must not live
    // longer.
    Own(Services::EventBus().Listen<TreatTrailChangedEvent>([this] { Refresh(); }));
  }
  void OnRefreshed() override { allClaimedBadge->SetActive(Services::TreatTrail().IsLastMilestoneClaimed()); }
  base::OptionalText TrackingDetails() const override { return tracking::WidgetDetails(); }

  void OnPressed() override {
    // A press is ignored while another popup is open, so the trail doesn't open on top of it.
    if (!ui::PopupManager::Instance().HasActivePopups()) TreatTrailPopup::Open();
  }

  engine::Ref<engine::SceneObject> allClaimedBadge;
};

DESCRIBE(TreatTrailWidget) {
  type.From<HomeButton>().FIELD(allClaimedBadge);
}
COMPONENT(TreatTrailWidget);

namespace {

const framework::ServiceGroup services("treat_trail", [](framework::Registration& game) {
  // The trail is added before its clock, because the clock takes a reference to it.
  auto& trail = game.Add<TreatTrailService>(game.Saved<TreatTrailUserData>(), Settings::TreatTrail(),
                                            game.Get<base::ITimeProvider>());
  game.Add<TreatTrailClock>(trail);
});

const kit::HomeWidget widget(kit::HomePlace::TreatTrail, "treat_trail/treat_trail_widget");

const device::Reminder reminders(device::ReminderOrder::TreatTrail, [](device::IReminderPlan& plan) {
  const TreatTrailService& trail = Services::TreatTrail();
  if (!trail.IsActive()) return;
  const device::LocalNotificationsSettings& hours = Settings::LocalNotifications();
  // CurrentDayIndex is the number of unlocked days. With seven days the morning reminder is
  // planned while one to six are unlocked, and not at seven, when no new day is to come.
  if (!trail.AreAllStepsCompleted() && trail.CurrentDayIndex() < trail.DayCount()) {
    plan.SafeTomorrow("LocalNotifications.Events.TreatTrailMorning", hours.treatTrailMorningScheduleTimeInHours);
  }
  // Steps not yet done count as unclaimed too, so this also reminds a player who has nothing to
  // collect at the moment.
  if (!trail.AreAllUnlockedDaysClaimed()) {
    plan.SafeToday("LocalNotifications.Events.TreatTrailEvening", hours.treatTrailEveningScheduleTimeInHours);
  }
});

}  // namespace
}  // namespace treat_trail
