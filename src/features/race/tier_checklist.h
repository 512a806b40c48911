#pragma once
// The marks that say which tiers are won, which is lost, and which is next.

#include <vector>

#include "features/race/race.h"
#include "ui/controls/list_view.h"

namespace kit {
class RewardView;
}

namespace race {

struct TierMark {
  enum class Outcome { Open, Completed, Failed };

  bool operator==(const TierMark&) const = default;

  Outcome outcome = Outcome::Open;
  bool isCurrent = false;
  bool animates = false;
};

// The first so many are completed, and the next so many failed. Only the last of these animates.
std::vector<TierMark> MarksByCounts(int32_t tiers, int32_t selectedTier, int32_t numWon, int32_t numLost, bool animate);
std::vector<TierMark> MarksByStatus(int32_t tiers, int32_t tier, EpisodeRacePopupStatus status);

// A tap on it tells what it holds.
void ShowChestOfTier(kit::RewardView& view, int32_t tier, bool isOpen);

// A row for each tier, from 1. A row may have the tier's chest and target too.
class EpisodeRaceTierChecklist final : public ui::ListView {
 public:
  void Show(const std::vector<TierMark>& marks) { SetDataSource(marks); }
  void Show(const IEpisodeRaceTournament& race);
};

}  // namespace race
