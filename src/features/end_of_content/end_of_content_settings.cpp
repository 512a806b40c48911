#include "features/end_of_content/end_of_content_settings.h"

#include "base/lists.h"
#include "base/type.h"
#include "economy/catalog/catalog_settings_merger.h"

namespace end_of_content {
namespace {

using economy::RankReward;

const economy::MergeStep rewardsOfTheCatalog(120, [](const economy::SettingsReader& catalog) {
  std::vector<RankReward> ranks;
  for (const auto& [rank, rewards] : catalog.Table(economy::CatalogGroupId::EOCTournamentRewardGroup, "rank")) {
    ranks.push_back({rank, rewards});
  }
  economy::ReplaceUnlessEmpty(Settings::EndOfContentSettings().rewards, std::move(ranks));
});

}  // namespace

DESCRIBE(EndOfContentTournamentConfig) {
  type.FIELD(id).FIELD(from, {.bare = true}).FIELD(till, {.bare = true});
}

DESCRIBE(EndOfContentSettings) {
  type.FIELD(featureEnabled).FIELD(autoRollEnabled).FIELD(tournamentConfig).FIELD(numberOfTournamentPlayers);
  type.FIELD(botSettings).FIELD(botHeadStart).FIELD(rewards).FIELD(chestSettings);
}
SETTINGS_SECTION(EndOfContentSettings);

bool EndOfContentTournamentConfig::IsStale(int64_t now) const {
  return from >= till || now >= till.Seconds() || now + MaxLeadSeconds < from.Seconds();
}

void EndOfContentTournamentConfig::RollWeeklySchedule(int64_t now) {
  const int64_t intoTheWeek = ((now - WeekAnchorOffsetSeconds) % WeekSeconds + WeekSeconds) % WeekSeconds;
  from = base::UnixTimestamp::FromSeconds(now - intoTheWeek);
  till = base::UnixTimestamp::FromSeconds(from.Seconds() + WeekSeconds);
  id = till.Seconds();
}

economy::RewardBundle EndOfContentSettings::GetRewardByRank(int32_t rank) const {
  const RankReward consolation{rank, {{economy::RewardType::FreeEntry, 1}}};
  const RankReward* row = base::FindBy(rewards, &RankReward::rank, rank);
  const auto* icon = base::FindBy(chestSettings, &player_data::ChestForRank::rank, rank);
  return economy::RewardBundle::CreateBundle(icon ? std::optional(icon->chestType) : std::nullopt,
                                             economy::ToItemList((row ? *row : consolation).rewards));
}

}  // namespace end_of_content
