/*
 * Chooses a celebration popup for a feature, and gives its path as a key. A call for the extended
 * popup is answered first, even when newPopupsEnabled is off; otherwise a fitting row of
 * featureOverrides wins over defaultPopup.
 */
#include "player_data/settings/celebration_popup_settings.h"

#include "base/type.h"
#include "contracts/economy/game_feature.h"

namespace player_data {

SETTINGS_SECTION(CelebrationPopupSettings);

DESCRIBE(FeaturePopupOverride) {
  type.FIELD(feature).FIELD(popupTemplet);
}

DESCRIBE(CelebrationPopupSettings) {
  type.FIELD(newPopupsEnabled).FIELD(defaultPopup).FIELD(defaultFadedPopup).FIELD(extendedPopup);
  type.FIELD(featureOverrides);
}

const framework::AssetPath& CelebrationPopupSettings::GetPopupRef(economy::GameFeature feature,
                                                                  bool useExtended) const {
  if (useExtended) return extendedPopup;
  if (!newPopupsEnabled) return defaultPopup;
  for (const FeaturePopupOverride& row : featureOverrides) {
    // A row without a popupTemplet is passed over, and a later row for the same feature may still
    // count. A row with an empty path ends the search.
    if (row.feature == feature && row.popupTemplet)
      return row.popupTemplet->IsEmpty() ? defaultPopup : *row.popupTemplet;
  }
  return defaultPopup;
}

std::optional<std::string> CelebrationPopupSettings::GetPopupKey(economy::GameFeature feature, bool useExtended) const {
  const framework::AssetPath& popup = GetPopupRef(feature, useExtended);
  if (popup.IsEmpty()) return std::nullopt;
  return popup.path;
}

}  // namespace player_data
