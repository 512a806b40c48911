#pragma once

#include <cstdint>
#include <functional>
#include <vector>

namespace kit {

// The arithmetic of goals that points reach one after the other: tiers, chests on a bar, stages of a journey. Indexes
// count from 0. Points and claims stay in the feature's record, since each keeps them in its own way.
class MilestoneTrack {
 public:
  // Where some points stand between two milestones: "12 / 30".
  struct Progress {
    // 0 to 1; 1 for a step that needs nothing.
    float Share() const { return needed > 0 ? static_cast<float>(collected) / static_cast<float>(needed) : 1; }
    bool operator==(const Progress&) const = default;

    int32_t index = 0;
    int64_t collected = 0;
    int64_t needed = 0;
  };

  // From what each milestone needs beyond the one before: 3, 5, 10. The projection reads that from a row of settings.
  template <class Rows, class Projection = std::identity>
  static MilestoneTrack OfSteps(const Rows& rows, Projection step = {}) {
    MilestoneTrack track;
    for (const auto& row : rows) track.Add(track.Total() + std::invoke(step, row));
    return track;
  }
  // From what each needs in all: 3, 8, 18.
  template <class Rows, class Projection = std::identity>
  static MilestoneTrack OfGoals(const Rows& rows, Projection goal = {}) {
    MilestoneTrack track;
    for (const auto& row : rows) track.Add(std::invoke(goal, row));
    return track;
  }

  int32_t Count() const { return static_cast<int32_t>(goals.size()); }
  // Counted from the track's start. A goal is never below the one before.
  int64_t GoalOf(int32_t index) const { return goals.at(static_cast<size_t>(index)); }
  int64_t Total() const { return goals.empty() ? 0 : goals.back(); }

  int32_t ReachedCount(int64_t points) const;
  // False for a milestone that isn't there.
  bool IsReached(int32_t index, int64_t points) const { return index >= 0 && index < ReachedCount(points); }
  bool IsComplete(int64_t points) const { return ReachedCount(points) == Count(); }
  // The goal of the last milestone that is reached, or 0.
  int64_t Checkpoint(int64_t points) const { return StartOf(ReachedCount(points)); }
  // Those that are reached and not yet claimed, ascending.
  std::vector<int32_t> Claimable(int64_t points, const std::function<bool(int32_t)>& isClaimed) const;

  // Towards the first milestone that isn't reached; at the end, the last one in full.
  Progress ProgressAt(int64_t points) const;
  // Towards that one: nothing before its step, all of it after.
  Progress ProgressTowards(int32_t index, int64_t points) const;
  // Of the whole track, 0 to 1.
  float Share(int64_t points) const;

 private:
  void Add(int64_t goal);
  int64_t StartOf(int32_t index) const { return index > 0 ? GoalOf(index - 1) : 0; }

  std::vector<int64_t> goals;
};

}  // namespace kit
