/*
 * Chooses the home screen's layout by comparing the player's level ordinal with a setting.
 */
#include "kit/home/meta_ui_service.h"

#include "base/type.h"
#include "contracts/levels/level_progression_service.h"
#include "contracts/settings.h"

namespace kit {

DESCRIBE(MetaUISettings) {
  type.FIELD(primaryUnlockLevel);
}
SETTINGS_SECTION(MetaUISettings);

// With the default of 20, ordinal 19 still gets the initial layout and 20 the primary one.
bool MetaUIService::IsPrimaryUI() const {
  return Services::LevelProgression().LevelOrdinal() >= Settings::Get<MetaUISettings>().primaryUnlockLevel;
}

}  // namespace kit
