/*
 * Keeps the player's record of seasons and converts it to and from the server's section. A joined
 * season carries its own copy of the ladder with a claim record for each tier, and claims are
 * marked there. When a season ends it becomes the previous one, and the one before moves to the
 * earlier seasons, where it can still be found by id. What arrives from the server replaces the
 * current and previous season and leaves the other fields as they are on the device.
 */
#include "features/season_pass/season_pass_data.h"

#include <algorithm>

#include "base/lists.h"
#include "base/numbers.h"
#include "base/type.h"
#include "kit/last_ones.h"
#include "player_data/api/all_player_data_dto.h"
#include "player_data/sync/server_sections.h"

namespace season_pass {
namespace {

using economy::SingleReward;
using player_data::SeasonPassSeasonUserDataDto;
using player_data::SeasonPassUserDataDto;
using player_data::SingleRewardDto;
using player_data::WireList;

std::vector<SingleReward> RewardsFromDto(const WireList<SingleRewardDto>& list) {
  std::vector<SingleReward> rewards;
  for (const SingleRewardDto& reward : list.value()) {
    // Only the low 32 bits of the number sent make up the reward type.
    rewards.emplace_back(static_cast<economy::RewardType>(base::Low32(reward.rewardTypeItemTypeId)), reward.amount);
  }
  return rewards;
}

// Fails where a list is missing.
SeasonPassSeasonUserData SeasonFromDto(const std::optional<SeasonPassSeasonUserDataDto>& dto) {
  // A season that wasn't sent becomes a default one, which then takes the place of the local one.
  if (!dto) return {};
  SeasonPassSeasonUserData season{.SeasonId = dto->seasonId,
                                  .PremiumPass = dto->premiumPass,
                                  .Points = dto->points,
                                  .PlayerLevelOrdinalAtSeasonStart = dto->playerLevelOrdinalAtSeasonStart,
                                  .BonusPoints = dto->bonusPoints};
  for (const auto& tier : dto->tiersUserData.value()) {
    season.TiersUserData.push_back({tier.tierId, tier.freeRewardClaimed, tier.premiumRewardClaimed});
  }
  for (const auto& tier : dto->seasonSettings.value().tiers.value()) {
    season.SeasonSettings.tiers.push_back(
        {tier.tier, tier.targetPoints, RewardsFromDto(tier.freeRewards), RewardsFromDto(tier.premiumRewards)});
  }
  return season;
}

std::optional<SeasonPassUserDataDto> ToDto(const SeasonPassUserData& data) {
  return player_data::SameMembers<SeasonPassUserDataDto>(data);
}

// Starts from the local record and overwrites two members, so the season's name, the last end, the
// season put aside and the earlier seasons survive a sync.
SeasonPassUserData FromDto(const SeasonPassUserDataDto& section, SeasonPassUserData local) {
  local.CurrentSeason = SeasonFromDto(section.currentSeason);
  local.PreviousSeason = SeasonFromDto(section.previousSeason);
  return local;
}

// Nothing here refers to it again: its constructor is given the section's place in the player's
// data and both converters.
const player_data::ServerSectionOf section(&player_data::AllPlayerDataDto::seasonPassUserDataDto, &ToDto, &FromDto);

}  // namespace

DESCRIBE(SeasonPassTierUserData) {
  type.FIELD(TierId).FIELD(FreeRewardClaimed).FIELD(PremiumRewardClaimed);
}

DESCRIBE(SeasonPassSeasonUserData) {
  type.FIELD(SeasonId).FIELD(PremiumPass).FIELD(Points).FIELD(PlayerLevelOrdinalAtSeasonStart).FIELD(BonusPoints);
  type.FIELD(TiersUserData).FIELD(SeasonSettings);
}

DESCRIBE(SeasonPassUserData) {
  type.FIELD(CurrentSeason).FIELD(PreviousSeason).FIELD(SeasonName).FIELD(LastEndSecond);
  type.FIELD(PutAsideSeasonId).FIELD(EarlierSeasons);
}

SeasonPassSeasonUserData SeasonPassSeasonUserData::Join(int64_t seasonId, int32_t levelOrdinal,
                                                        SeasonPassSeasonSettings tiers) {
  SeasonPassSeasonUserData season{
      .SeasonId = seasonId, .PlayerLevelOrdinalAtSeasonStart = levelOrdinal, .SeasonSettings = std::move(tiers)};
  // Reads the ladder from the season, as the parameter has been moved from. Like the season's own
  // tiers, it counts from 1 and stops at the first missing number.
  for (int32_t id = 1; base::FindBy(season.SeasonSettings.tiers, &SeasonPassTierSettings::tier, id); ++id) {
    season.TiersUserData.push_back({.TierId = id});
  }
  return season;
}

// A tier without a record gets one at the end of the list; readers search by number, so the order
// doesn't matter. Only the flag of the given side is set, and marking it twice changes nothing.
void SeasonPassSeasonUserData::MarkClaimed(int32_t tierId, bool premium) {
  auto tier = std::ranges::find(TiersUserData, tierId, &SeasonPassTierUserData::TierId);
  // The iterator is taken anew from insert, since growing the vector may move its elements.
  if (tier == TiersUserData.end()) tier = TiersUserData.insert(tier, {.TierId = tierId});
  (premium ? tier->PremiumRewardClaimed : tier->FreeRewardClaimed) = true;
}

void SeasonPassUserData::KeepEnded(SeasonPassSeasonUserData season) {
  // The exchange stores the new season and returns the one it replaces in a single step. If season
  // 2 was the previous one and 3 ends, 3 takes its place and 2 is passed on to the earlier ones.
  kit::Remember(EarlierSeasons, std::exchange(PreviousSeason, std::move(season)), &SeasonPassSeasonUserData::SeasonId);
}

// Null if the season is in neither place. The pointer leads into this record, so don't hold it
// across KeepEnded or a sync.
const SeasonPassSeasonUserData* SeasonPassUserData::FindEnded(int64_t seasonId) const {
  if (PreviousSeason.SeasonId == seasonId) return &PreviousSeason;
  return base::FindBy(EarlierSeasons, &SeasonPassSeasonUserData::SeasonId, seasonId);
}

}  // namespace season_pass
