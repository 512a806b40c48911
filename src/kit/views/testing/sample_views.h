#pragma once

#include <vector>

#include "kit/views/leaderboard.h"
#include "kit/views/milestone_bar.h"

namespace kit {

// Up to 16 players, of whom the first seven win something.
std::vector<RankEntry> SampleRanking(int count, int playersRank);
// At 30, 60, 200 and 1,000 points: a claimed chest, coins, a lollipop and a large chest.
std::vector<MilestoneBar::Stop> SampleStops();

}  // namespace kit
