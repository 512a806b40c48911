#pragma once

#include "features/piggy_bank/piggy_bank_service.h"
#include "kit/popup.h"

namespace engine {
class Animator;
class Label;
class ProgressBar;
}  // namespace engine
namespace ui {
class Localized;
class StateRoot;
}  // namespace ui

namespace piggy_bank {

// The bank with its coins and its price. Its states are Collecting, Purchasable and Full.
class PiggyBankPopup : public kit::Popup, public ui::IFullScreenPopup {
 public:
  static void Describe(base::Describing<PiggyBankPopup>& type);
  static engine::Ref<PiggyBankPopup> Open();

 protected:
  void OnOpened() override;

 private:
  base::OptionalText TrackingDetails() const override;
  void ShowAmounts();
  void Buy();

  engine::Ref<ui::StateRoot> looks;
  engine::Ref<engine::Button> priceButton;
  engine::Ref<engine::Label> price;
  engine::Ref<engine::Label> currentAmount;
  engine::Ref<engine::ProgressBar> bar;
  engine::Ref<engine::Label> progressAmount;
  engine::Ref<engine::UiTransform> floorMark;
  engine::Ref<engine::Label> floorAmount;
  engine::Ref<engine::Label> maxAmount;
  engine::Ref<ui::Localized> destructionTimerText;
};

// Buy it now, or let it go.
class PiggyBankPopupLastChance final : public PiggyBankPopup {
 public:
  static void Describe(base::Describing<PiggyBankPopupLastChance>& type);
  static engine::Ref<PiggyBankPopupLastChance> Open();

 private:
  void OnOpened() override;
  void Skip();

  engine::Ref<engine::Button> skipButton;
};

// Shows what has happened to the bank, and closes itself. Its states are News, StillFull, Bought and Gone.
class PiggyBankPopupUpgrade final : public kit::Popup, public ui::IFullScreenPopup {
 public:
  static void Describe(base::Describing<PiggyBankPopupUpgrade>& type);
  static engine::Ref<PiggyBankPopupUpgrade> Open(const PiggyTransitionData& news);
  static engine::Ref<PiggyBankPopupUpgrade> OpenForPurchased(bool wasFull);
  // The consolation is shown after it.
  static engine::Ref<PiggyBankPopupUpgrade> OpenForSkipped(economy::Granted consolation);

  // The player has pressed the button of a bank that is still full.
  bool IsMainPopupRequested() const { return requestMainPopToOpen; }

 private:
  // The clips that it plays one after another.
  using Clips = std::vector<std::string>;
  static engine::Ref<PiggyBankPopupUpgrade> OpenAs(std::string_view state);

  void OnOpened() override;
  void OnClosing(bool isCloseButtonClicked) override;
  bool IsCloseButtonAllowed() const override { return clickAllowed; }
  base::OptionalText TrackingDetails() const override;
  void ShowLabels(const PiggyTransitionData& news);
  base::Routine Play(Clips clips);
  // A tap hurries it.
  base::Routine PlayUninterrupted(Clips clips, bool fliesHome = false);
  base::Routine FlyHome();
  base::Routine CloseAfter(base::Routine show, std::function<void()> then = {});

  engine::Ref<ui::StateRoot> looks;
  engine::Ref<engine::Animator> animator;
  engine::Ref<engine::SceneObject> bigPiggy;
  engine::Ref<engine::Label> progressAmountLabel;
  engine::Ref<engine::Label> coinsEarnedLabel;
  engine::Ref<engine::Label> totalCoinsLabel;
  engine::Ref<engine::Button> openButton;
  engine::Ref<ui::Localized> buttonTimerText;
  float flyingEndScale = 0.2f;
  float flyingDuration = 1;
  bool clickAllowed = false;
  bool requestMainPopToOpen = false;
};

}  // namespace piggy_bank
