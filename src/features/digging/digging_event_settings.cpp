#include "features/digging/digging_event_settings.h"

#include "base/believable.h"
#include "base/lists.h"
#include "base/type.h"

namespace digging {

DESCRIBE(HiddenRozaz) {
  type.FIELD(id).FIELD(width).FIELD(height).FIELD(templetPath);
}
LIMITS(HiddenRozaz, {"width", 0, 16}, {"height", 0, 16});

DESCRIBE(DiggingEventStage) {
  type.FIELD(boardSideHeight).FIELD(boardSideWidth).FIELD(hiddenRozazIds);
}
LIMITS(DiggingEventStage, {"boardSideHeight", 0, 16}, {"boardSideWidth", 0, 16});

DESCRIBE(DiggingEventSettings) {
  type.FIELD(availableFromLevel).FIELD(numberOfSpoonsRewardedPerLevel).FIELD(scheduleConfig).FIELD(stages);
  type.FIELD(hiddenCandies).FIELD(tokensUpsellConfig).FIELD(tokenReplacementEnabled).FIELD(hardModeEnabled);
  type.FIELD(hardModeWhiteChocolateStepsRequired);
}

SETTINGS_SECTION(DiggingEventSettings, "diggingEventSettings");

const HiddenRozaz* DiggingEventSettings::GetHiddenRozazById(HiddenRozazId id) const {
  return base::FindBy(hiddenCandies, &HiddenRozaz::id, id);
}

}  // namespace digging
