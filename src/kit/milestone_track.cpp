/*
 * Answers where points stand among goals that never descend. Add keeps that order, and the other
 * methods rely on it.
 */
#include "kit/milestone_track.h"

#include <algorithm>

namespace kit {

void MilestoneTrack::Add(int64_t goal) {
  // A goal below the one before is raised to it, so 5, 2, 8 becomes 5, 5, 8. The binary search in
  // ReachedCount needs this.
  goals.push_back(std::max(goal, Total()));
}

int32_t MilestoneTrack::ReachedCount(int64_t points) const {
  // A goal equal to the points counts as reached: with goals 0, 4, 10, 4 points give 2.
  return static_cast<int32_t>(std::ranges::upper_bound(goals, points) - goals.begin());
}

std::vector<int32_t> MilestoneTrack::Claimable(int64_t points, const std::function<bool(int32_t)>& isClaimed) const {
  std::vector<int32_t> claimable;
  for (int32_t index = 0; IsReached(index, points); ++index) {
    if (!isClaimed(index)) claimable.push_back(index);
  }
  return claimable;
}

MilestoneTrack::Progress MilestoneTrack::ProgressAt(int64_t points) const {
  if (goals.empty()) return {};
  // Once all are reached, the count is one past the last index.
  return ProgressTowards(std::min(ReachedCount(points), Count() - 1), points);
}

MilestoneTrack::Progress MilestoneTrack::ProgressTowards(int32_t index, int64_t points) const {
  const int64_t start = StartOf(index);
  const int64_t goal = GoalOf(index);
  // With goals 0, 4, 10, 9 points towards index 2 give 5 of 6.
  return {.index = index, .collected = std::clamp(points, start, goal) - start, .needed = goal - start};
}

float MilestoneTrack::Share(int64_t points) const {
  if (Total() == 0) return 0;
  return static_cast<float>(std::clamp<int64_t>(points, 0, Total())) / static_cast<float>(Total());
}

}  // namespace kit
