/*
 * Holds one default popup that rows can replace for single features, and further popups for
 * special cases, with a lookup that settles which of them applies.
 */
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "contracts/economy/game_feature_fwd.h"
#include "contracts/settings.h"
#include "framework/asset_path.h"

namespace player_data {

struct FeaturePopupOverride {
  static void Describe(base::Describing<FeaturePopupOverride>& type);

  economy::GameFeature feature{};
  // No value and an empty path differ: the first leaves the row without effect, the second picks
  // defaultPopup.
  std::optional<framework::AssetPath> popupTemplet;
};

// Which popup hands out a feature's rewards.
struct CelebrationPopupSettings : virtual base::Object {
  static void Describe(base::Describing<CelebrationPopupSettings>& type);

  // The reference points into these settings, so it must not be kept once they change.
  const framework::AssetPath& GetPopupRef(economy::GameFeature feature, bool useExtended) const;
  // None if the chosen popup has an empty path.
  std::optional<std::string> GetPopupKey(economy::GameFeature feature, bool useExtended) const;

  // Whether featureOverrides counts.
  bool newPopupsEnabled = false;
  framework::AssetPath defaultPopup;
  // For a small gain.
  framework::AssetPath defaultFadedPopup;
  framework::AssetPath extendedPopup;
  std::vector<FeaturePopupOverride> featureOverrides;
};

}  // namespace player_data

SETTINGS_GETTER(CelebrationPopupSettings, player_data::CelebrationPopupSettings)
