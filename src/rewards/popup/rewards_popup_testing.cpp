/*
 * Opens the rewards popup with made-up rewards, to try it by hand. Two functions show the same
 * fixed chest, once with flying and once with bursting rewards. The settings asset opens a bundle
 * of its own list instead. Nothing is granted here and no reservations are passed, so the popup
 * has none to release.
 */
#include "rewards/popup/rewards_popup_testing.h"

#include "contracts/economy/game_feature.h"
#include "engine/core/registry.h"
#include "framework/guards.h"
#include "framework/logging.h"

namespace rewards {
namespace {

using economy::GameFeature;

engine::Ref<RewardsPopup> OpenDemo(bool flyingRewards) {
  using enum rules::ItemType;
  const economy::RewardBundle bundle{
      .ChestType = economy::ChestType::SmallDailyChest,
      .Rewards = {{Coins, 100}, {WildCard, 1}, {Stars, 1}, {Undo, 5}, {WildCard, 3}, {FreeEntryTLB1, 1}}};
  return RewardsPopup::Open(
      GameFeature::GameRewards, bundle,
      {.flyingRewards = flyingRewards, .startPosition = engine_support::AnchorPoint::BottomCenter});
}

}  // namespace

engine::Ref<RewardsPopup> OpenFlyingDemo() {
  return OpenDemo(true);
}

engine::Ref<RewardsPopup> OpenExplosionDemo() {
  return OpenDemo(false);
}

DESCRIBE(RewardsPopupTestingSettings) {
  type.FIELD(chestEntryPoint).FIELD(autoClaim).FIELD(count).FIELD(bundles);
}
DATA_ASSET(RewardsPopupTestingSettings);

void RewardsPopupTestingSettings::OpenSelected() const {
  // The count starts from 1: a 1 opens the bundle at index 0. The guard checks the index first.
  Open(framework::Guard::Against.IndexOutOfRange(count - 1, bundles));
}

void RewardsPopupTestingSettings::Open(const economy::SerializableRewardBundle& bundle) const {
  // A localization service stands for a running game.
  if (!Services::TryGetService<framework::ILocalizationProvider>()) {
    return framework::Log::Error("You need to be in play mode to use test Rewards popup.");
  }
  // Closes the popup of an earlier try first.
  ui::PopupManager::Instance().Close<RewardsPopup>();
  RewardsPopup::Open(GameFeature::GameRewards, bundle.ToBundle(),
                     {.autoClaim = autoClaim, .startPosition = chestEntryPoint});
}

}  // namespace rewards
