/*
 * Holds the icon tables for items and chests and offers path and sprite lookups that read them
 * through the settings.
 */
#pragma once

#include <vector>

#include "contracts/economy/chest_type.h"
#include "contracts/settings.h"
#include "engine/drawing/sprite.h"
#include "engine_support/resources/resources.h"
#include "framework/serializable_pair.h"

namespace ui {

struct IconPathProviderSettings : virtual base::Object {
  static void Describe(base::Describing<IconPathProviderSettings>& type);

  // Card backs and their parts have theirs in the card back settings. An error for an item without any.
  framework::AssetPath GetItemIconPath(rules::ItemType type) const;
  // Has no fallback: a chest type without a row throws.
  framework::AssetPath GetChestIconPath(economy::ChestType type) const;

  // Searched in order, so of two rows for one type the first counts.
  std::vector<framework::SerializablePair<rules::ItemType, framework::AssetPath>> itemIconPathByItemType;
  std::vector<framework::SerializablePair<economy::ChestType, framework::AssetPath>> chestIconPathByChestType;
};

framework::AssetPath GetIconPath(rules::ItemType type);
framework::AssetPath GetIconPath(economy::ChestType type);
// Gives the releasable handle, not the sprite; the caller takes the sprite from LoadedAsset() and
// decides who owns the handle.
engine_support::IReleasableAsset<engine::Sprite> LoadIconSprite(rules::ItemType type);
engine_support::IReleasableAsset<engine::Sprite> LoadIconSprite(economy::ChestType type);

}  // namespace ui

SETTINGS_GETTER(IconPathProviderSettings, ui::IconPathProviderSettings)
