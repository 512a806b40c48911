#pragma once

#include <string>

#include "features/season_pass/season_pass_settings.h"
#include "kit/popup.h"

namespace engine {
class Image;
class Label;
}  // namespace engine

namespace season_pass {

// Sells the pass. Its templates are variants of season_pass/purchase_popup, and may show the season's card back.
class SeasonPassPurchasePremiumPassPopup final : public kit::Popup {
 public:
  static void Describe(base::Describing<SeasonPassPurchasePremiumPassPopup>& type);
  static engine::Ref<SeasonPassPurchasePremiumPassPopup> Open(SeasonPassPopupVariant variant);

 private:
  void OnOpened() override;
  void ShowThePrice();
  void Buy();

  engine::Ref<engine::Button> priceButton;
  engine::Ref<engine::Label> priceButtonText;
  engine::OptionalRef<engine::Button> seeAllButton;
  engine::OptionalRef<engine::Image> cardBackPartImageReward;
  engine::OptionalRef<engine::Image> cardBackImageReward;
  std::string productId;
};

}  // namespace season_pass
