/*
 * Brings the chase to the player outside its own popups: through a button at home, a reminder on
 * the device and a widget in the play popup. They ask the chase service for its state when they
 * are used and keep no copy of it. The button and the widget lead to the start popup when there is
 * a chase to join, and to the standings when one is running.
 */
#include "features/chase/chase_in_the_game.h"

#include "device/reminders/reminder.h"
#include "engine/core/registry.h"
#include "features/chase/chase.h"
#include "features/chase/chase_lesson.h"
#include "features/chase/chase_popups.h"
#include "features/race/racers.h"
#include "kit/home/home_widget.h"
#include "kit/home_button.h"
#include "rewards/play/play_popup_controller.h"

namespace chase {
namespace {

using enum EpisodeChaseStatus;

void OfferAChase() {
  EpisodeChaseStartPopup::Open(EpisodeChaseStartPopup::Join::Optional);
}

}  // namespace

class EpisodeChaseMetaButton final : public kit::HomeButton {
 public:
  static void Describe(base::Describing<EpisodeChaseMetaButton>& type);

 private:
  // The two groups share no status, so a press opens at most one popup. EventNotJoined and
  // EventOver are in neither: the button then still has a look, but a press does nothing.
  static bool ShowsAChase(EpisodeChaseStatus status) { return status == ChaseOngoing || status == ChaseWon; }
  static bool OffersAChase(EpisodeChaseStatus status) { return status == ChaseNeverJoined || status == ChaseNotJoined; }

  std::optional<Look> CurrentLook() const override {
    const IEpisodeChaseService& chase = Services::EpisodeChase();
    const EpisodeChaseStatus status = chase.Status();
    if (status == EventNotAvailable) return {};
    return Look{.timeLeft = chase.Time().Remaining(), .hasNews = OffersAChase(status) || status == ChaseWon};
  }

  void OnPlaced() override {
    Own(Services::EventBus().Listen<EpisodeChaseUnlockedEvent>([this] { OnUnlocked(); }));
  }
  void OnRefreshed() override { position->SetActive(ShowsAChase(Services::EpisodeChase().Status())); }

  void OnPressed() override {
    const EpisodeChaseStatus status = Services::EpisodeChase().Status();
    if (OffersAChase(status)) OfferAChase();
    if (ShowsAChase(status)) ui::PopupManager::Instance().Open<EpisodeChasePopup>();
  }

  // The event may begin while the player is at home.
  void OnUnlocked() {
    Refresh();
    tutorials::ITutorialService& lessons = Services::Tutorials();
    const bool isUntaught = !lessons.HasFinishedTutorial(base::NameOf<EpisodeChaseMetaButtonTutorial>());
    // A player who is busy when the event begins is not interrupted by the lesson.
    if (isUntaught && kit::IsIdleAtHome() && EpisodeChaseMetaButtonTutorial::ShouldRun()) lessons.EnterTutorialState();
  }

  engine::Ref<engine::SceneObject> position;
};

DESCRIBE(EpisodeChaseMetaButton) {
  type.From<HomeButton>().FIELD(position);
}
COMPONENT(EpisodeChaseMetaButton);

namespace {

const kit::HomeWidget button(kit::HomePlace::Chase, "chase/episode_chase_button");

const device::Reminder reminder(device::ReminderOrder::Chase, [](device::IReminderPlan& plan) {
  const IEpisodeChaseService& chase = Services::EpisodeChase();
  if (!chase.Unlocked()) return;
  // An event that is open but not joined gets no reminder, and neither does a won chase, because
  // HasJoinedChase is false once the chase is finished.
  if (!chase.IsEventAvailable()) {
    plan.EventStarted("LocalNotifications.Events.BalloonChaseReady", chase.NextActivation());
  } else if (chase.HasJoinedChase()) {
    plan.EventEnding("LocalNotifications.Events.BalloonChaseEnding", chase.NextDeactivation());
  }
});

}  // namespace

void ChaseInThePlayPopup::OnOpened(Popup popup) {
  const IEpisodeChaseService& chase = Services::EpisodeChase();
  if (!chase.IsEventAvailable()) return;
  const auto racers = race::RacersWidget::Add("chase/play_popup_widget", *popup, chase.Time());
  racers->HideOn<EpisodeChaseStoppedEvent>();
  // A won chase no longer counts as joined and gets the start button too; JoinChase then settles
  // its prize before the new chase begins.
  if (chase.HasJoinedChase()) {
    racers->ShowLeaderboard(chase.Participants().OrderedByValue(), chase.CurrentChase().NumLevelsToWin());
  } else {
    racers->ShowStartButton(OfferAChase);
  }
  widget = racers;
}

void ChaseInThePlayPopup::OnRetry(Popup /*popup*/) {
  // Empty as long as no opening has found an event available.
  if (widget) widget->Owner().SetActive(false);
}

}  // namespace chase
