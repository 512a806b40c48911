/*
 * Tells one visit's cup news as a chain of popups, each awaited before the next opens. Execute
 * checks that there is a widget and that its model is still the current one; TellTheNews then goes
 * by urgency: a cooldown, an unpaid result, an unseen knock-out, the winners, and last the
 * invitation or the running stage. Waits for popups go through UntilClosed, which also notes that
 * something was shown; without that note the flow ends as cancelled.
 */
#include "features/cup/screens/meta_flow.h"

#include <fmt/core.h>

#include "features/cup/cup_log.h"
#include "features/cup/cup_tracking.h"
#include "features/cup/screens/cup_widget.h"
#include "features/cup/screens/reward_popups.h"
#include "features/cup/screens/stage_popups.h"
#include "features/profile/player_name_service.h"
#include "sdk/host/device_info_service.h"

namespace cup {
namespace {

std::string Summary(const StageResult& result) {
  return fmt::format("Stage {}, rank {} and score {}.", result.stage->Name, result.rank, result.tokens);
}

}  // namespace

base::Task<> RavUriroTournamentMetaFlow::Execute(base::CancelToken token) {
  Log("Meta flow started.");
  sceneLeft = token;
  const engine::Ref<RavUriroTournamentWidget> widget = RavUriroTournamentWidget::Current();
  // The flow may start after its model has been replaced; the news of an old model is not told.
  if (widget && model == RavUriroTournamentModel::CurrentModel()) co_await TellTheNewsIfOnline(widget);
  // This runs at every visit, and must not take the place of an invitation.
  if (!hasShownSomething) throw base::CancelledError("The cup has no news.");
}

// The widget comes as a Ref by value: it may go while the popups are open, so the handler tests it
// again.
base::Task<> RavUriroTournamentMetaFlow::TellTheNewsIfOnline(engine::Ref<RavUriroTournamentWidget> widget) {
  LogFlow("Initializing RavUriroTournamentWidget flow.");
  if (!Services::DeviceInfoService().GetHasInternetAccess()) co_return;
  try {
    co_await TellTheNews(*widget);
  } catch (...) {
    // Its cause still stands, and would bring the same flow back every second.
    if (widget) widget->BackOff();
    throw;
  }
}

base::Task<> RavUriroTournamentMetaFlow::TellTheNews(RavUriroTournamentWidget& widget) {
  // A stage in cooldown holds back everything below, whether or not its popup has been seen.
  if (const CupStagePtr stage = model->GetStageInCooldown()) {
    LogFlow("Stage in cooldown: " + stage->Name);
    if (model->Record().OfStage(stage->Id).hasSeenCooldownPopup) co_return;
    LogFlow("Has not seen " + stage->Name + " cooldown popup.");
    LogFlow("Opening RavUriroTournamentStageEndedCooldownPopup.");
    co_return co_await UntilClosed(RavUriroTournamentStageEndedCooldownPopup::Open(model, stage));
  }
  if (const std::optional<StageResult> result = model->UnpaidResult()) {
    co_await ShowResult(*result);
    co_return widget.RefreshModelAsync().Forget();
  }
  if (const std::optional<StageResult> result = model->UnseenKnockOut()) {
    LogFlow("Opening reward popup for knocked out player. " + Summary(*result));
    co_await UntilClosed(RavUriroTournamentRewardPopup::Open(model, *result));
    co_return widget.RefreshModelAsync().Forget();
  }
  // Unlike the steps above, this one goes on to the invitation or the stage.
  if (model->AreGrandWinnersDue()) {
    LogFlow("Opening RavUriroTournamentGrandWinnersPopup.");
    co_await UntilClosed(RavUriroTournamentGrandWinnersPopup::Open(model));
  }

  if (model->IsJoinable()) {
    LogFlow("New tournament exist! Player has not joined.");
    if (model->OppressAutoFlowUntilWidgetClicked) co_return;
    const std::string name = Services::PlayerName().HasPlayerName() ? "Player has a name." : "Player has set a name.";
    model->TryJoin = co_await AskForAName();
    if (!model->TryJoin) co_return;
    LogFlow(name + " Refreshing model to make player join tournament.");
    widget.RefreshModelAsync().Forget();
  } else if (model->IsJoinedAndRunning()) {
    LogFlow("A joined tournament exist.");
    if (model->IsStageOngoingRightNow()) co_return co_await IntroduceTheStage();
    const bool isBreakDay = model->PlayerStatus() == RavUriroTournamentPlayerStatus::BreakDay;
    LogFlow(isBreakDay ? "BreakDay." : "Waiting for stage to start.");
  }
}

base::Task<> RavUriroTournamentMetaFlow::ShowResult(StageResult result) {
  LogFlow("Opening stage ended popup. " + Summary(result));
  co_await UntilClosed(RavUriroTournamentStageEndedPopup::Open(model, result.stage, result.rank));
  LogFlow(fmt::format("Opening reward popup. {} IsKnockedOut {}.", Summary(result),
                      result.isKnockedOut ? "True" : "False"));
  co_await UntilClosed(RavUriroTournamentRewardPopup::Open(model, result));
}

base::Task<> RavUriroTournamentMetaFlow::AnnounceTheCup() {
  LogFlow("Has not seen tournament begins popup.");
  LogFlow("Opening tournament begins popup.");
  return UntilClosed(RavUriroTournamentTournamentBeginsPopup::Open(model));
}

// A player with a name gets no popup here and can join at once; the announcement then comes from
// IntroduceTheStage. One without a name sees the announcement first, unless the record has it as
// seen, and then the name popup.
base::Task<bool> RavUriroTournamentMetaFlow::AskForAName() {
  const profile::IPlayerNameService& names = Services::PlayerName();
  if (!names.HasPlayerName() && !model->Record().HasSeenTournamentBeginsPopup()) {
    co_await AnnounceTheCup();
  }
  if (names.HasPlayerName()) co_return true;

  LogFlow("Player has NOT set a name. Opening player name popup.");
  const auto popup = profile::PlayerNamePopup::Open(&Services::CupTracking(), model->Config().UI().playerNamePopup);
  popup->OnNameSet = [asking = &*popup] { asking->Close(); };
  co_await UntilClosed(popup);
  // Closing the popup without giving a name keeps TellTheNews from asking again by itself.
  model->OppressAutoFlowUntilWidgetClicked = !names.HasPlayerName();
  co_return names.HasPlayerName();
}

// For a player new to the cup, the announcement stands in for the stage's own intro. The main
// popup follows either way and isn't waited for. Its Init marks the intro as seen, which neither
// the announcement nor the second chance popup does; without that mark the stage would be
// introduced again.
base::Task<> RavUriroTournamentMetaFlow::IntroduceTheStage() {
  const CupStagePtr stage = model->Cup().CurrentStage();
  RavUriroTournamentRecord& record = model->Record();
  if (!record.HasSeenTournamentBeginsPopup()) {
    co_await AnnounceTheCup();
  } else if (record.OfStage(stage->Id).hasSeenStageIntroPopup) {
    co_return;
  } else {
    // Has to come before the popup, as the second chance one sets this flag to true in its Init.
    record.MarkStageTeaserPopupSeen(stage->Id, false);
    LogFlow("Opening new stage started popup.");
    if (stage->IsSecondChance()) {
      co_await UntilClosed(RavUriroTournamentSecondChancePopup::Open(model));
    } else {
      co_await UntilClosed(RavUriroTournamentStageStartsPopup::Open(model));
    }
  }
  Services::CupTracking().StageStarted();
  LogFlow("Opening ravuriro main popup.");
  RavUriroTournamentMainPopup::Open(model);
}

// This is no coroutine: it is done with the reference before it returns, so AnnounceTheCup can
// pass a temporary and hand the task on. An absent popup, as for a stage that pays nothing,
// doesn't count as shown.
base::Task<> RavUriroTournamentMetaFlow::UntilClosed(const engine::Ref<ui::OstrelPopupController>& popup) {
  if (!popup) return {};
  hasShownSomething = true;
  return popup->HideCompletion().WithCancellation(sceneLeft);
}

}  // namespace cup
