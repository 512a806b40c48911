#pragma once

#include <vector>

#include "base/signal.h"
#include "kit/popup.h"
#include "rewards/play/betup_tier.h"

namespace engine {
class Grid;
class Label;
}  // namespace engine
namespace rewards {
class RewardController;
}
namespace ui {
class Localized;
class StateRoot;
}  // namespace ui

namespace stake {

// The stake in the play popup: its button, and an icon for everything that it multiplies. Its states are x1, x2...
class BetupPlayWidget final : public ui::UiControl {
 public:
  static void Describe(base::Describing<BetupPlayWidget>& type);
  // That of the open play popup. Absent if there is none, or it offers no stake.
  static engine::Ref<BetupPlayWidget> Find();

  base::Signal<const rewards::BetupTier&> OnBetupChange;

  // Takes over a tier that was chosen past its button.
  void FollowTheService();

  engine::Ref<engine::Button> BetupButton() const { return betupButton; }
  engine::Ref<engine::Grid> Rewards() const { return rewardLayout; }

 private:
  void OnCreated() override;
  void SpawnRewards();
  void UpdateView();
  void Betup();
  void Hop();

  engine::Ref<ui::Localized> betupTitle;
  engine::Ref<ui::StateRoot> betupRoot;
  engine::Ref<engine::Button> betupButton;
  engine::Ref<engine::Label> betupMultiplier;
  engine::Ref<rewards::RewardController> rewardItem;
  engine::Ref<engine::Grid> rewardLayout;
  engine::Ref<engine::Button> infoButton;

  std::vector<engine::Ref<rewards::RewardController>> icons;
  int32_t multiplier = 1;
};

// Explains the stake, with the price of a doubled entry.
class BetupInfoPopup final : public kit::Popup {
 public:
  static void Describe(base::Describing<BetupInfoPopup>& type);
  static engine::Ref<BetupInfoPopup> Open(telemetry::GuiPlace source);

 private:
  void OnOpened() override;
  void OnClosing(bool isCloseButtonClicked) override;

  engine::Ref<engine::Label> costLabel;
  engine::Ref<engine::Button> doneButton;
};

}  // namespace stake
