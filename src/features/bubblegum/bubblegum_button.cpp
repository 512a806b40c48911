/*
 * Shows the bubblegum event on the home screen and decides what a press does. Fetches and updates
 * both pass through ShowAfter, which waits for the service, marks the state as decided and redraws
 * the button. OnRefreshed in turn starts a fetch when the internet returns or the event begins or
 * ends. A press explains a refusal, hands out final rewards or opens the event's popup, and
 * closing either popup triggers another update.
 */
#include "features/bubblegum/bubblegum_button.h"

#include "contracts/economy/game_feature.h"
#include "engine/core/registry.h"
#include "engine/widgets/button.h"
#include "features/bubblegum/bubblegum_popups.h"
#include "features/bubblegum/bubblegum_service.h"
#include "features/bubblegum/bubblegum_tracking.h"
#include "features/teams/team_service.h"
#include "kit/celebration/celebration_popup.h"
#include "kit/home/home_screen.h"
#include "kit/home/home_widget.h"
#include "sdk/host/device_info_service.h"
#include "ui/tooltips/tooltip.h"

namespace bubblegum {
namespace {

using base::Task;

const kit::HomeWidget widget(kit::HomePlace::Bubblegum, "bubblegum/bubblegum_button");

bool HasInternet() {
  return Services::DeviceInfoService().GetHasInternetAccess();
}

bool EventAvailableAndActiveWithoutTeam() {
  return Event().IsEventActive() && Event().IsEventAvailable() && !Services::Teams().IsCurrentPlayerInTeam();
}

// CurrentLook also holds back the news mark while this is true.
bool IsLocked() {
  const bool isOn = Event().IsEventOngoing() || EventAvailableAndActiveWithoutTeam();
  return isOn && (!Event().CanTakePart() || Event().TeamFinishedCurrentEvent());
}

// Draws the eye until the first press in this event. After that it does so only while a reached
// chest is unclaimed and the event runs or ended less than a day ago.
bool WantsAttention() {
  const bool isClaimingTime = Event().IsEventActive() || Event().DaysSinceEventEnded() == 0;
  const bool isAnythingToClaim = Event().PlayerHasProgress() && !Event().ReachedMilestonesClaimed();
  return !Event().EventButtonClickedInCurrentEvent() || (isClaimingTime && isAnythingToClaim);
}

}  // namespace

float GetMilestoneProgress() {
  const int32_t total = Event().TeamBubblegumCount();
  int32_t previous = 0;
  int32_t milestone = 0;
  for (const int32_t threshold : Event().Milestones()) {
    // With chests at 10 and 30 and a total of 20, a claimed first chest gives (20 - 10) / 20 =
    // 0.5. Unclaimed, it gives 20 / 10 = 2, which CurrentLook caps at 1. The index advances only
    // past reached thresholds, so it keeps step with the loop.
    if (total < threshold || !Event().IsMilestoneClaimed(milestone++)) {
      return static_cast<float>(total - previous) / static_cast<float>(std::max(threshold - previous, 1));
    }
    previous = threshold;
  }
  return 1;
}

DESCRIBE(BubblegumEventButtonController) {
  type.From<HomeButton>().FIELD(lockBadge);
}
COMPONENT(BubblegumEventButtonController);

void BubblegumEventButtonController::OnPlaced() {
  // Both values are noted before the fetch, so that the first refresh doesn't take the starting
  // state for a change and fetch again.
  prevHasInternet = HasInternet();
  wasActive = Event().IsEventActive();
  FetchAndUpdateStates();
}

Task<> BubblegumEventButtonController::FetchAndUpdateStates() {
  return ShowAfter(Event().Refresh());
}

Task<> BubblegumEventButtonController::TryUpdateState() {
  return ShowAfter(Event().EndOrStartEvent());
}

Task<> BubblegumEventButtonController::ShowAfter(Task<> update) {
  // The wait is tied to the button's life, because what follows touches its members.
  co_await update.WithCancellation(Life());
  // Set before the redraw, since CurrentLook may show nothing until then. Only the visit's first
  // update may start a lesson, and only if the player is idle.
  const bool isTheFirst = !std::exchange(isStateDecided, true);
  Refresh();
  if (isTheFirst && kit::IsIdleAtHome()) StartTheLessonIfDue();
}

std::optional<kit::HomeButton::Look> BubblegumEventButtonController::CurrentLook() const {
  if (!isStateDecided && !Event().IsAwaitingGum()) return {};
  if (Event().EventId() == 0 && !EventAvailableAndActiveWithoutTeam()) return {};
  return Look{.timeLeft = Event().RemainingTime(),
              .hasNews = WantsAttention() && !IsLocked(),
              .share = std::min(GetMilestoneProgress(), 1.0f)};
}

void BubblegumEventButtonController::OnRefreshed() {
  const bool hasInternet = HasInternet();
  // The exchange stands before the && so that the remembered value is renewed at each refresh,
  // even one that finds no internet.
  const bool isBackOnline = !std::exchange(prevHasInternet, hasInternet) && hasInternet;
  const bool isActive = Event().IsEventActive();
  const bool hasBegunOrEnded = std::exchange(wasActive, isActive) != isActive;
  // Both remembered values are already renewed, so the refresh after this fetch doesn't ask again
  // for the same change.
  if (isBackOnline || hasBegunOrEnded) FetchAndUpdateStates();
  if (!IsShown()) return;
  Event().ExclamationBadgeEnabled = WantsAttention();
  lockBadge->SetActive(IsLocked());
}

void BubblegumEventButtonController::OnPressed() {
  BubblegumEventService& event = Event();
  // Comes before the refusals, so a press without internet or without a team also counts as the
  // first one.
  if (!event.EventButtonClickedInCurrentEvent()) {
    BubblegumEventTracking::TrackFirstTimeClickingEventButton();
    event.MarkEventButtonClicked();
  }
  if (ui::TooltipHelper::ShowNoInternetTooltipIfNoInternet({.Target = &Button()->Place()})) return;
  if (!Services::Teams().IsCurrentPlayerInTeam()) return Refuse("Meta.TeamEvent.NotInTeam");
  if (event.HasSwitchedTeams() || event.TeamFinishedCurrentEvent()) return Refuse("Meta.TeamEvent.CantParticipate");

  BubblegumEventTracking::TrackBubblegumEventVisited();
  const bool isOwed = event.PlayerHasProgress() && !event.AllRewardsClaimed();
  // Rewards are owed at once when all chests are reached, and otherwise only on the day the event
  // ended. At other times the event's own popup opens.
  if (isOwed && (event.AllMilestonesReached() || event.DaysSinceEventEnded() == 0)) {
    GiveOutFinalRewards(event.AllMilestonesReached());
  } else {
    Own(BubblegumEventPopup::Open()->Closing.Subscribe([this] { TryUpdateState(); }));
  }
}

void BubblegumEventButtonController::Refuse(std::string_view textKey) {
  ui::TooltipHelper::Explain(Button()->Place(), textKey, "OpenBubblegumEventPopup");
}

Task<> BubblegumEventButtonController::GiveOutFinalRewards(bool withCelebration) {
  if (withCelebration) {
    const auto celebration = kit::CelebrationPopup::Open(economy::GameFeature::BubblegumEvent);
    // The reward popup must not open over the celebration, so this waits until that has hidden
    // itself.
    co_await celebration->HideCompletion().WithCancellation(Life());
  }
  const auto popup = BubblegumEventWinPopup::Open();
  BubblegumEventTracking::TrackCelebrationOrRewardPopupShown();
  Own(popup->Closing.Subscribe([this] { TryUpdateState(); }));
}

}  // namespace bubblegum
