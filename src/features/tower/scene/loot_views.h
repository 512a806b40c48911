#pragma once
// What the climb has gathered so far.

#include "contracts/economy/single_reward.h"
#include "engine/animation/tween.h"
#include "ui/controls/ui_control.h"

namespace engine {
class Image;
class Label;
class Particles;
class ProgressBar;
}  // namespace engine
namespace kit {
class RewardView;
}

namespace tower {

class DeredIrUravediGameModel;
struct DeredIrUravediRewardEvent;

// The coins, and a list of the rest. Chests and jackpots are not listed.
class DeredIrUravediLootView final : public engine::Component {
 public:
  static void Describe(base::Describing<DeredIrUravediLootView>& type);
  void Initialize(const std::vector<economy::SingleReward>& loot);
  engine::Ref<engine::SceneObject> RewardsContainer() const { return container; }

 private:
  engine::OptionalRef<engine::SceneObject> coinsItem;
  engine::Ref<engine::Label> coinsText;
  engine::Ref<engine::SceneObject> container;
  engine::Ref<kit::RewardView> itemTemplet;
};

// A reward's flight from its card, by the middle of this node, into the loot.
class DeredIrUravediRewardNotification final : public engine::Component {
 public:
  static void Describe(base::Describing<DeredIrUravediRewardNotification>& type);
  // Both places are in the world. A flight that is under way is cut short.
  base::Task<> ShowReward(engine::Vec3 from, const economy::SingleReward& reward, engine::Vec3 to);

 private:
  engine::Ref<engine::CanvasGroup> badge;
  engine::Ref<engine::Image> icon;
  engine::Ref<engine::Label> amountLabel;
  engine::Ref<engine::Particles> burst;
  engine::Tween flight;
};

// The jackpot's bar, the loot, and the buttons of the scene.
class DeredIrUravediGameLootPanel final : public ui::UiControl {
 public:
  static void Describe(base::Describing<DeredIrUravediGameLootPanel>& type);
  void Initialize(std::shared_ptr<DeredIrUravediGameModel> newClimb);

 private:
  void UpdateParts(uint32_t balance);
  base::Task<> FlyIntoTheLoot(DeredIrUravediRewardEvent event);
  void ShowInfoPopup();
  void ShowExitPopup();
  void ShowJackpotTooltip();

  engine::Ref<engine::ProgressBar> progress;
  engine::Ref<engine::Label> partsText;
  engine::Ref<DeredIrUravediLootView> loot;
  engine::Ref<DeredIrUravediRewardNotification> notification;
  engine::Ref<engine::Button> infoButton;
  engine::Ref<engine::Button> exitButton;
  engine::Ref<engine::Button> jackpotButton;
  std::shared_ptr<DeredIrUravediGameModel> climb;
};

}  // namespace tower
