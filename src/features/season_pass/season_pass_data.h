#pragma once

#include <string>
#include <vector>

#include "features/season_pass/season_pass_settings.h"

namespace season_pass {

struct SeasonPassTierUserData {
  static void Describe(base::Describing<SeasonPassTierUserData>& type);

  int32_t TierId = 0;
  bool FreeRewardClaimed = false;
  bool PremiumRewardClaimed = false;
};

struct SeasonPassSeasonUserData {
  static void Describe(base::Describing<SeasonPassSeasonUserData>& type);
  // With nothing earned and nothing claimed.
  static SeasonPassSeasonUserData Join(int64_t seasonId, int32_t levelOrdinal, SeasonPassSeasonSettings tiers);

  // A tier that has no record gets one.
  void MarkClaimed(int32_t tierId, bool premium);

  // The Unix second of its Monday. 0 stands for no season.
  int64_t SeasonId = 0;
  // Set when the season ends. Until then the pass is the ticket in the inventory.
  bool PremiumPass = false;
  int32_t Points = 0;
  int32_t PlayerLevelOrdinalAtSeasonStart = 0;
  int32_t BonusPoints = 0;
  std::vector<SeasonPassTierUserData> TiersUserData{};
  SeasonPassSeasonSettings SeasonSettings{};
};

struct SeasonPassUserData {
  static void Describe(base::Describing<SeasonPassUserData>& type);

  // Makes it the previous one.
  void KeepEnded(SeasonPassSeasonUserData season);
  // The last that ended are kept, for a wrong date may have ended today's. Null if it isn't among them.
  const SeasonPassSeasonUserData* FindEnded(int64_t seasonId) const;

  SeasonPassSeasonUserData CurrentSeason{};
  SeasonPassSeasonUserData PreviousSeason{};
  // The one that an intro has announced last. The server keeps neither this nor what follows.
  std::string SeasonName{};
  // By the clock that was right or wrong when the previous one ended.
  int64_t LastEndSecond = 0;
  // The last that a date behind has put aside unpaid. 0 once it has come back.
  int64_t PutAsideSeasonId = 0;
  // Those that ended before the previous one.
  std::vector<SeasonPassSeasonUserData> EarlierSeasons{};
};

}  // namespace season_pass
