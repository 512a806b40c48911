/*
 * Lists the fields of the picnic's milestones and settings, and registers the settings as a
 * section.
 */
#include "features/picnic/testing/picnic_settings.h"

#include "base/type.h"

namespace picnic {

DESCRIBE(PicnicMilestone) {
  type.FIELD(sweets).FIELD(prize);
}

DESCRIBE(PicnicSettings) {
  type.FIELD(featureEnabled).FIELD(availableFromLevel).FIELD(scheduleConfig).FIELD(milestones);
}
SETTINGS_SECTION(PicnicSettings);

}  // namespace picnic
