/*
 * Runs the cup's button on the home screen: its look, its state, the regular refresh of the model,
 * and what a tap opens. Look, state and tap all go by StatusToShow, which can differ from the
 * model's own status. The tick and the tap share one refresh task, so they do not start two at
 * once. A failed refresh puts off the next tick.
 */
#include "features/cup/screens/cup_widget.h"

#include "engine/core/frames.h"
#include "engine/core/registry.h"
#include "engine/core/time.h"
#include "features/cup/cup_log.h"
#include "features/cup/screens/stage_popups.h"
#include "kit/home/home_screen.h"
#include "sdk/host/device_info_service.h"
#include "ui/controls/input_blocker.h"
#include "ui/controls/state_root.h"
#include "ui/popups/generic_popups.h"

namespace cup {
namespace {

using ui::Localization;
using enum RavUriroTournamentPlayerStatus;

const kit::HomeWidget widget(kit::HomePlace::Cup, "cup/cup_button");

constexpr double secondsBetweenTicks = 1;
constexpr double secondsAfterAFailure = 30;
// For the player, who is kept from touching anything.
constexpr float longestWaitForTheServer = 10;

bool IsOnline() {
  return Services::DeviceInfoService().GetHasInternetAccess();
}

// After a stage's end nobody knows what follows before the server says it.
PlayerStatus StatusToShow(const RavUriroTournamentModel& model) {
  const PlayerStatus status = model.PlayerStatus();
  const bool isBetweenStages = status == WaitingForNextStage || status == BreakDay;
  // Say the current stage ends at 12:00 and the status is still BreakDay at 12:01. The widget then
  // shows WaitingForStageResults, until the model has a current stage whose end lies ahead or
  // another status.
  if (!isBetweenStages || model.Now() <= model.Cup().CurrentStage()->ActivePeriod.End) return status;
  return WaitingForStageResults;
}

std::string StateOf(const RavUriroTournamentModel& model) {
  // The ending applies to two states only, such as "PlayingSecondChance". The others use the
  // status's own name, so renaming a status also changes the state that is asked for.
  const std::string ending = model.Cup().CurrentStage()->IsSecondChance() ? "SecondChance" : "";
  const PlayerStatus status = StatusToShow(model);
  switch (status) {
    case StageOngoing:
      return "Playing" + ending;
    case WaitingForNextStage:
      return "WaitingForNextStage" + ending;
    default:
      return base::TextOf(status);
  }
}

bool NeedsRefresh(const RavUriroTournamentModel& model) {
  // Goes by the model's own status, not the one shown. While results are awaited, a refresh is due
  // only once no stage is in cooldown and neither popup of an ended stage is open.
  if (model.PlayerStatus() != WaitingForStageResults) return model.IsStatusOutdated();
  const ui::PopupManager& popups = ui::PopupManager::Instance();
  return !model.GetStageInCooldown() && !popups.HasPopupOfType<RavUriroTournamentStageEndedCooldownPopup>() &&
         !popups.HasPopupOfType<RavUriroTournamentStageEndedPopup>();
}

void ShowNoInternetMessage() {
  ui::ShowGenericInfoPopup(Localization::Get("General.NoInternet.Text"),
                           Localization::Get("General.NoInternet.Description"), Localization::Get("General.Button.Ok"),
                           false);
}

}  // namespace

COMPONENT(RavUriroTournamentWidget);

engine::Ref<RavUriroTournamentWidget> RavUriroTournamentWidget::Current() {
  const auto home = kit::HomeScreen::Current();
  return home ? home->Find<RavUriroTournamentWidget>(kit::HomePlace::Cup) : nullptr;
}

std::optional<kit::HomeButton::Look> RavUriroTournamentWidget::CurrentLook() const {
  const ModelPtr model = RavUriroTournamentModel::CurrentModel();
  // Without a model or a connection the look is empty, whatever the status.
  if (!model || !IsOnline()) return {};
  switch (StatusToShow(*model)) {
    case NotJoined:
      if (!model->IsJoinable()) return {};
      return Look{.words = Localization::Get("Meta.Tournament.Intro.Button"), .hasNews = true};
    case StageOngoing:
      return Look{.timeLeft = model->Cup().CurrentStage()->ActivePeriod.End - model->Now()};
    case WaitingForNextStage:
    case BreakDay:
      // Never less than a second, so a start that has just been reached does not give a zero or
      // negative time while the model catches up.
      return Look{.timeLeft = std::max(model->Cup().CurrentStage()->ActivePeriod.Start - model->Now(),
                                       base::TimeSpan::FromSeconds(1))};
    case WaitingForStageResults:
      return Look{.timeLeft = model->GetStageCooldownRemainingTime()};
    default:
      return {};
  }
}

void RavUriroTournamentWidget::OnRefreshed() {
  const ModelPtr model = RavUriroTournamentModel::CurrentModel();
  if (!model) return;
  if (IsShown()) {
    ui::StateRoot& looks = *Get<ui::StateRoot>();
    const std::string state = StateOf(*model);
    if (looks.State() != state) looks.SetState(state);
    RavUriroTournamentLocalization::InitAllBelow(Owner());
  }
  // Stands outside the check for being shown, so a hidden widget goes on refreshing the model, and
  // the new status can give it a look again.
  if (engine::Time::ExactRealNow() >= timeOfNextTick) Tick(*model);
}

void RavUriroTournamentWidget::Tick(const RavUriroTournamentModel& model) {
  // Set before the refresh starts. If it came after, it could overwrite the longer delay of a
  // refresh that fails at once.
  timeOfNextTick = engine::Time::ExactRealNow() + secondsBetweenTicks;
  if (IsOnline() && !model.IsMetaFlowComingOrRunning() && NeedsRefresh(model)) RefreshModelAsync().Forget();
}

void RavUriroTournamentWidget::BackOff() {
  // Moves the next tick from 1 second away to 30. A tap does not wait for the tick and can still
  // start a refresh.
  timeOfNextTick = engine::Time::ExactRealNow() + secondsAfterAFailure;
}

base::Task<> RavUriroTournamentWidget::RefreshModelAsync() {
  const ModelPtr model = RavUriroTournamentModel::CurrentModel();
  // A refresh that is still running is handed to the new caller instead of being started again.
  // Without a model the last task is returned as it is.
  if (model && refresh.IsDone()) refresh = Refresh(model);
  return refresh;
}

// The pointer is taken by value, so the coroutine holds its own copy across the wait.
base::Task<> RavUriroTournamentWidget::Refresh(ModelPtr model) {
  const bool isRefreshed = co_await model->TryTriggerMetaFlow().WithCancellation(Life());
  if (!isRefreshed) BackOff();
}

base::Task<> RavUriroTournamentWidget::OnPressedAsync() {
  const ModelPtr model = RavUriroTournamentModel::CurrentModel();
  if (!model) co_return;
  LogFlow("Widget clicked.");
  LogFlow(refresh.IsDone() ? "Is refreshing model: False" : "Is refreshing model: True");
  LogFlow("Current player status: " + base::TextOf(model->PlayerStatus()));
  {
    // Lives until the closing brace, so input is blocked during the wait but free again before a
    // message or popup opens.
    const ui::InputBlocker blocker;
    const std::vector<base::Task<>> ends{RefreshModelAsync(),
                                         engine::Frames::RealDelay(longestWaitForTheServer, Life())};
    // Goes on as soon as the refresh is done, or after 10 seconds if it takes longer, so the
    // status used below may not be a new one.
    co_await base::WhenAny(ends);
  }
  // Asked after the wait, so a connection lost in the meantime counts. A tap without one leaves
  // the flag below as it was and opens no cup popup.
  if (!IsOnline()) co_return ShowNoInternetMessage();
  model->OppressAutoFlowUntilWidgetClicked = false;
  OpenWhatFits(model);
}

// The invitation and a stage's result come with the flow that the refresh has queued.
void RavUriroTournamentWidget::OpenWhatFits(const ModelPtr& model) {
  // The status is read anew here, since the refresh may have changed it after the tap.
  switch (StatusToShow(*model)) {
    case WaitingForFirstStage:
      RavUriroTournamentTournamentBeginsPopup::Open(model);
      break;
    case StageOngoing:
      RavUriroTournamentMainPopup::Open(model);
      break;
    case WaitingForNextStage:
      RavUriroTournamentSecondChancePopup::Open(model);
      break;
    case BreakDay:
      RavUriroTournamentBreakDayPopup::Open(model);
      break;
    case WaitingForStageResults:
      // With no stage in cooldown there is nothing to count down to, and the tap opens nothing
      // here.
      if (const CupStagePtr stage = model->GetStageInCooldown()) {
        RavUriroTournamentStageEndedCooldownPopup::Open(model, stage);
      }
      break;
    default:
      break;
  }
}

}  // namespace cup
