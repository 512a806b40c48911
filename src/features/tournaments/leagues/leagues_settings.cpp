/*
 * Describes the fields of the league settings, looks up a tier's rows and sets the bounds of the
 * week. The rewards have a second source: LoadLeagues reads them from the catalog's products,
 * whose ids carry tier and rank, and puts them in place of those in the settings. The lookups
 * return pointers into the settings' own lists, so these don't outlast a change of the lists.
 */
#include "features/tournaments/leagues/leagues_settings.h"

#include <numeric>

#include "base/lists.h"
#include "base/numbers.h"
#include "base/text.h"
#include "base/type.h"
#include "economy/catalog/catalog_settings_merger.h"
#include "framework/logging.h"

namespace tournaments {
namespace {

// The id LeaguesTournamentRewardGoldRank2 gives Gold and 2. If no tier's prefix fits, or no number
// follows it, the product is reported and has no place.
std::optional<std::pair<LeagueTier, int32_t>> ParseLeagueTierAndRank(const std::string& id) {
  for (LeagueTier tier : base::ValuesOf<LeagueTier>()) {
    const std::string prefix = "LeaguesTournamentReward" + base::TextOf(tier) + "Rank";
    const auto rank = id.starts_with(prefix) ? base::ParseInt32(id.substr(prefix.size())) : std::nullopt;
    if (rank) return std::pair(tier, *rank);
  }
  framework::Log::Warning("Could not parse league tier from product ID: " + id);
  return std::nullopt;
}

void LoadLeagues(const economy::SettingsReader& catalog) {
  const auto products = catalog.Group(economy::CatalogGroupId::LeaguesTournamentRewardGroup);
  // A catalog without such products leaves the rewards as they are.
  if (products.empty()) return;
  std::vector<LeagueRewardSettings> leagues;
  for (const economy::Product& product : products) {
    const auto place = ParseLeagueTierAndRank(product.Id);
    if (!place) continue;
    auto league = std::ranges::find(leagues, place->first, &LeagueRewardSettings::tier);
    // The products of a tier needn't stand together. Inserting may move the list's storage, so the
    // iterator is taken anew from insert.
    if (league == leagues.end()) league = leagues.insert(league, {place->first});
    league->rewards.push_back({place->second, catalog.Rewards(product)});
  }
  // Replaces the whole list at once, so tiers missing from the catalog lose their earlier rows.
  Settings::LeaguesTournament().leagueRewards = std::move(leagues);
}

const economy::MergeStep step(280, LoadLeagues);

}  // namespace

SETTINGS_SECTION(LeaguesTournamentSettings);

DESCRIBE(PlayTimeSpan) {
  type.FIELD(startHour).FIELD(startMinute).FIELD(endHour).FIELD(endMinute);
}

DESCRIBE(LeagueBotSetting) {
  type.FIELD(profileName).FIELD(weeklyStarsMin).FIELD(weeklyStarsMax).FIELD(activeDays).FIELD(starsPerDayMin);
  type.FIELD(starsPerDayMax).FIELD(playTimes).FIELD(winRate);
}

DESCRIBE(LeagueConfiguration) {
  type.FIELD(tier).FIELD(botProfiles).FIELD(botDistribution).FIELD(topBotWeeklyStars);
}

DESCRIBE(LeagueRewardSettings) {
  type.FIELD(tier).FIELD(rewards);
}

// Has no fields of its own to add to those of CompetitionWeek.
DESCRIBE(LeaguesTournamentScheduleConfig) {
  type.From<CompetitionWeek>();
}

DESCRIBE(LeaguesTournamentSettings) {
  type.FIELD(isFeatureEnabled).FIELD(scheduleConfig).FIELD(playersPerLeague).FIELD(leagueConfigurations);
  type.FIELD(promotionSlots).FIELD(demotionSlots).FIELD(leagueRewards).FIELD(transitionCooldownSeconds);
  type.FIELD(delayedConfigFetchSeconds).FIELD(remoteConfigName);
}

// Sums the counts whether or not a profile belongs to them.
int32_t LeagueConfiguration::TotalBots() const {
  return std::accumulate(botDistribution.begin(), botDistribution.end(), 0);
}

const economy::TournamentRewardSetting* LeagueRewardSettings::TryGetRewardByRank(int32_t rank) const {
  return base::FindBy(rewards, &economy::TournamentRewardSetting::position, rank);
}

const LeagueConfiguration* LeaguesTournamentSettings::GetConfigurationForTier(LeagueTier tier) const {
  return base::FindBy(leagueConfigurations, &LeagueConfiguration::tier, tier);
}

const LeagueRewardSettings* LeaguesTournamentSettings::GetRewardSettingsForTier(LeagueTier tier) const {
  return base::FindBy(leagueRewards, &LeagueRewardSettings::tier, tier);
}

void LeaguesTournamentSettings::RollWeeklySchedule(const base::ITimeProvider& timeProvider) {
  const base::TimeZone& berlin = *base::TimeZone::Find("Europe/Berlin");
  // The date is taken in Berlin, where a day begins before it does in UTC.
  const base::DateTime today = berlin.FromUtc(timeProvider.UtcNow()).Date();
  // Adding 7 keeps the remainder from going below zero: Thursday gives 0 and Wednesday, a day
  // before it, gives 6.
  const int sinceThursday = (static_cast<int>(today.Weekday()) - static_cast<int>(base::DayOfWeek::Thursday) + 7) % 7;
  const base::DateTime start = today.AddDays(-sinceThursday);
  // Both midnights are converted separately, so a week in which the clocks change has 167 or 169
  // hours and still ends at midnight.
  scheduleConfig.Roll(base::UnixTimestamp::FromDateTime(berlin.ToUtc(start)),
                      base::UnixTimestamp::FromDateTime(berlin.ToUtc(start.AddDays(7))));
}

}  // namespace tournaments
