#include "features/quests/quest_reward_flow.h"

#include "contracts/economy/game_feature.h"
#include "engine/core/frames.h"
#include "engine_support/screen/ui_rects.h"
#include "features/quests/quests_service.h"
#include "kit/home/home_screen.h"
#include "rewards/popup/claim_and_show.h"
#include "ui/controls/input_blocker.h"

namespace quests {
namespace {

using economy::GameFeature;

constexpr float secondsForTheBarToFill = 1;

rewards::RewardsPopupOptions OptionsFor(bool isFinal) {
  const auto home = kit::HomeScreen::Current();
  const auto widget = home ? home->WidgetAt(kit::HomePlace::Quests) : nullptr;
  return {.customTitleKey =
              isFinal ? "Meta.QuestPopup.FinalMilestoneCompleted.Title" : "Meta.QuestPopup.MilestoneCompleted.Title",
          .startPosition = widget ? engine_support::GetScreenPosition(widget->Place())
                                  : engine_support::ScreenPosition::TopRightCorner()};
}

base::Task<> LetTheBarFill(base::CancelToken token) {
  const ui::InputBlocker blocker;
  co_await engine::Frames::Delay(secondsForTheBarToFill, token);
}

}  // namespace

base::Task<> QuestRewardFlow::Execute(base::CancelToken token) {
  for (const economy::OwedReward& owed : economy::AllOwed(owedMilestone)) {
    const auto shown = rewards::ClaimAndShow(GameFeature::QuestEvents, owed, economy::noMark, OptionsFor(false));
    co_await shown.Closed().WithCancellation(token);
  }
  QuestsService& quests = Services::Quests();
  if (quests.IsMilestoneRewardDue()) co_await LetTheBarFill(token);
  while (quests.IsMilestoneRewardDue()) {
    economy::Granted granted = quests.GrantMilestoneReward();
    const auto shown =
        rewards::Show(GameFeature::QuestEvents, std::move(granted), OptionsFor(quests.IsQuestCompleted()));
    co_await shown.Closed().WithCancellation(token);
    quests.OnMilestoneRewardsHandedOut();
  }
}

}  // namespace quests
