#pragma once

// For developers: the rewards popup with made-up rewards. Nothing is granted.

#include "engine/assets/assets.h"
#include "rewards/popup/rewards_popup.h"

namespace rewards {

engine::Ref<RewardsPopup> OpenFlyingDemo();
engine::Ref<RewardsPopup> OpenExplosionDemo();

struct RewardsPopupTestingSettings : engine::DataAsset {
  static void Describe(base::Describing<RewardsPopupTestingSettings>& type);

  // An argument error if `count` names no bundle.
  void OpenSelected() const;
  // In place of a rewards popup that is open.
  void Open(const economy::SerializableRewardBundle& bundle) const;

  engine_support::AnchorPoint chestEntryPoint = engine_support::AnchorPoint::BottomCenter;
  bool autoClaim = false;
  // From 1 on.
  int count = 1;
  std::vector<economy::SerializableRewardBundle> bundles;
};

}  // namespace rewards
