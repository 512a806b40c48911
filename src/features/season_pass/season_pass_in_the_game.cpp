// Where the season pass joins the game: its services, its link, its tracking, its reminder and its preset.

#include "contracts/devtools/play_mode.h"
#include "contracts/scenes/application_events.h"
#include "contracts/tutorials/tutorial_service.h"
#include "device/reminders/reminder.h"
#include "economy/grants/deeplinks_service.h"
#include "features/season_pass/screens/explaining_popups.h"
#include "features/season_pass/screens/season_pass_popup.h"
#include "features/season_pass/season_pass_service.h"
#include "framework/context/registration.h"
#include "telemetry/tracking_rows.h"

namespace season_pass {
namespace {

// Opens the season unasked: once when it is new, and whenever a link leads to it.
class SeasonPassActionDispatch final : public framework::ITickable,
                                       public economy::IDeeplinksListener,
                                       public virtual base::IDisposable {
 public:
  SeasonPassActionDispatch(const SeasonPassService& pass, framework::IEventBus& bus)
      : pass(pass), intro(SeasonPassPriorities::SeasonPass, [this] { return IsIntroDue(); }, MakeReminderFlow) {
    // The links service is looked up once the application has loaded, so it must exist by then,
    // but not yet when this is constructed.
    loading = bus.Listen<scenes::ApplicationLoadedEvent>([this] { Links()->Subscribe(*this); });
  }

  void Tick() override { intro.Check(); }
  void Dispose() override {
    // The service may be gone before this is, hence the null check.
    if (Links()) Links()->Unsubscribe(*this);
  }

  std::string ExpectedGoToValue() const override { return "SeasonPass"; }
  // The value is ignored, as there is only one place to go. A link that comes away from home, or
  // while MayRemind is false, is dropped and not kept for later.
  void ForwardGoToValue(const std::string& /*value*/) override {
    // An intro that is due comes anyway.
    if (!kit::IsAtHome() || !MayRemind() || IsIntroDue()) return;
    Services::GetService<framework::IActionQueue>().Enqueue(SeasonPassPriorities::SeasonPass, MakeReminderFlow());
  }

 private:
  static economy::IDeeplinksService* Links() { return Services::TryGetService<economy::IDeeplinksService>(); }
  static std::shared_ptr<framework::ActionFlow> MakeReminderFlow() {
    return std::make_shared<kit::PopupFlow>(OpenTheIntroOrTheSeason);
  }

  // HasJoinedSeason is false while a season is being wound up, and SeasonEnded rules out one whose
  // week has passed unnoticed, so neither the intro nor a link opens a season that is over.
  bool MayRemind() const {
    return Settings::SeasonPass().ShowSeasonPassIntro && pass.HasJoinedSeason() && !pass.SeasonEnded() &&
           Services::Tutorials().HasFinishedTutorial(seasonPassTutorialId);
  }
  // The mark is kept by season id, so a season that goes on after a wrong date is not announced a
  // second time.
  bool IsIntroDue() const {
    return MayRemind() && !Services::Tutorials().IsSeasonPassIntroShown(pass.StoredSeasonId());
  }

  const SeasonPassService& pass;
  kit::HomeFlow intro;
  base::Subscription loading;
};

// The pass is added first, because the dispatch keeps a reference to it.
const framework::ServiceGroup services("season_pass", [](framework::Registration& game) {
  const SeasonPassService& pass = game.Add<ISeasonPassService, SeasonPassService>(
      game.Saved<SeasonPassUserData>(), Settings::SeasonPass(), game.Get<base::ITimeProvider>());
  game.Add<SeasonPassActionDispatch>(pass, game.bus);
});

const telemetry::TrackingRow started([](const SeasonPassNewSeasonStartedEvent&) {
  TrackSeasonPassStarted(Services::Tracking(), Services::SeasonPass().Standing());
});

// CloseSeason has moved the season out of the current place by now, so Standing() would describe
// the wrong one. The name is the one announced last, as the skin may already carry the next.
const telemetry::TrackingRow ended([](const SeasonPassSeasonEndedEvent&) {
  const SeasonPassService& pass = Services::SeasonPass();
  const SeasonPassSeason season = pass.PreviousSeason();
  const SeasonStanding standing{
      .id = {season.Id()}, .name = NameOfSeason(pass.GetPersistedSeasonName()), .isPremium = season.PremiumPass()};
  TrackSeasonPassEnded(Services::Tracking(), standing, season.LastCompletedTier());
});

// Both tiers are worked out from the point totals in the event, so a gain that crosses several
// tiers makes one row with the first and the last of them.
const telemetry::TrackingRow pointsUpdated([](const SeasonPassPointsUpdatedEvent& event) {
  const SeasonPassSeason season = Services::SeasonPass().CurrentSeason();
  TrackSeasonPassPointsUpdated(Services::Tracking(), Services::SeasonPass().Standing(),
                               {.pointsBefore = event.PointsBefore,
                                .pointsAfter = event.PointsAfter,
                                .tierBefore = season.TierByPoints(event.PointsBefore).Id,
                                .tierAfter = season.TierByPoints(event.PointsAfter).Id,
                                .lastTier = static_cast<int32_t>(season.Tiers().size()),
                                .lastTierTarget = season.SeasonTargetPoints()});
});

// Asked on a Tuesday, NextMonday is six days ahead at 00:00 UTC. A player who has claimed
// something is reminded one day before it, on Sunday, and the reminder lapses on Monday. Anyone
// else hears of the new season on that Monday.
const device::Reminder reminder(device::ReminderOrder::SeasonPass, [](device::IReminderPlan& plan) {
  const SeasonPassService& pass = Services::SeasonPass();
  if (!pass.UnlockedByPhase()) return;
  const base::DateTime monday = pass.NextMonday();
  if (pass.CurrentSeason().HasClaimedAnyReward()) {
    plan.Safe("LocalNotifications.Events.SeasonPassEnding", monday.AddDays(-1), {.deactivationTime = monday});
  } else {
    plan.Safe("LocalNotifications.Events.SeasonPassStarted", monday, {.activationTime = monday});
  }
});

// MayRemind reads this setting too, so switching the intro off also keeps links from opening the
// season.
const devtools::PlayModeSwitch intro(129, [](const devtools::CustomPlayModeSettings& wanted) {
  Settings::SeasonPass().ShowSeasonPassIntro = !wanted.disableSeasonPassIntro;
});

// Replaces the saved progress, ended seasons included, and sets the ticket balance to 1 or 0.
const devtools::PlayModeStep preset(130, [](const devtools::CustomPlayModeSettings& wanted) {
  Services::SeasonPass().StartOver(wanted.seasonPassPoints, wanted.seasonPassPremium);
});

}  // namespace
}  // namespace season_pass
