#pragma once
// What stands on the shop's shelf.

#include <optional>
#include <string>
#include <vector>

#include "base/enum.h"
#include "contracts/economy/product.h"
#include "contracts/settings.h"
#include "framework/asset_path.h"

namespace shop {

// From left to right.
ENUM(ShopGroup, SpecialOffer = 0, Featured = 1, Bundles = 2, BoosterPacks = 3, FreeGift = 4, CoinPacks = 5)
ENUM(ViewType, NormalView = 0, ExpandedView = 1)
// A product names its picture by this number, in its property "IconSize".
ENUM(ShopBundleType, BestValueBundle199 = 0, Bundle199 = 1, Bundle599 = 2, Bundle1499 = 3, Bundle1999 = 4,
     Bundle2499 = 5, Bundle3499 = 6, Bundle4999 = 7, Bundle9999 = 8, BoosterPack299 = 9, BoosterPack399 = 10)

struct ShopBundleImage {
  static void Describe(base::Describing<ShopBundleImage>& type);

  ShopBundleType Type{};
  framework::AssetPath SpriteAssetPath{};
};

struct ShopBundleImageSettings : virtual base::Object {
  static void Describe(base::Describing<ShopBundleImageSettings>& type);

  std::vector<ShopBundleImage> bundleImages;
};

struct ShopCard {
  // The product's id.
  std::string BundleName{};
  std::vector<economy::CatalogItem> Contents{};
  // 0 and absent while the store doesn't sell it.
  int64_t Cents = 0;
  std::optional<std::string> Price{};
  // Each is empty for none.
  std::string TagKey{};
  std::string More{};
  int32_t IconSize = 0;
};

// The short view has the first few of the catalog. The expanded one has all, the cheapest first.
std::vector<ShopCard> CardsOf(ShopGroup group, ViewType view);

}  // namespace shop

SETTINGS_GETTER(ShopBundleImageSettings, shop::ShopBundleImageSettings)
