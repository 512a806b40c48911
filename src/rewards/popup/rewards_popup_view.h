#pragma once

#include <optional>
#include <vector>

#include "engine/animation/tween.h"
#include "engine_support/animation/tween_animation.h"
#include "rewards/popup/reward_slots.h"
#include "rewards/popup/rewards_popup.h"

namespace engine {
class Timeline;
}
namespace ui {
class AnimationControlledProgress;
}

namespace rewards {

// The show inside the rewards popup. A timeline moves three numbers from 0 to 1, and this turns them into places: the
// chest comes in, the rewards come out, the rewards leave.
class RewardsPopupView : public ui::UiControl {
 public:
  using Tickets = std::vector<rules::InventoryReservationTicket>;

  static void Describe(base::Describing<RewardsPopupView>& type);

  void Init(economy::RewardBundle bundle, const RewardsPopupOptions& options);
  base::Routine PlayToTapToCollectAndWait();
  // With the features' reveals.
  base::Routine PlayToEndAndWait(economy::GameFeature gameFeature);

  const economy::RewardBundle& Bundle() const { return rewardsBundle; }
  // Those not released yet.
  const Tickets& ReservationTickets() const { return tickets; }
  void ReleaseRewardReservation(rules::ItemType type);
  void ReleaseAllReservations();
  // For a reveal that wants light behind it.
  engine::Tween FadeLightBackground(float alpha);

 private:
  using Slot = engine::Ref<RewardsPopupReward>;

  void OnCreated() override;
  void OnDestroyed() override;
  void OnBackgroundAlphaChanged(float alpha);
  void InitChest();
  void InitSlots(const std::optional<rules::InventoryItem>& eventTokenItem);
  void InitOutro(bool isFlying);
  int Count() const { return static_cast<int>(slots.size()); }
  // Positions are kept in the view's own space, because the popups' canvas changes with the scene.
  engine::Vec3 SlotPosition(int index) const;
  engine::Vec3 DestinationOf(rules::ItemType type) const;
  void Put(engine::Transform& thing, engine::Vec3 position) const;

  void OnChestProgress(float progress);
  void OnIntroProgress(float progress);
  void OnOutroProgress(float progress);
  void FlyStep(int index, float progress);
  void BurstStep(int index, float progress);
  void Arrive(int index);

  engine::Ref<RewardsPopupPositions> rewardPositions;
  Slot genericRewardItem;
  Slot tokenConversionRewardItem;
  engine::Ref<engine::SceneObject> chestHolder;
  engine::Ref<engine::Image> openChest;
  engine::Ref<engine::Image> closedChest;
  engine::Ref<engine::Image> backgroundImage;
  engine::Ref<engine::Image> lightBackgroundImage;
  engine::Ref<ui::AnimationControlledProgress> chestProgress;
  engine::Ref<ui::AnimationControlledProgress> introProgress;
  engine::Ref<ui::AnimationControlledProgress> outroProgress;
  engine::Ref<ui::AnimationControlledProgress> backgroundAlpha;
  engine::Ref<engine::Timeline> flyingTimeline;
  engine::Ref<engine::Timeline> burstingTimeline;
  engine::Ref<engine::Timeline> singleTimeline;

  economy::RewardBundle rewardsBundle;
  Tickets tickets;
  engine::Ref<engine::Timeline> timeline;
  engine::Ref<engine::Image> popupBackgroundImage;
  std::vector<Slot> slots;
  std::vector<bool> hasArrived;
  std::vector<engine::Vec3> destinations;
  engine::Vec3 startPosition{};
  engine::Vec3 chestRestPosition{};
  std::optional<engine_support::SequencedTweenAnimation<Slot>> outro;
};

}  // namespace rewards
