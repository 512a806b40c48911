#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "contracts/economy/game_feature_fwd.h"
#include "contracts/economy/reward_bundle.h"
#include "engine_support/screen/screen_position.h"
#include "rules/economy/inventory_reservation_ticket.h"
#include "ui/popups/ostrel_popup_controller.h"

namespace engine {
class Label;
}

namespace rewards {

class RewardsPopupView;

struct RewardsPopupOptions {
  // It plays to its end without waiting for a tap.
  bool autoClaim = false;
  // Without either, the title is the chest's name or a general one.
  std::optional<std::string> customTitleKey = {};
  std::optional<std::string> customLocalizedTitle = {};
  // Already localized.
  std::optional<std::string> rewardDescription = {};
  // Each is released as its reward arrives.
  std::vector<rules::InventoryReservationTicket> rewardReservationTickets = {};
  bool trackGuiShown = true;
  // To where they are kept; otherwise they burst in place.
  bool flyingRewards = false;
  // Where the chest or the rewards come from.
  engine_support::ScreenPosition startPosition = engine_support::ScreenPosition::ScreenCenter();
  bool singleReward = false;
  // Shown as having turned into the first reward.
  std::optional<rules::InventoryItem> eventTokenItem = {};
  // In place of the feature's own.
  std::string templet = {};
  // Further members of the event that tracks it.
  std::optional<std::string> additionalTracking = {};
};

// Shows rewards that have been granted, and closes itself. To grant and show, see `ClaimAndShow`.
class RewardsPopup : public ui::OstrelPopupController {
 public:
  using Options = RewardsPopupOptions;

  static void Describe(base::Describing<RewardsPopup>& type);

  // An argument error for a bundle without rewards.
  static engine::Ref<RewardsPopup> Open(economy::GameFeature gameFeature, const economy::RewardBundle& rewards,
                                        Options options = {});
  static engine::Ref<RewardsPopup> OpenSingleReward(economy::GameFeature gameFeature,
                                                    const rules::InventoryItem& reward, Options options = {});
  static std::optional<std::string> GetRewardsPopupTempletKey(economy::GameFeature feature, bool useExtended);
  // Lower numbers are shown first.
  static int RewardItemPriority(const rules::InventoryItem& item);

  // For a derived popup that starts the show later than it opens.
  void Init(economy::GameFeature feature, economy::RewardBundle rewards, Options options);
  void StartOpeningFlow();

  const economy::RewardBundle& RewardsBundle() const;
  economy::GameFeature GameFeature() const { return gameFeature; }

  // As the popup begins to wait for the tap, and at the tap. Neither is called with `autoClaim`.
  std::function<void()> OnRewards;
  std::function<void()> OnCollect;

  void SignalHideInitiation() override;

 private:
  void OnDestroyed() override;
  base::Routine PlayAndClose();
  base::Routine Play();
  base::Routine WaitForTheTap();

  engine::Ref<engine::Label> titleLabel;
  engine::Ref<engine::Label> rewardDescriptionText;
  engine::Ref<RewardsPopupView> popupView;
  engine::Ref<engine::SceneObject> explosionVFX;
  engine::OptionalRef<engine::SceneObject> tapHint;
  economy::GameFeature gameFeature{};
  bool autoClaimRewards = false;
};

// For more than twelve rewards.
class RewardPopupExtended : public RewardsPopup {};

}  // namespace rewards
