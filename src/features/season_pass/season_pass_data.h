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

  SeasonPassSeasonUserData CurrentSeason{};
  SeasonPassSeasonUserData PreviousSeason{};
  // The one that an intro has announced last. The server doesn't keep it.
  std::string SeasonName{};
  // The last that ended with a pass. If a wrong date had ended it, the pass comes back with its week. The server
  // doesn't keep this either.
  int64_t LastPaidSeasonId = 0;
};

}  // namespace season_pass
