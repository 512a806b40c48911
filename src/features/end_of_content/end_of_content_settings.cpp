/*
 * Works out which week a moment belongs to and what a rank wins. The rewards come from the
 * settings, and a catalog that has rows for them replaces them as a whole.
 */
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
  type.From<CompetitionWeek>();
}

DESCRIBE(EndOfContentSettings) {
  type.FIELD(featureEnabled).FIELD(autoRollEnabled).FIELD(tournamentConfig).FIELD(numberOfTournamentPlayers);
  type.FIELD(botSettings).FIELD(botHeadStart).FIELD(rewards).FIELD(chestSettings);
}
SETTINGS_SECTION(EndOfContentSettings);

void EndOfContentTournamentConfig::RollWeeklySchedule(int64_t now) {
  // The second modulo keeps the result from being negative. One second before the anchor gives -1,
  // then 604799, so the week starts 604799 seconds earlier than that moment.
  const int64_t intoTheWeek = ((now - WeekAnchorOffsetSeconds) % WeekSeconds + WeekSeconds) % WeekSeconds;
  const int64_t start = now - intoTheWeek;
  Roll(base::UnixTimestamp::FromSeconds(start), base::UnixTimestamp::FromSeconds(start + WeekSeconds));
}

economy::RewardBundle EndOfContentSettings::GetRewardByRank(int32_t rank) const {
  // Built for the asked rank, so that a rank without a row still gets one free entry.
  const RankReward consolation{rank, {{economy::RewardType::FreeEntry, 1}}};
  const RankReward* row = base::FindBy(rewards, &RankReward::rank, rank);
  return economy::RewardBundle::CreateBundle(player_data::FindChest(chestSettings, rank),
                                             economy::ToItemList((row ? *row : consolation).rewards));
}

}  // namespace end_of_content
