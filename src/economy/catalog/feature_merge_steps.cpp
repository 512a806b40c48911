// The steps of the merge that tune several features at once, and the recovery bundle.

#include <algorithm>

#include "economy/catalog/catalog_settings_merger.h"
#include "economy/settings/economy_settings.h"
#include "player_data/settings/features/recovery_and_upsell_settings.h"

namespace economy {
namespace {

using Group = CatalogGroupId;

// Each table is replaced on its own, so an empty group leaves just its own table as it was. The
// rank property becomes the row's position, but the rows stay in the catalog's order and aren't
// sorted by it.
void LoadRankTables(const SettingsReader& catalog) {
  EconomySettings& economy = Settings::Economy();
  const auto load = [&](RewardTable& target, Group group) { ReplaceUnlessEmpty(target, catalog.Table(group, "rank")); };
  load(economy.tournamentRewardSettings, Group::TournamentRewardGroup);
  load(economy.episodeRaceTournamentRewardSettingsTier1, Group::EpisodeRaceRewardsTier1Group);
  load(economy.episodeRaceTournamentRewardSettingsTier2, Group::EpisodeRaceRewardsTier2Group);
  load(economy.episodeRaceTournamentRewardSettingsTier3, Group::EpisodeRaceRewardsTier3Group);
  load(economy.tugOfWarRewardSettings, Group::TugOfWarRewardGroup);
  load(economy.tugOfWarTeamRewardSettings, Group::TugOfWarTeamRewardGroup);
}

void LoadTokenReplacements(const SettingsReader& catalog) {
  const SettingsReader::Products products = catalog.Group(Group::TokenReplacementRewardGroup);
  // Without this, an empty group would log three warnings about missing ids; as it is, the rewards
  // stay as they were without one.
  if (products.empty()) return;
  // FindOrWarn's pointer leads into products, which outlives these calls. A missing product and
  // one without rewards end in the same warning and keep the old reward.
  const auto load = [&](SingleReward& target, const std::string& id) {
    const Product* product = FindOrWarn(products, id);
    if (!product) return;
    const std::vector<SingleReward> rewards = catalog.Rewards(*product);
    if (rewards.empty()) return WarnMissing(id);
    target = rewards.front();
  };
  load(Settings::Economy().diggingEventTokenReplacementReward, "DiggingEventTokenReplacementReward");
  load(Settings::Economy().diceRollTokenReplacementReward, "DiceRollTokenReplacementReward");
  load(Settings::Economy().hiLoTokenReplacementReward, "HiLoTokenReplacementReward");
}

// Joins the rewards of the group's products into one list: two products with 2 and 1 rewards give
// 3 items.
void LoadFreeRecoveryBundle(const SettingsReader& catalog) {
  const SettingsReader::Products products = catalog.Group(Group::FreeRecoveryBundleGroup);
  std::vector<SingleReward> rewards;
  for (const Product& product : products) std::ranges::copy(catalog.Rewards(product), std::back_inserter(rewards));
  // The test is on the products, not the rewards, so a group whose products give no rewards
  // empties the list, while an empty group keeps it.
  if (!products.empty()) Settings::Get<player_data::FreeRecoveryBundleSettings>().rewardItems = std::move(rewards);
}

const MergeStep featureSteps[] = {{50, LoadRankTables}, {270, LoadTokenReplacements}, {310, LoadFreeRecoveryBundle}};

}  // namespace
}  // namespace economy
