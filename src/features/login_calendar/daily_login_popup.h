#pragma once

#include <optional>

#include "contracts/economy/reward_bundle.h"
#include "kit/popup.h"

namespace engine {
class Label;
}
namespace kit {
class RewardView;
}
namespace ui {
class Localized;
}

namespace login_calendar {

class DailyLoginRewardListItem;

// The week's days. It claims today's reward, and shows what that has done to the streak.
class DailyLoginPopup final : public kit::Popup, public ui::IFullScreenPopup {
 public:
  static void Describe(base::Describing<DailyLoginPopup>& type);
  // After a login. Answers the one that is open, if there is one.
  static engine::Ref<DailyLoginPopup> Open(std::optional<int32_t> streakBeforeLoggedIn = {});
  // At the player's wish. Does nothing unless the feature is available.
  static void LogInAndOpen();

  void CloseStreakPanel();

 private:
  struct RewardClaimed {
    economy::RewardBundle reward;
    bool isFinalDay = false;
  };

  void OnOpened() override;
  void OnClosing(bool isCloseButtonClicked) override;
  void PullDataFromService();
  void InitStreakView(std::optional<int32_t> streakBeforeLoggedIn);
  void OnClaimClicked();
  std::optional<RewardClaimed> ClaimReward();
  base::Routine ClaimFlow(RewardClaimed claimed);

  engine::Ref<engine::SceneObject> panel;
  engine::Ref<engine::SceneObject> days;
  engine::Ref<DailyLoginRewardListItem> dayPattern;
  engine::Ref<engine::Button> claimButton;
  // Keeps taps from the backdrop, which would close the popup.
  engine::Ref<engine::SceneObject> shield;
  engine::Ref<engine::SceneObject> streakHeader;
  engine::Ref<ui::Localized> streakHeaderCounter;
  engine::Ref<ui::Localized> streakHeaderBest;
  engine::Ref<engine::Button> streakPanel;
  engine::Ref<engine::Label> streakBefore;
  engine::Ref<engine::Label> streakNow;
  engine::Ref<ui::Localized> streakBest;

  engine::Ref<engine::SceneObject> readyDay;
  // It is shown when the streak panel has closed.
  std::optional<RewardClaimed> rewardClaimed;
};

// One item that has been granted.
class GiftClaimedPopup final : public kit::Popup, public ui::IFullScreenPopup {
 public:
  static void Describe(base::Describing<GiftClaimedPopup>& type);
  static engine::Ref<GiftClaimedPopup> Open(const rules::InventoryItem& item);

 private:
  void OnClosing(bool isCloseButtonClicked) override;

  engine::Ref<kit::RewardView> gift;
};

}  // namespace login_calendar
