/*
 * Turns an item type or a chest type into an asset path, and that path into a loaded sprite. The
 * free functions ask the settings section; it answers card backs and their parts from the card
 * back settings and searches its own tables for the rest. A type that ends up in a table search
 * without a row is an error, not an empty path.
 */
#include "ui/items/item_icons.h"

#include <fmt/core.h>

#include "base/type.h"
#include "contracts/economy/item_kinds.h"
#include "contracts/player_data/card_back_settings.h"

namespace ui {
namespace {

using framework::AssetPath;

// Searches from the front, so the first of two rows with the same key holds. The operation serves
// only the error text.
template <class Table, class Type>
AssetPath Find(const Table& table, Type type, std::string_view operation) {
  for (const auto& row : table) {
    if (row.key == type) return row.value;
  }
  throw base::Error(
      fmt::format("[IconPathProviderSettings.[{}]] No AssetPath found for {}", operation, base::TextOf(type)));
}

}  // namespace

SETTINGS_SECTION(IconPathProviderSettings);

DESCRIBE(IconPathProviderSettings) {
  type.FIELD(itemIconPathByItemType).FIELD(chestIconPathByChestType);
}

AssetPath IconPathProviderSettings::GetItemIconPath(rules::ItemType type) const {
  const auto& cardBacks = Settings::CardBackSettings();
  // These two parts are answered before the lookup below, so they need no card back setting of
  // their own.
  if (type == rules::ItemType::CardBackPartMystery) return cardBacks.mysteryCardBackIconAsset;
  if (type == rules::ItemType::CardBackPartGeneric) return cardBacks.genericCardBackIconAsset;
  if (economy::IsCardBack(type) || economy::IsCardBackPart(type)) {
    const auto* setting = cardBacks.CardBackSetting(type);
    // A card back without a setting gets the generic icon, where a plain item without a row
    // throws.
    if (!setting) return cardBacks.genericCardBackIconAsset;
    return economy::IsCardBack(type) ? setting->Asset : setting->IconAsset;
  }
  return Find(itemIconPathByItemType, type, "GetItemIconPath");
}

AssetPath IconPathProviderSettings::GetChestIconPath(economy::ChestType type) const {
  return Find(chestIconPathByChestType, type, "GetChestIconPath");
}

AssetPath GetIconPath(rules::ItemType type) {
  return Settings::IconPathProviderSettings().GetItemIconPath(type);
}

AssetPath GetIconPath(economy::ChestType type) {
  return Settings::IconPathProviderSettings().GetChestIconPath(type);
}

engine_support::IReleasableAsset<engine::Sprite> LoadIconSprite(rules::ItemType type) {
  return engine_support::LoadResource<engine::Sprite>(GetIconPath(type));
}

engine_support::IReleasableAsset<engine::Sprite> LoadIconSprite(economy::ChestType type) {
  return engine_support::LoadResource<engine::Sprite>(GetIconPath(type));
}

}  // namespace ui
