/*
 * Lists the fields of the war's two settings sections and finds the picture for a rank's prize.
 */
#include "features/tug_of_war/tug_of_war_settings.h"

#include "base/type.h"
#include "economy/settings/economy_settings.h"
#include "ui/items/item_icons.h"

namespace tug_of_war {

DESCRIBE(TugOfWarSettings) {
  type.FIELD(eventAvailableFromLevel).FIELD(scheduleConfig).FIELD(numberOfPlayersPerTeam).FIELD(teamTargets);
  type.FIELD(botSettings);
}
SETTINGS_SECTION(TugOfWarSettings);

DESCRIBE(TugOfWarUISettings) {
  type.FIELD(chestSettings);
}
SETTINGS_SECTION(TugOfWarUISettings);

std::optional<std::string> TugOfWarUISettings::RewardIcon(int32_t rank) const {
  // A chest set for the rank goes before its rewards. Without one, the first reward alone gives
  // the picture, however many follow.
  if (const auto chest = player_data::FindChest(chestSettings, rank)) return ui::GetIconPath(*chest).Path();
  const std::vector<economy::SingleReward> rewards = Settings::Economy().GetTugOfWarReward(rank);
  if (rewards.empty()) return std::nullopt;
  return ui::GetIconPath(economy::ToItem(rewards.front()).Type).Path();
}

}  // namespace tug_of_war
