// The steps of the merge that tune offers, events and tournaments.

#include <fmt/core.h>

#include <algorithm>

#include "base/numbers.h"
#include "base/text.h"
#include "contracts/economy/rewards_service.h"
#include "economy/catalog/catalog_settings_merger.h"
#include "economy/settings/economy_settings.h"
#include "player_data/settings/features/event_settings.h"
#include "player_data/settings/features/single_offer_settings.h"
#include "player_data/settings/features/tournament_settings.h"

namespace economy {
namespace {

using framework::Log;
using player_data::LeagueRewardSettings;
using player_data::LeagueTier;
using Group = CatalogGroupId;

// No event has more players; a wider range is a slip that would fill the memory.
constexpr int64_t widestRankRange = 10'000;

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

void AppendAfter(int32_t position, RewardTable& target, const RewardTable& rows) {
  for (const TournamentRewardSetting& row : rows) target.push_back({++position, row.rewards});
}

void LoadDiggingEventRewards(const SettingsReader& catalog) {
  RewardTable& stages = Settings::Economy().diggingEventRewardSettings;
  ReplaceUnlessEmpty(stages, catalog.Table(Group::DiggingEvent, "stage"));
  AppendAfter(static_cast<int32_t>(stages.size()), stages, catalog.Table(Group::DiggingEventHardMode, "stage"));
}

std::vector<int32_t> RanksOf(const Product& product) {
  if (product.HasProperty("rank")) return {product.GetPropertyInt("rank")};
  if (!product.HasProperty("rank-min") || !product.HasProperty("rank-max")) return {};
  const int64_t first = product.GetPropertyInt("rank-min");
  const int64_t last = product.GetPropertyInt("rank-max");
  if (last - first > widestRankRange) throw base::InvalidDataError(product.Id + " has too many ranks.");
  std::vector<int32_t> ranks;
  for (int64_t rank = first; rank <= last; ++rank) ranks.push_back(static_cast<int32_t>(rank));
  return ranks;
}

std::vector<int32_t> TilesOf(const Product& product) {
  if (!product.HasProperty("tile")) return {};
  return {product.GetPropertyInt("tile")};
}

void LoadPositions(const SettingsReader& catalog, Group group, std::vector<int32_t> (*positionsOf)(const Product&),
                   RewardTable& target) {
  const SettingsReader::Products products = catalog.Group(group);
  RewardTable rows;
  for (const Product& product : products) {
    for (int32_t position : positionsOf(product)) rows.push_back({position, catalog.Rewards(product)});
  }
  if (!products.empty()) target = std::move(rows);
}

// Here and for the dice, an empty group means that there are no milestones.
void LoadBubblegumEvent(const SettingsReader& catalog) {
  const auto milestones = catalog.MilestonesOf(Group::BubblegumEventMilestoneProductGroup, "milestone");
  Settings::Economy().bubblegumEventMilestoneRewardSettings = milestones.rows;
  Settings::BubblegumEventSettings().milestones = milestones.values;
  LoadPositions(catalog, Group::BubblegumEventRankRewardGroup, RanksOf,
                Settings::Economy().bubblegumEventRankRewardSettings);
}

void LoadDiceRoll(const SettingsReader& catalog) {
  const auto milestones = catalog.MilestonesOf(Group::DiceRollMilestoneRewardGroup, "laps");
  Settings::Economy().diceRollMilestoneRewardSettings = milestones.rows;
  Settings::DiceRollSettings().milestones = milestones.values;
  LoadPositions(catalog, Group::DiceRollTileRewardGroup, TilesOf, Settings::Economy().diceRollTileRewardSettings);
}

void LoadEpisodeChase(const SettingsReader& catalog) {
  ReplaceUnlessEmpty(Settings::Economy().episodeChaseRewardSettings,
                     catalog.Table(Group::EpisodeChaseRewardGroup, "rank"));
}

void WarnMissing(const std::string& id) {
  framework::ConsoleLog::Warning("No product found for " + id);
}

const Product* FindOrWarn(const SettingsReader::Products& products, const std::string& id) {
  const auto found = std::ranges::find(products, id, &Product::Id);
  if (found != products.end()) return &*found;
  WarnMissing(id);
  return nullptr;
}

void LoadCoinRequests(const SettingsReader& catalog) {
  const SettingsReader::Products products = catalog.Group(Group::TeamCoinRequestRewardGroup);
  const Product* request = products.empty() ? nullptr : FindOrWarn(products, "TeamCoinRequestReward");
  const Product* donation = request ? FindOrWarn(products, "TeamCoinRequestDonationReward") : nullptr;
  if (!donation) return;
  Settings::Economy().coinsRequestRequestReward = catalog.FirstReward(*request);
  Settings::Economy().coinsRequestDonationReward = catalog.FirstReward(*donation);
}

void LoadTeamFeedGift(const SettingsReader& catalog) {
  const auto product = catalog.FirstOf(Group::TeamFeedSeasonPassGiftGroup);
  if (product) Settings::Economy().teamFeedSeasonPassGiftReward = catalog.FirstReward(*product);
}

void LoadGlobeTrotting(const SettingsReader& catalog) {
  RewardTable& rows = Settings::Economy().globeTrotterMilestoneRewardSettings;
  auto& globe = Settings::GlobeTrottingSettings();
  const auto standard = catalog.MilestonesOf(Group::GlobeTrotterMilestoneRewardGroup, "passports");
  ReplaceUnlessEmpty(rows, standard.rows);
  ReplaceUnlessEmpty(globe.milestones, standard.values);
  const auto hard = catalog.MilestonesOf(Group::GlobeTrotterHardMilestoneRewardGroup, "passports");
  AppendAfter(globe.StandardMilestoneCount(), rows, hard.rows);
  ReplaceUnlessEmpty(globe.hardMilestones, hard.values);
}

void LoadTokenReplacements(const SettingsReader& catalog) {
  const SettingsReader::Products products = catalog.Group(Group::TokenReplacementRewardGroup);
  if (products.empty()) return;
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

std::optional<std::pair<LeagueTier, int32_t>> ParseLeagueTierAndRank(const std::string& id) {
  for (LeagueTier tier : base::ValuesOf<LeagueTier>()) {
    const std::string prefix = "LeaguesTournamentReward" + base::TextOf(tier) + "Rank";
    const auto rank = id.starts_with(prefix) ? base::ParseInt32(id.substr(prefix.size())) : std::nullopt;
    if (rank) return std::pair(tier, *rank);
  }
  Log::Warning("Could not parse league tier from product ID: " + id);
  return std::nullopt;
}

void LoadLeagues(const SettingsReader& catalog) {
  const SettingsReader::Products products = catalog.Group(Group::LeaguesTournamentRewardGroup);
  if (products.empty()) return;
  std::vector<LeagueRewardSettings> leagues;
  for (const Product& product : products) {
    const auto place = ParseLeagueTierAndRank(product.Id);
    if (!place) continue;
    auto league = std::ranges::find(leagues, place->first, &LeagueRewardSettings::tier);
    if (league == leagues.end()) league = leagues.insert(league, {place->first});
    league->rewards.push_back({place->second, catalog.Rewards(product)});
  }
  Settings::Get<player_data::LeaguesTournamentSettings>().leagueRewards = std::move(leagues);
}

void LoadFreeRecoveryBundle(const SettingsReader& catalog) {
  const SettingsReader::Products products = catalog.Group(Group::FreeRecoveryBundleGroup);
  std::vector<SingleReward> rewards;
  for (const Product& product : products) std::ranges::copy(catalog.Rewards(product), std::back_inserter(rewards));
  if (!products.empty()) Settings::Get<player_data::FreeRecoveryBundleSettings>().rewardItems = std::move(rewards);
}

const MergeStep featureSteps[] = {
    {50, LoadRankTables},    {60, LoadDiggingEventRewards}, {170, LoadBubblegumEvent},
    {180, LoadEpisodeChase}, {190, LoadCoinRequests},       {200, LoadDiceRoll},
    {210, LoadTeamFeedGift}, {230, LoadGlobeTrotting},      {270, LoadTokenReplacements},
    {280, LoadLeagues},      {310, LoadFreeRecoveryBundle},
};

}  // namespace
}  // namespace economy
