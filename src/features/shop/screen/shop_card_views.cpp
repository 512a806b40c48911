// The cards that sell. The wheel's card is in free_gift_card.h.

#include <fmt/core.h>

#include "base/lists.h"
#include "engine/core/registry.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"
#include "features/shop/product_views.h"
#include "features/shop/screen/shop_cards.h"
#include "features/shop/shop_popup_helper.h"
#include "features/shop/shop_tracking.h"
#include "ui/controls/ostrel_button.h"
#include "ui/formatting/share_format.h"
#include "ui/localization/localization.h"

namespace shop {

using engine::OptionalRef;
using engine::Ref;

// What the selling cards share: the contents, two tags and the price button. The derived cards
// override OnDataChanged, call this one first and then add their own picture. Only they are
// registered with COMPONENT.
class ShopCardListItemBase : public ui::ListItemOf<ShopCard> {
 public:
  static void Describe(base::Describing<ShopCardListItemBase>& type) {
    type.FIELD(contents).FIELD(tagObject).FIELD(tagText).FIELD(tagDeal).FIELD(tagDealText);
    type.FIELD(priceButton).FIELD(priceButtonText);
  }

 protected:
  void OnCreated() override {
    OnClick(priceButton, [this] { OnPriceTapped(); });
  }

  void OnDataChanged() override {
    const ShopCard& card = Data();
    Owner().SetName(card.BundleName);
    // Each tag is switched both on and off, because an item that gets new data would otherwise
    // keep the tag of the card before.
    tagObject->SetActive(!card.TagKey.empty());
    if (!card.TagKey.empty()) tagText->SetText(ui::Localization::Get(card.TagKey));
    tagDeal->SetActive(!card.More.empty());
    // Also set when there is no text, as the tag is hidden then.
    tagDealText->SetText(ui::LocalizePercent(card.More));
    // A product without a price has no button, and so can't be bought from its card.
    priceButton->Owner().SetActive(card.Price.has_value());
    priceButtonText->SetText(card.Price.value_or(""));
    contents->Show(economy::ToInventoryItems(card.Contents));
  }

 private:
  void OnPriceTapped() const {
    // Tracked before the purchase begins, so the tap counts whatever becomes of it. The name is
    // read at the tap and belongs to the card shown at that time.
    telemetry::TrackGuiInteraction(Services::Tracking(), telemetry::GuiPlace::ShopPopup,
                                   telemetry::GuiElement::BuyButton,
                                   ShopDetails().Add("bundle_pack", Data().BundleName).ToString());
    ShopPopupHelper::Buy(Data().BundleName, {&priceButton->Place()});
  }

  Ref<CoinsAndProducts> contents;
  Ref<engine::SceneObject> tagObject;
  Ref<engine::Label> tagText;
  Ref<engine::SceneObject> tagDeal;
  Ref<engine::Label> tagDealText;
  Ref<engine::Button> priceButton;
  Ref<engine::Label> priceButtonText;
};

// The special offer has a picture and a name of its own, and so neither field.
class ShopBigCardListItem final : public ShopCardListItemBase {
 public:
  static void Describe(base::Describing<ShopBigCardListItem>& type) {
    // From takes over the fields of the base, so contents, tags and button are bound along with
    // the two that are added here.
    type.From<ShopCardListItemBase>().FIELD(bundleRewardImage).FIELD(bundleName);
  }

 private:
  void OnDataChanged() override {
    ShopCardListItemBase::OnDataChanged();
    const std::vector<ShopBundleImage>& images = Settings::ShopBundleImageSettings().bundleImages;
    // This also covers the name, as a template has both fields or neither. The list must have a
    // row, since the first one is the fallback below.
    if (!bundleRewardImage || images.empty()) return;
    // The card's IconSize is read as a bundle type. For a number that no row has, the first row
    // gives both the picture and the name, so the two still match.
    const auto* known = base::FindBy(images, &ShopBundleImage::Type, static_cast<ShopBundleType>(Data().IconSize));
    const ShopBundleImage& image = known ? *known : images.front();
    bundleRewardImage->SetSpriteNamed(image.SpriteAssetPath.Path());
    bundleName->SetText(ui::Localization::Get("Meta.Shop.Name." + base::TextOf(image.Type)));
  }

  OptionalRef<engine::Image> bundleRewardImage;
  OptionalRef<engine::Label> bundleName;
};
COMPONENT(ShopBigCardListItem);

class ShopSmallCardListItem final : public ShopCardListItemBase {
 public:
  static void Describe(base::Describing<ShopSmallCardListItem>& type) { type.From<ShopCardListItemBase>().FIELD(heap); }

 private:
  void OnDataChanged() override {
    ShopCardListItemBase::OnDataChanged();
    const int32_t size = Data().IconSize;
    // Size 1 and anything below it gives the small heap, 2 the medium one, and 3 or more the big
    // one.
    heap->SetSpriteNamed(size < 2 ? "shop-coins-small" : size == 2 ? "shop-coins-medium" : "shop-coins-big");
  }

  Ref<engine::Image> heap;
};
COMPONENT(ShopSmallCardListItem);

}  // namespace shop
