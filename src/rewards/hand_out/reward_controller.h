#pragma once

#include "contracts/economy/single_reward.h"
#include "engine/animation/tween.h"
#include "ui/controls/ui_control.h"
#include "ui/formatting/item_format.h"

namespace engine {
class ClipPlayer;
class Image;
class Label;
}  // namespace engine
namespace ui {
class StateRoot;
}

namespace rewards {

// One reward on its plate. Templates: `reward_tile`, `small_reward_tile`.
class RewardController : public ui::UiControl {
 public:
  static void Describe(base::Describing<RewardController>& type);

  void SetReward(const economy::SingleReward& reward, int32_t multiplier = 1, bool activeAtOne = false,
                 ui::ItemFormat format = ui::ItemFormat::None);
  // A missing-key error for a type that the presentation settings have no picture for.
  void SetSingleReward(const economy::SingleReward& reward, ui::ItemFormat format);
  void SetMultiplier(int32_t multiplier, bool activeAtOne);
  void SetPicture(std::string_view path);
  void HideText();

  // Springs up after the delay, and counts up to a large amount.
  void PopIn(float delay);
  framework::IAsync<> PlayConsumeAnimation(float duration);

  int32_t Amount() const { return shown.amount; }
  int32_t Multiplier() const { return multiplier; }
  engine::Ref<engine::Image> RewardImage() const { return rewardImage; }
  engine::Ref<engine::Label> RewardAmountLabel() const { return rewardAmountLabel; }

  bool RewardAlreadyGranted = false;

 private:
  void ShowAmount(int32_t amount);

  engine::Ref<engine::Image> rewardImage;
  engine::Ref<engine::Label> rewardAmountLabel;
  engine::Ref<engine::ClipPlayer> animationPlayer;
  engine::OptionalRef<engine::Label> multiplierLabel;
  engine::OptionalRef<ui::StateRoot> betupRoot;
  economy::SingleReward shown;
  int32_t multiplier = 1;
  ui::ItemFormat shownFormat = ui::ItemFormat::None;
  engine::Tween counting;
};

}  // namespace rewards
