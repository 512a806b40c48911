/*
 * Makes the shop's settings a section and names the fields to read, those of a locked item
 * included.
 */
#include "player_data/settings/shop_settings.h"

#include "base/type.h"

namespace player_data {

SETTINGS_SECTION(ShopSettings);

DESCRIBE(ItemsLockedData) {
  type.FIELD(item).FIELD(levelUnlock);
}

DESCRIBE(ShopSettings) {
  type.FIELD(activateShopAtLevel).FIELD(activateFreeGiftAtLevel).FIELD(freeGiftLockedSeconds);
  type.FIELD(defaultFreeGift).FIELD(lockedItems);
}

}  // namespace player_data
