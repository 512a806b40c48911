/*
 * Describes the special cards and the assets for moving locks to the settings reader, and looks up
 * a lock's assets by index with a bounds check.
 */
#include "player_data/settings/special_card_settings.h"

#include "base/lists.h"
#include "base/type.h"

namespace player_data {

SETTINGS_SECTION(SpecialCardSettings);

DESCRIBE(SpecialCardDetails) {
  type.FIELD(Name).FIELD(Description).FIELD(AdditionalDataRandomMin).FIELD(AdditionalDataRandomMax).FIELD(Weight);
  type.FIELD(NOTAvailableForMysteryCard).FIELD(AvailableForMysteryCardAfterLevel);
}

DESCRIBE(SpecialCardSettings) {
  // The alias lacks a "t", and data may carry that spelling, so it must stay as written.
  type.FIELD(SpecialCardDetails, {.alias = "SpecialCardDeails"});
}

DESCRIBE(JellySplatters) {
  type.FIELD(jellySplatters);
}

DESCRIBE(MovingLockSettings) {
  type.FIELD(movingLockTempletAssets).FIELD(jellySplattersTempletAssets);
}

const framework::AssetPath& MovingLockSettings::GetMovingLockTempletAsset(int32_t index) const {
  return base::At(movingLockTempletAssets, index);
}

const framework::AssetPath& MovingLockSettings::GetJellySplatterTempletAsset(int32_t index, int32_t jellyIndex) const {
  // The outer index picks the lock, the inner one a splatter of that lock; both are checked.
  return base::At(base::At(jellySplattersTempletAssets, index).jellySplatters, jellyIndex);
}

}  // namespace player_data
