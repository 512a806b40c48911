/*
 * Checks the track's arithmetic below, at and beyond its goals, and then with goals that descend
 * or are missing.
 */
#include "kit/milestone_track.h"

#include <gmock/gmock.h>

namespace kit {
namespace {

using Progress = MilestoneTrack::Progress;

TEST(MilestoneTrack, SaysWherePointsStand) {
  // The steps add up to the goals 0, 4 and 10, so the first is reached without any points.
  const auto track = MilestoneTrack::OfSteps(std::vector{0, 4, 6});
  const struct {
    int64_t points;
    int32_t reached;
    int64_t checkpoint;
    Progress progress;
    float share;
  } cases[] = {
      {0, 1, 0, {1, 0, 4}, 0},    {3, 1, 0, {1, 3, 4}, 0.3f}, {4, 2, 4, {2, 0, 6}, 0.4f},
      {9, 2, 4, {2, 5, 6}, 0.9f}, {10, 3, 10, {2, 6, 6}, 1},  {99, 3, 10, {2, 6, 6}, 1},
  };
  for (const auto& each : cases) {
    SCOPED_TRACE(each.points);
    EXPECT_EQ(track.ReachedCount(each.points), each.reached);
    EXPECT_EQ(track.IsComplete(each.points), each.reached == 3);
    EXPECT_EQ(track.Checkpoint(each.points), each.checkpoint);
    EXPECT_EQ(track.ProgressAt(each.points), each.progress);
    EXPECT_FLOAT_EQ(track.Share(each.points), each.share);
  }
  // 10 points reach all three, and index 1 is left out as claimed.
  EXPECT_THAT(track.Claimable(10, [](int32_t index) { return index == 1; }), testing::ElementsAre(0, 2));
}

TEST(MilestoneTrack, BearsSettingsThatMakeNoSense) {
  const auto backwards = MilestoneTrack::OfGoals(std::vector{5, 2, 8});
  EXPECT_EQ(backwards.ReachedCount(4), 0);
  // The goal 2 was raised to 5, so 5 points reach two milestones at once.
  EXPECT_EQ(backwards.ReachedCount(5), 2);

  const MilestoneTrack empty;
  EXPECT_EQ(empty.ProgressAt(3), Progress{});
  // The total is 0 here, and Share must not divide by it.
  EXPECT_EQ(empty.Share(3), 0);
  EXPECT_FALSE(empty.IsReached(0, 3));
}

}  // namespace
}  // namespace kit
