#pragma once

#include <vector>

#include "kit/views/leaderboard.h"

namespace end_of_content {

// Five rows, with the player's in the middle as far as the list allows.
std::vector<kit::RankEntry> RowsAroundThePlayer(const std::vector<kit::RankEntry>& all);
// Shows those beside the play popup.
void AddPreLevelPlayWidget(engine::SceneObject& place);

}  // namespace end_of_content
