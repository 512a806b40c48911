/*
 * Runs the event's popups in sequence as flows. The start flow decides at the last moment whether
 * to greet, the finish flow congratulates and then calls back, and the reward flow closes the
 * tournament and works through the owed rewards one by one. Each coroutine waits for a popup to
 * hide before it goes on, with the flow's cancel token passed to every wait.
 */
#include "features/end_of_content/screens/end_of_content_flows.h"

#include <fmt/core.h>

#include "base/json.h"
#include "contracts/economy/game_feature.h"
#include "features/end_of_content/end_of_content_service.h"
#include "features/end_of_content/screens/end_of_content_popups.h"
#include "levels/progression/level_progression_settings.h"
#include "rewards/popup/claim_and_show.h"

namespace end_of_content {
namespace {

// A diagnosis that stops nothing: the popup opens either way. The expected index equals the level
// count, one past the last zero-based level, so with 100 levels index 100 is silent and 99 is
// logged.
void ReportAMismatch() {
  const int32_t index = Services::LevelProgression().LevelIndex();
  const levels::LevelProgressionSettings& levels = Settings::LevelProgression();
  if (index == levels.LevelsCount()) return;
  framework::Log::Info(fmt::format("Popup shown at level index {} of {} with progression max level {}", index,
                                   levels.MaxLevelIndex(), levels.progressionMaxLevel));
  framework::Log::Error("EoC Levels Completed mismatch!");
}

}  // namespace

// The week may have ended while the flow waited.
std::shared_ptr<framework::ActionFlow> MakeStartFlow() {
  return std::make_shared<kit::PopupFlow>([]() -> engine::Ref<ui::OstrelPopupController> {
    const IEndOfContentService& rounds = Services::EndOfContentService();
    // Checked inside the lambda, hence when the popup is asked for and not when the flow is made.
    if (!rounds.CanShowStartPopup() || rounds.IsEndOfContentEnding()) return nullptr;
    return ui::PopupManager::Instance().Open<EndOfContentStartPopupController>();
  });
}

base::Task<> EndOfContentFinishFlow::Execute(base::CancelToken token) {
  ReportAMismatch();
  const auto popup = EndOfContentLevelsCompletedPopupController::Open(/*marksAsSeen=*/true);
  co_await popup->HideCompletion().WithCancellation(token);
  onCompleted();
}

base::Task<> EndOfContentRewardFlow::Execute(base::CancelToken token) {
  service.CloseTournament();
  for (const economy::OwedReward& owed : economy::AllOwed(owedReward)) {
    // The details hold the week's result as JSON, saved with the reward, so each popup shows its
    // own week even if several are owed.
    const auto result = EndOfContentRewardsPopupController::Open(base::FromJson<WeekResult>(owed.details), owed.reward);
    co_await result->HideCompletion().WithCancellation(token);
    // Claiming waits until the result has hidden, and the next owed reward waits until this prize
    // is closed, so the screens come one after another.
    const rewards::ShownReward prize = rewards::ClaimAndShow(economy::GameFeature::EndOfContent, owed);
    co_await prize.Closed().WithCancellation(token);
  }
  // Reached even when nothing was owed. The congratulation then opens without marking it as seen
  // or tracking it as shown.
  if (!service.HasReachedEndOfContent()) co_return;
  const auto congratulation = EndOfContentLevelsCompletedPopupController::Open(/*marksAsSeen=*/false);
  co_await congratulation->HideCompletion().WithCancellation(token);
}

}  // namespace end_of_content
