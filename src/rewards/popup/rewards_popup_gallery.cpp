/*
 * Sets up still scenes of the rewards popup and of two related views, for looking at them. The
 * popup's scenes go through one helper, which shows the town, opens the popup with the wanted
 * count, chest and options, and lets time run before the picture is due. The last two build their
 * views directly over the town.
 */
#include "contracts/economy/game_feature.h"
#include "engine/testing/gallery.h"
#include "levels/testing/mock_services.h"
#include "rewards/hand_out/generic_reward_popup_controller.h"
#include "rewards/popup/rewards_popup.h"
#include "rewards/testing/rewards_world.h"
#include "ui/localization/localization.h"

namespace rewards {
namespace {

using economy::ChestType;
using rules::ItemType;

class RewardsPopupWorld : public RewardsWorld {
 public:
  RewardsPopupWorld() { levels::AddMockLevelServices(context); }

  static void Show(size_t count, std::optional<ChestType> chest = {}, RewardsPopupOptions options = {}) {
    ShowTown();
    RewardsPopup::Open(economy::GameFeature::GameRewards, {chest, SomeRewards(count)}, std::move(options));
    // No tap comes, and none of the scenes claims by itself, so the popup is still open when the
    // time is up.
    Run(1.5f);
  }
};

// clang-format off
GALLERY(RewardsPopupWorld, rewards_1) { Show(1, {}, {.singleReward = true}); }
GALLERY(RewardsPopupWorld, rewards_4) { Show(4); }
GALLERY(RewardsPopupWorld, rewards_4_in_a_chest) { Show(4, ChestType::BigDailyChest, {.flyingRewards = true}); }
// Twelve is the most that the usual template takes; the next scene has the first count that needs
// the extended one.
GALLERY(RewardsPopupWorld, rewards_12) { Show(12, ChestType::TournamentsFirstPlaceChest); }
GALLERY(RewardsPopupWorld, rewards_13) { Show(13); }
GALLERY(RewardsPopupWorld, rewards_for_tokens) { Show(1, {}, {.eventTokenItem = {{ItemType::Dices, 7}}}); }
// clang-format on
GALLERY(RewardsPopupWorld, rewards_small) {
  const std::string description = ui::Localization::Get("Meta.DailyTasks.RewardReached");
  // A named template is opened whatever the reward is worth.
  Show(1, {}, {.rewardDescription = description, .singleReward = true, .templet = "small_gain"});
}

GALLERY(RewardsWorld, reward_celebration) {
  const auto view = Build("View : reward_celebration", ShowTown())->Get<GenericRewardPopupController>();
  view->PlayAnimationPart1();
  view->PlayAnimationPart2({{economy::RewardType::Coins, 500}, {economy::RewardType::WildCards, 2}});
}

GALLERY(RewardsWorld, streaks_info) {
  Build("View : streaks_info_popup", ShowTown());
}

}  // namespace
}  // namespace rewards
