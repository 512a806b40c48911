#pragma once

#include <string>
#include <vector>

#include "base/ordered_map.h"
#include "contracts/settings.h"
#include "framework/asset_path.h"
#include "rules/cards/card_type.h"

namespace player_data {

struct SpecialCardDetails {
  static void Describe(base::Describing<SpecialCardDetails>& type);

  // The keys of the texts in the card's tooltip.
  std::string Name;
  std::string Description;
  // The range of the additional data of such a card when a mystery card hides it.
  int32_t AdditionalDataRandomMin = 0;
  int32_t AdditionalDataRandomMax = 0;
  int32_t Weight = 0;
  bool NOTAvailableForMysteryCard = false;
  int32_t AvailableForMysteryCardAfterLevel = 0;
};

struct SpecialCardSettings : virtual base::Object {
  static void Describe(base::Describing<SpecialCardSettings>& type);

  // Their order is part of the deal.
  base::OrderedMap<rules::SpecialCard, player_data::SpecialCardDetails> SpecialCardDetails;
};

struct JellySplatters {
  static void Describe(base::Describing<JellySplatters>& type);

  std::vector<framework::AssetPath> jellySplatters;
};

// No section: the board's template holds it. Both lists have one entry a lock.
struct MovingLockSettings {
  static void Describe(base::Describing<MovingLockSettings>& type);

  // An ArgumentOutOfRangeError outside the lists.
  const framework::AssetPath& GetMovingLockTempletAsset(int32_t index) const;
  const framework::AssetPath& GetJellySplatterTempletAsset(int32_t index, int32_t jellyIndex) const;

  std::vector<framework::AssetPath> movingLockTempletAssets;
  std::vector<JellySplatters> jellySplattersTempletAssets;
};

}  // namespace player_data

SETTINGS_GETTER(SpecialCardSettings, player_data::SpecialCardSettings)
