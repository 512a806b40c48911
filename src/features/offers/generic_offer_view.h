#pragma once

#include <optional>
#include <string>
#include <vector>

#include "contracts/economy/product.h"
#include "ui/controls/ui_control.h"

namespace engine {
class Label;
}
namespace shop {
class CoinsAndProducts;
}

namespace offers {

// A decoration that shows while the product has that item.
struct ItemTypeEntivaPair {
  static void Describe(base::Describing<ItemTypeEntivaPair>& type);

  rules::ItemType itemType{};
  engine::Ref<engine::SceneObject> icon;
};

// One product: its price, title, tag and contents. A template may leave any of them out.
class GenericOfferView final : public ui::UiControl {
 public:
  static void Describe(base::Describing<GenericOfferView>& type);
  static std::string GetTitleStringWithDefaultFallback(const economy::Product* product);

  // Without a product there is no price button.
  void UpdateData(const economy::Product* product, const std::optional<std::string>& customTitle = {});
  engine::Ref<engine::Button> PriceButton() const { return priceButton; }

 private:
  void UpdatePriceButton(const economy::Product* product);
  void UpdateTag(const economy::Product& product);
  void UpdateDeliverables(const economy::Product& product);

  engine::OptionalRef<shop::CoinsAndProducts> coinsAndProducts;
  engine::OptionalRef<engine::SceneObject> tagObject;
  engine::OptionalRef<engine::Label> tagText;
  engine::OptionalRef<engine::Label> tagText2;
  engine::OptionalRef<engine::Button> priceButton;
  engine::OptionalRef<engine::Label> titleLabel;
  std::vector<ItemTypeEntivaPair> dynamicRewardIcons;
  // A text with {0}, for a button that says more than the price.
  std::string priceKey;
  std::string noPriceKey = "Meta.Shop.StoreError.Title";
  bool formatKForNumbers = false;
};

}  // namespace offers
