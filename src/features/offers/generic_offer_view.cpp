/*
 * Fills a template with one product, and passes over the parts that the template lacks. UpdateData
 * drives it all: the price button and the title are handled even without a product, the tag and
 * the contents only with one. Tag and title come from properties of the product, the price from
 * the shop.
 */
#include "features/offers/generic_offer_view.h"

#include "base/lists.h"
#include "contracts/economy/shop_service.h"
#include "engine/core/registry.h"
#include "engine/widgets/button.h"
#include "engine/widgets/label.h"
#include "features/offers/products.h"
#include "features/shop/product_views.h"
#include "ui/formatting/share_format.h"
#include "ui/localization/localization.h"

namespace offers {
namespace {

using economy::Product;
using ui::Localization;

struct Tag {
  std::string firstLine;
  std::string secondLine{};
};

// The first property that matches wins, so a product with both "Best" and "Off" shows only the
// best value text. "More" and "Off" fill both lines, with the percentage in the first.
std::optional<Tag> TagOf(const Product& product) {
  if (product.HasProperty("Popular")) return Tag{Localization::Get("Meta.Shop.PopularChoice")};
  if (product.HasProperty("Best")) return Tag{Localization::Get("Meta.Shop.BestValue")};
  if (product.HasProperty("More"))
    return Tag{ui::LocalizePercent(product.GetProperty("More")), Localization::Get("Meta.Shop.More")};
  if (product.HasProperty("Off"))
    return Tag{ui::LocalizePercent(product.GetProperty("Off")), Localization::Get("Meta.Shop.Off")};
  if (product.HasProperty("Sale")) return Tag{Localization::Get("Meta.GenericOffer.Sale")};
  return std::nullopt;
}

}  // namespace

DESCRIBE(ItemTypeEntivaPair) {
  type.FIELD(itemType).FIELD(icon);
}

DESCRIBE(GenericOfferView) {
  type.FIELD(coinsAndProducts).FIELD(tagObject).FIELD(tagText).FIELD(tagText2).FIELD(priceButton).FIELD(titleLabel);
  type.FIELD(dynamicRewardIcons).FIELD(priceKey).FIELD(noPriceKey).FIELD(formatKForNumbers);
}
COMPONENT(GenericOfferView);

std::string GenericOfferView::GetTitleStringWithDefaultFallback(const Product* product) {
  const std::string key = product && product->HasProperty("Key") ? product->GetProperty("Key") : "";
  const std::string title = key.empty() ? key : std::string(Localization::Get(key));
  // Covers two cases at once. Without a product or a key both strings are empty and so equal; and
  // a lookup that gives back the key itself counts as no translation.
  return title == key ? std::string(Localization::Get("Meta.GenericOffer.Title")) : title;
}

void GenericOfferView::UpdateData(const Product* product, const std::optional<std::string>& customTitle) {
  if (priceButton) UpdatePriceButton(product);
  if (titleLabel) titleLabel->SetText(customTitle ? *customTitle : GetTitleStringWithDefaultFallback(product));
  // Without a product the tag, the icons and the contents stay as they were.
  if (!product) return;
  // The tag needs all three parts, since UpdateTag uses each without a test.
  if (tagObject && tagText && tagText2) UpdateTag(*product);
  UpdateDeliverables(*product);
}

void GenericOfferView::UpdatePriceButton(const Product* product) {
  priceButton->Owner().SetActive(product != nullptr);
  if (!product) return;
  // The text of noPriceKey goes along for the case that the shop has no price. With a priceKey
  // text such as "Only {0}", a price of 4.99 becomes "Only 4.99".
  std::string price = Services::Shop().GetProductPrice(product, Localization::Get(noPriceKey));
  if (!priceKey.empty()) price = Localization::Get(priceKey).WithParameter("0", price);
  priceButton->Owner().FirstBelow<engine::Label>(engine::Which::All)->SetText(price);
}

void GenericOfferView::UpdateTag(const Product& product) {
  const std::optional<Tag> tag = TagOf(product);
  tagObject->SetActive(tag.has_value());
  if (!tag) return;
  tagText->SetText(tag->firstLine);
  tagText2->SetText(tag->secondLine);
  // The second line is switched both ways, so that it comes back when a product with one line is
  // followed by one with two.
  tagText2->Owner().SetActive(!tag->secondLine.empty());
}

void GenericOfferView::UpdateDeliverables(const Product& product) {
  const std::vector<economy::CatalogItem> contents = ContentsOf(product);
  // Comes before the return below, so that the icons also work in a template without
  // coinsAndProducts. An icon whose item isn't in the contents is hidden, which clears what an
  // earlier product had shown.
  for (const auto& [itemType, icon] : dynamicRewardIcons) {
    icon->SetActive(base::FindBy(contents, &economy::CatalogItem::itemType, itemType) != nullptr);
  }
  if (!coinsAndProducts) return;
  coinsAndProducts->Show(economy::ToInventoryItems(contents),
                         formatKForNumbers ? ui::ItemFormat::ThousandsK_1K : ui::ItemFormat::None);
}

}  // namespace offers
