/*
 * Replays short move strings, a letter for each call, against fresh counters and compares the
 * final maximum.
 */
#include "telemetry/gameplay_counters.h"

#include <gtest/gtest.h>

#include <string_view>

namespace telemetry {
namespace {

TEST(GameplayCounters, TheDrawThatBringsACardToPlayIsNotBadLuck) {
  // A draw, an undo, a play.
  const std::pair<std::string_view, int> games[] = {{"dddp", 2}, {"dudp", 0}, {"p", 0}, {"ddpdddd", 1}, {"uddp", 1}};
  // In "dddp" three draws lose one at the play and leave 2. In "ddpdddd" the last four are never
  // closed, so 1 stays.
  for (const auto& [moves, longest] : games) {
    LongestNoLuckDrawCounter counter;
    for (const char move : moves) {
      if (move == 'd') counter.IncreaseCount();
      if (move == 'u') counter.DecreaseCount();
      if (move == 'p') counter.CalculateLongestNoLuckDraw();
    }
    EXPECT_EQ(counter.LongestNoLuckDrawCount(), longest) << moves;
  }
}

TEST(GameplayCounters, ADrawEndsARunOfStreaks) {
  // In "sdsss" the draw resets 1 to 0 and the next three reach 3, with no closing call needed.
  const std::pair<std::string_view, int> games[] = {{"ssds", 2}, {"sdsss", 3}};
  for (const auto& [moves, most] : games) {
    MostStreaksInARowCounter counter;
    for (const char move : moves) move == 's' ? counter.IncreaseCount() : counter.ResetCount();
    EXPECT_EQ(counter.GetMostStreaksInARowCount(), most) << moves;
  }
}

}  // namespace
}  // namespace telemetry
