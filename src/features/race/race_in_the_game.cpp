/*
 * Puts the race on the home screen, into the play and lose popups and into the device reminders.
 * The race's state is not kept here: the event service is asked whether the window is open and
 * joined, the tournament service for streak, rank and target. The home button folds these answers
 * into one state, from which its look, its position label and the popup behind a press follow. The
 * popup features show a start offer, the standings, or the streak that giving up would cost.
 */
#include "features/race/race_in_the_game.h"

#include "device/reminders/reminder.h"
#include "engine/core/registry.h"
#include "features/race/race_popups.h"
#include "features/race/race_tracking.h"
#include "features/race/racers.h"
#include "kit/home/home_widget.h"
#include "kit/home_button.h"
#include "kit/weekly_event.h"
#include "rewards/play/play_popup_controller.h"
#include "ui/formatting/share_format.h"

namespace race {
namespace {

const kit::HomeWidget button(kit::HomePlace::Race, "race/episode_race_button");

const device::Reminder reminder(device::ReminderOrder::Race, [](device::IReminderPlan& plan) {
  const IEpisodeRaceEventService& event = Services::EpisodeRaceEvent();
  // Asks for the level only, not for an open window, because the next start is announced between
  // windows.
  if (!event.Unlocked()) return;
  const kit::WeeklySchedule schedule(Settings::EpisodeRaceEvent().scheduleConfig, Services::TimeProvider());
  if (!schedule.IsActiveNow())
    return plan.EventStarted("LocalNotifications.Events.RaceReady", schedule.NextActivation());
  const bool hasWonAll = StatusOf(Services::EpisodeRaceTournament()) == EpisodeRacePopupStatus::RaceWonLastTier;
  // The end of the window concerns only a player who has joined and still has a tier to win.
  if (event.HasPlayerJoinedEvent() && !hasWonAll) {
    plan.EventEnding("LocalNotifications.Events.RaceEnding", schedule.NextDeactivation());
  }
});

bool HasAStreakToLose() {
  const IEpisodeRaceTournament& race = Services::EpisodeRaceTournament();
  // A complete streak counts as won and can no longer be lost: at 3 of 5 the answer is yes, at 5
  // of 5 or 0 of 5 it is no.
  return CanStreakChange(race) && race.PlayerValue() > 0;
}

void OfferToJoinFromThePlayPopup() {
  TrackEpisodeRaceGuiInteraction(telemetry::GuiPlace::PlayPopup, telemetry::GuiElement::EpisodeRaceMetaButton);
  ui::PopupManager::Instance().Open<EpisodeRaceStartPopup>();
}

}  // namespace

class EpisodeRaceButton final : public kit::HomeButton {
 public:
  static void Describe(base::Describing<EpisodeRaceButton>& type);

 private:
  enum class State { EventNotAvailable, EventAvailableButNotJoined, RaceOngoing, RaceWon, RaceLost, RaceOver };

  static State CurrentState() {
    const IEpisodeRaceEventService& event = Services::EpisodeRaceEvent();
    const IEpisodeRaceTournament& race = Services::EpisodeRaceTournament();
    // The order matters. Before joining, the tournament record still describes the last window's
    // race, so it is consulted only after the joined check. A race whose time is up is over, even
    // if it is still marked as started.
    if (!event.IsEventAvailable()) return State::EventNotAvailable;
    if (!event.HasPlayerJoinedEvent()) return State::EventAvailableButNotJoined;
    if (race.Time().Remaining() <= base::TimeSpan::Zero()) return State::RaceOver;
    if (race.IsTournamentStarted()) return State::RaceOngoing;
    return race.PlayerRank() == 1 ? State::RaceWon : State::RaceLost;
  }

  std::optional<Look> CurrentLook() const override {
    const State state = CurrentState();
    if (state == State::EventNotAvailable) return {};
    // The countdown is the window's, not the race's. News means that the race no longer runs and a
    // press leads on.
    return Look{.timeLeft = Services::EpisodeRaceEvent().Time().Remaining(),
                .hasNews = state != State::EventAvailableButNotJoined && state != State::RaceOngoing};
  }

  void OnRefreshed() override { position->SetActive(CurrentState() == State::RaceOngoing); }
  base::OptionalText TrackingDetails() const override { return EpisodeRaceTrackingDetails(); }

  void OnPressed() override {
    ui::PopupManager& popups = ui::PopupManager::Instance();
    const State state = CurrentState();
    if (state == State::EventAvailableButNotJoined) {
      popups.Open<EpisodeRaceStartPopup>();
    } else if (state == State::RaceWon) {
      popups.Open<EpisodeRaceWinPopup>();
    } else if (state == State::RaceLost) {
      popups.Open<EpisodeRaceLosePopup>();
    } else {
      // Ongoing and timed-out races share this popup. If the window has closed in the meantime,
      // Open opens nothing.
      EpisodeRacePopup::Open();
    }
  }

  engine::Ref<engine::SceneObject> position;
};

DESCRIBE(EpisodeRaceButton) {
  type.From<HomeButton>().FIELD(position);
}
COMPONENT(EpisodeRaceButton);

void RaceInThePlayPopup::OnOpened(Popup popup) {
  const IEpisodeRaceEventService& event = Services::EpisodeRaceEvent();
  const IEpisodeRaceTournament& race = Services::EpisodeRaceTournament();
  // Between two races there is neither a first start to offer nor a running leaderboard, so no
  // widget is added.
  if (!event.IsEventAvailable() || (event.HasPlayerJoinedEvent() && !race.IsTournamentStarted())) return;
  const auto racers = RacersWidget::Add("race/play_popup_widget", *popup, event.Time());
  racers->HideOn<EpisodeRaceEventStoppedEvent>();
  if (event.HasPlayerJoinedEvent()) {
    racers->ShowLeaderboard(race.Participants().OrderedByValue(), race.TierSettings().levelsWinStreak);
  } else {
    racers->ShowStartButton(OfferToJoinFromThePlayPopup);
  }
  widget = racers;
}

void RaceInThePlayPopup::OnRetry(Popup /*popup*/) {
  // There may be none, as OnOpened can return before adding one.
  if (widget) widget->Owner().SetActive(false);
}

std::optional<rewards::Loss> RaceInTheLosePopup::LossOf(const session::EndGameData& /*data*/) const {
  if (!HasAStreakToLose()) return {};
  const IEpisodeRaceTournament& race = Services::EpisodeRaceTournament();
  return rewards::Loss{.picture = "home-race",
                       .text = ui::FormatProgress(race.PlayerValue(), race.TierSettings().levelsWinStreak)};
}

std::optional<rewards::RunningStreak> RaceInTheLosePopup::Streak() const {
  if (!HasAStreakToLose()) return {};
  const IEpisodeRaceTournament& race = Services::EpisodeRaceTournament();
  // Converted before the division, since two integers would give 0: 2 of 5 becomes 0.4.
  const auto target = static_cast<float>(race.TierSettings().levelsWinStreak);
  return rewards::RunningStreak{rewards::StreakEvent::EpisodeRace, static_cast<float>(race.PlayerValue()) / target};
}

}  // namespace race
