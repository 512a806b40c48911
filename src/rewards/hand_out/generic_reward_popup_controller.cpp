/*
 * Plays a celebration from three clips of one player, to be called in order: Part1 rests on its
 * first frame, Part2 shows the tiles, and Part3 runs beside the hand-out by RewardHandler. Parts 2
 * and 3 share one set of tiles, kept by reward type. Between them a routine polls the flag that
 * the tap sets.
 */
#include "rewards/hand_out/generic_reward_popup_controller.h"

#include "engine/core/registry.h"
#include "rewards/widgets/reward_tray.h"
#include "rewards/widgets/tap_buttons.h"
#include "ui/animation/animation_extensions.h"
#include "ui/bursts/cloud_burst_effect.h"
#include "ui/bursts/reward_presentation_settings.h"

namespace rewards {

DESCRIBE(GenericRewardPopupController) {
  type.FIELD(rewardsLayoutGroup).FIELD(animationPlayer).FIELD(tapToCollectController);
}
COMPONENT(GenericRewardPopupController)
    .Method<&GenericRewardPopupController::Hide>("Hide")
    .Method<&GenericRewardPopupController::DestroyOwner>("Destroy");

void GenericRewardPopupController::OnCreated() {
  Own(tapToCollectController->OnTapToCollectClicked.Subscribe([this] {
    // The flag is not lowered again, so one instance serves one tap. A tap that comes before the
    // wait begins counts as well.
    isClickedToContinue = true;
    tapToCollectController->SetInteractable(false);
  }));
}

// Does not depend on the number of rewards: with 0.5 seconds for the tile and a longest burst of
// 1.5, it is 2 * 0.5 + 2 * 1.5 = 4 seconds.
float GenericRewardPopupController::GetPart3Duration() {
  const ui::RewardPresentationSettings& settings = Settings::RewardPresentation();
  return 2 * settings.rewardPopupVisualSettings.ConsumedRewardCenterShowDuration +
         2 * ui::CloudBurstEffect::GetMaxDuration(settings.coinBurstSettings);
}

// Once there are tiles, other amounts change nothing, so Part 3 must not bring a type that Part 2
// lacked.
void GenericRewardPopupController::InitRewardControllersIfNeeded(const Amounts& rewards) {
  if (!rewardControllersByRewardType.empty()) return;
  for (const auto& [type, amount] : rewards) {
    rewardControllersByRewardType.Add(type, rewardsLayoutGroup->AddTile())->SetReward({type, amount});
  }
}

void GenericRewardPopupController::PlayAnimationPart1() {
  animationPlayer->SetCurrent(animationPlayer->Find("Part1"));
  animationPlayer->ShowFirstFrame();
}

framework::IAsync<> GenericRewardPopupController::PlayAnimationPart2(const Amounts& rewards) {
  InitRewardControllersIfNeeded(rewards);
  const framework::Async<> played;
  animationPlayer->SetCurrent(animationPlayer->Find("Part2"));
  ui::Play(*animationPlayer, [played] { played.Finish(); });
  return played;
}

base::Routine GenericRewardPopupController::WaitForTapToContinue() {
  // The view can be destroyed during the wait. The reference is tested before the flag is read,
  // and its loss ends the wait too.
  const engine::Ref<GenericRewardPopupController> view = this;
  while (view && !isClickedToContinue) co_yield base::nextFrame;
}

// Not a coroutine itself: the clip starts with the call, and `rewards` is read before it returns.
base::Routine GenericRewardPopupController::PlayAnimationPart3(const Amounts& rewards,
                                                               std::function<void()> onCoinsAdded) {
  InitRewardControllersIfNeeded(rewards);
  ui::Play(*animationPlayer, GetPart3Duration(), animationPlayer->Find("Part3"));
  RewardEntries entries;
  for (const auto& [type, amount] : rewards) entries.Add(type, {amount, rewardControllersByRewardType.At(type)});
  return RewardHandler::HandOutRewards(std::move(entries), std::move(onCoinsAdded));
}

}  // namespace rewards
