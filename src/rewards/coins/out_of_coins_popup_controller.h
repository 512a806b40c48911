#pragma once

#include "rules/economy/currency.h"
#include "ui/popups/ostrel_popup_controller.h"

namespace engine {
class Label;
}
namespace ui {
class StateRoot;
}

namespace rewards {

// A service of the ads: so many free entries are given for watching one.
class IFreeEntryAdOffer : public virtual base::Object {
 public:
  virtual int32_t PreLevelFreeEntryAmount() const = 0;
};

// The ways out of an empty purse. Its state is Collect while free coins wait; otherwise Shop or, while that is closed,
// Wait. An ad is offered by a `ui::IAdsButton` anywhere in its template.
class OutOfCoinsPopupController : public ui::OstrelPopupController {
 public:
  static void Describe(base::Describing<OutOfCoinsPopupController>& type);

  // It closes for whoever comes back with enough for the price, as from the header's shop. Without a price, any more
  // coins are enough.
  static engine::Ref<OutOfCoinsPopupController> Open(bool setAdsButtonActive, int64_t price = 0);

 private:
  void Init(bool setAdsButtonActive);
  void OnUpdate(float seconds) override;
  void OnClosing(bool isCloseButtonClicked) override;
  bool IsCloseButtonAllowed() const override { return !isCollecting; }

  base::Routine KeepRefreshing();
  void Refresh();
  void OnCollectPressed();
  base::Routine ShowCollected(rules::Currency coins);
  base::Routine VisitTheShop();
  void OnAdRewarded();

  engine::Ref<ui::StateRoot> root;
  engine::Ref<engine::Button> continueButton;
  engine::Ref<engine::Button> shopButton;
  engine::Ref<engine::Label> amountLabel;
  engine::Ref<engine::Label> waitLabel;
  engine::RoutineHandle refreshing;
  int64_t enoughCoins = 0;
  bool isCollecting = false;
};

// Its button leads on to the next level, where energy is won.
class OutOfEnergyPopupController : public ui::OstrelPopupController {
 public:
  static void Describe(base::Describing<OutOfEnergyPopupController>& type);

  static engine::Ref<OutOfEnergyPopupController> Open();

 private:
  void OnCreated() override;

  engine::Ref<engine::Button> continueButton;
};

}  // namespace rewards
