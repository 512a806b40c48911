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

void LogFlow(const std::string& message) {
  Log("[WidgetFlow] " + message);
}

}  // namespace

base::Task<> RavUriroTournamentMetaFlow::Execute(base::CancelToken token) {
  Log("Meta flow started.");
  sceneLeft = token;
  const engine::Ref<RavUriroTournamentWidget> widget = RavUriroTournamentWidget::Current();
  if (!widget || model != RavUriroTournamentModel::CurrentModel()) co_return;
  widget->OnFlowStarted();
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
  if (const CupStagePtr stage = model->GetStageInCooldown()) {
    LogFlow("Stage in cooldown: " + stage->Name);
    if (model->Record().OfStage(stage->Id).hasSeenCooldownPopup) co_return;
    co_return co_await UntilClosed(RavUriroTournamentStageEndedCooldownPopup::Open(model, stage));
  }
  if (const std::optional<StageResult> result = model->UnpaidResult()) {
    co_await ShowResult(*result);
    co_return co_await widget.RefreshModelAsync();
  }
  if (const std::optional<StageResult> result = model->UnseenKnockOut()) {
    LogFlow("Opening reward popup for knocked out player. Stage " + result->stage->Name + ".");
    co_await UntilClosed(RavUriroTournamentRewardPopup::Open(model, *result));
    co_return co_await widget.RefreshModelAsync();
  }
  if (model->AreGrandWinnersDue()) co_await UntilClosed(RavUriroTournamentGrandWinnersPopup::Open(model));

  if (model->IsJoinable()) {
    LogFlow("New tournament exist! Player has not joined.");
    if (model->OppressAutoFlowUntilWidgetClicked) co_return;
    model->TryJoin = co_await AskForAName();
    if (model->TryJoin) co_await widget.RefreshModelAsync();
  } else if (model->IsJoinedAndRunning() && model->IsStageOngoingRightNow()) {
    co_await IntroduceTheStage();
  }
}

base::Task<> RavUriroTournamentMetaFlow::ShowResult(StageResult result) {
  LogFlow(fmt::format("Opening stage ended popup. Stage {0}, rank {1} and score {2}.", result.stage->Name, result.rank,
                      result.tokens));
  co_await UntilClosed(RavUriroTournamentStageEndedPopup::Open(model, result.stage, result.rank));
  co_await UntilClosed(RavUriroTournamentRewardPopup::Open(model, result));
}

base::Task<bool> RavUriroTournamentMetaFlow::AskForAName() {
  const profile::IPlayerNameService& names = Services::PlayerName();
  if (!names.HasPlayerName() && !model->Record().HasSeenTournamentBeginsPopup()) {
    co_await UntilClosed(RavUriroTournamentTournamentBeginsPopup::Open(model));
  }
  if (names.HasPlayerName()) co_return true;

  LogFlow("Player has NOT set a name. Opening player name popup.");
  const auto popup = profile::PlayerNamePopup::Open(&Services::CupTracking(), model->Config().UI().playerNamePopup);
  popup->OnNameSet = [asking = &*popup] { asking->Close(); };
  co_await UntilClosed(popup);
  model->OppressAutoFlowUntilWidgetClicked = !names.HasPlayerName();
  co_return names.HasPlayerName();
}

base::Task<> RavUriroTournamentMetaFlow::IntroduceTheStage() {
  const CupStagePtr stage = model->Cup().CurrentStage();
  RavUriroTournamentRecord& record = model->Record();
  if (!record.HasSeenTournamentBeginsPopup()) {
    co_await UntilClosed(RavUriroTournamentTournamentBeginsPopup::Open(model));
  } else if (record.OfStage(stage->Id).hasSeenStageIntroPopup) {
    co_return;
  } else {
    record.MarkStageTeaserPopupSeen(stage->Id, false);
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

base::Task<> RavUriroTournamentMetaFlow::UntilClosed(const engine::Ref<ui::OstrelPopupController>& popup) const {
  return popup ? popup->HideCompletion().WithCancellation(sceneLeft) : base::Task<>();
}

}  // namespace cup
