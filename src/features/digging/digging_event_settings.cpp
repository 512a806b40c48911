/*
 * Describes the event's settings to the loader, with limits on board and shape sizes, and fills
 * the reward table for the stages from the catalog.
 */
#include "features/digging/digging_event_settings.h"

#include "base/believable.h"
#include "base/lists.h"
#include "base/type.h"
#include "economy/catalog/catalog_settings_merger.h"
#include "economy/settings/economy_settings.h"

namespace digging {
namespace {

// The regular rewards must be in place first, because their count tells where the hard mode
// rewards are appended. With 10 regular rows, the hard ones follow after 10, in line with the
// running stage number that GiftOf looks up.
void LoadDiggingEventRewards(const economy::SettingsReader& catalog) {
  economy::RewardTable& stages = Settings::Economy().diggingEventRewardSettings;
  economy::ReplaceUnlessEmpty(stages, catalog.Table(economy::CatalogGroupId::DiggingEvent, "stage"));
  economy::AppendAfter(static_cast<int32_t>(stages.size()), stages,
                       catalog.Table(economy::CatalogGroupId::DiggingEventHardMode, "stage"));
}

// Constructing this object hands over the loader; nothing else here calls it.
const economy::MergeStep step(60, LoadDiggingEventRewards);

}  // namespace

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
