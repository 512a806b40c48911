#pragma once

#include "rules/economy/currency.h"
#include "ui/popups/ostrel_popup_controller.h"

namespace engine {
class Label;
}

namespace rewards {

// A popup that shows some coins and a button to take them. Once that is pressed, the player can't dismiss it.
class CoinCollectionPopupController : public ui::OstrelPopupController {
 public:
  static void Describe(base::Describing<CoinCollectionPopupController>& type);

  // For the first press only.
  base::Signal<> CollectButtonClicked;

  bool IsCollectButtonClicked() const { return isCollectButtonClicked; }
  engine::Ref<engine::Button> CollectButton() const { return collectButton; }
  rules::Currency Reward() const { return reward; }
  void SetReward(rules::Currency value);

 protected:
  void OnCreated() override;
  bool IsCloseButtonAllowed() const override { return !isCollectButtonClicked; }

 private:
  engine::Ref<engine::Label> coinsReward;
  engine::Ref<engine::Button> collectButton;
  rules::Currency reward;
  bool isCollectButtonClicked = false;
};

// Helps a beginner out of an empty purse, once.
class OneTimeCoinsGiftPopup : public CoinCollectionPopupController {
 public:
  static constexpr int32_t OneTimeCoinsGiftLevelThreshold = 40;

  static void Describe(base::Describing<OneTimeCoinsGiftPopup>& type);

  static bool IsAvailable();
  // An invalid-operation error unless it is available.
  static engine::Ref<OneTimeCoinsGiftPopup> Open();
  // Finishes when the popup closes, collected or not. Fails unless it is available.
  static framework::IAsync<> ClaimAsync();

 private:
  base::Routine Collect();
};

}  // namespace rewards
