/*
 * Registers two settings sections with their fields, adds two steps to the merging of the economy
 * catalog, and checks the texts of a new team. Each merge step copies rewards from a catalog group
 * into the economy settings and leaves the values there as they are when its products are missing.
 * The check counts the texts in the units in which their limits are given.
 */
#include "features/teams/team_settings.h"

#include "base/text.h"
#include "base/type.h"
#include "economy/catalog/catalog_settings_merger.h"
#include "economy/settings/economy_settings.h"
#include "features/teams/team.h"

namespace teams {
namespace {

using economy::CatalogGroupId;
using economy::SettingsReader;

void LoadCoinRequests(const SettingsReader& catalog) {
  const SettingsReader::Products products = catalog.Group(CatalogGroupId::TeamCoinRequestRewardGroup);
  const economy::Product* request = products.empty() ? nullptr : economy::FindOrWarn(products, "TeamCoinRequestReward");
  // Both products are found before either reward is written, so the two change together or not at
  // all.
  const economy::Product* donation = request ? economy::FindOrWarn(products, "TeamCoinRequestDonationReward") : nullptr;
  if (!donation) return;
  Settings::Economy().coinsRequestRequestReward = catalog.FirstReward(*request);
  Settings::Economy().coinsRequestDonationReward = catalog.FirstReward(*donation);
}

void LoadTeamFeedGift(const SettingsReader& catalog) {
  const auto product = catalog.FirstOf(CatalogGroupId::TeamFeedSeasonPassGiftGroup);
  if (product) Settings::Economy().teamFeedSeasonPassGiftReward = catalog.FirstReward(*product);
}

const economy::MergeStep steps[] = {{190, LoadCoinRequests}, {210, LoadTeamFeedGift}};

}  // namespace

DESCRIBE(TeamServiceSettings) {
  type.FIELD(featureEnabled).FIELD(unlockLevel).FIELD(teamNameConstraints).FIELD(teamDescriptionConstraints);
  type.FIELD(maxTeamMembers).FIELD(feedMessagesCount).FIELD(feedSeasonPassGiftEnabled).FIELD(feedMetaEventsEnabled);
}
SETTINGS_SECTION(TeamServiceSettings);

DESCRIBE(CoinRequestSettings) {
  type.FIELD(featureEnabled).FIELD(numRespondersPerRequest);
}
SETTINGS_SECTION(CoinRequestSettings);

bool TeamServiceSettings::Allows(const TeamCreationData& data) const {
  const auto fits = [](const std::string& text, const auto& lengths) {
    // A minimum of 0, as descriptions have by default, does not let an empty text through, since
    // that is tested first.
    return !text.empty() && lengths.IsInRange(static_cast<int32_t>(base::UnitCount(text)));
  };
  return fits(data.TeamName, teamNameConstraints) && fits(data.TeamDescription, teamDescriptionConstraints);
}

}  // namespace teams
