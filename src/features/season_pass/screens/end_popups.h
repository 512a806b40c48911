#pragma once

#include "contracts/economy/product.h"
#include "kit/popup.h"

namespace card_backs {
class CardBackView;
}
namespace engine {
class Animator;
class Label;
}  // namespace engine
namespace ui {
class Localized;
}

namespace season_pass {

// Opens the bank of the season that is over. It has no close button, and goes when the coins have flown.
class SeasonPassBonusRewardOpeningPopup final : public kit::Popup {
 public:
  static void Describe(base::Describing<SeasonPassBonusRewardOpeningPopup>& type);
  static engine::Ref<SeasonPassBonusRewardOpeningPopup> Open();

 private:
  void OnOpened() override;
  void OpenTheBank();
  base::Routine PourOut(int64_t coins);

  engine::Ref<engine::SceneObject> coinsBurstStartPosition;
  engine::Ref<engine::Button> openButton;
  engine::Ref<engine::Label> collectedAmount;
  engine::Ref<engine::Animator> bankOpenAnimation;
  float coinBurstStartAfter = 0;

  bool isCollectOngoing = false;
  // Lets the purse show the coins. That is done when the first has landed, or when the popup goes before.
  base::Subscription reservation;
};

// The parts that the player lacks of a season's card back.
struct CardBackSale {
  economy::Product product;
  rules::ItemType part{};
  int32_t amount = 0;
  int64_t seasonId = 0;
};

class SeasonPassCardBackSalePopup final : public kit::Popup {
 public:
  static void Describe(base::Describing<SeasonPassCardBackSalePopup>& type);
  static engine::Ref<SeasonPassCardBackSalePopup> Open(CardBackSale sale);

 private:
  void OnOpened() override;
  base::OptionalText TrackingDetails() const override;
  void Purchase();

  engine::Ref<card_backs::CardBackView> view;
  engine::Ref<ui::Localized> missing;
  engine::Ref<engine::Label> price;
  engine::Ref<engine::Button> buyButton;
  engine::Ref<engine::Button> skipButton;
  CardBackSale sale;
};

}  // namespace season_pass
