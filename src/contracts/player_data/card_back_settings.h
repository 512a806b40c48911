#pragma once

#include <string>
#include <vector>

#include "contracts/settings.h"
#include "framework/asset_path.h"
#include "framework/serializable_pair.h"
#include "rules/economy/item_type.h"

namespace player_data {

// A card back and its part are known by their items.
using CardBackType = rules::ItemType;

ENUM(CardBackCategory, Regular = 0, Seasonal = 1, Classic = 2);

struct CardBackSetting {
  static void Describe(base::Describing<CardBackSetting>& type);

  bool IsEnabled = false;
  CardBackType Id{};
  CardBackType PartsId{};
  // How many parts make the card back; 0 for one that needs none.
  uint32_t Parts = 0;
  CardBackCategory Category{};
  // Whether generic and mystery parts may turn into its parts.
  bool RandomlyRewardable = false;
  framework::AssetPath Asset;
  framework::AssetPath IconAsset;
  std::string locTitle;
  std::string locDescription;
  std::string locHint;
};

struct CardBackSettings : virtual base::Object {
  static void Describe(base::Describing<CardBackSettings>& type);

  // The first row of this card back or part; null when there is none.
  const player_data::CardBackSetting* CardBackSetting(CardBackType type) const;
  bool HasSetting(CardBackType type) const { return CardBackSetting(type) != nullptr; }
  bool IsDisabled(const player_data::CardBackSetting* setting) const { return setting && !setting->IsEnabled; }
  // For overrides. Card backs without a row are passed over.
  void SetIsCardBackEnabledByType(const std::vector<framework::SerializablePair<CardBackType, bool>>& switches);

  int32_t unlockLevel = 10;
  framework::AssetPath genericCardBackIconAsset;
  framework::AssetPath mysteryCardBackIconAsset;
  std::vector<player_data::CardBackSetting> cardBacksSettings;
};

}  // namespace player_data

SETTINGS_GETTER(CardBackSettings, player_data::CardBackSettings)
