/*
 * Checks that cards turn with their covers, and how the two kinds of rectangle treat touching
 * edges.
 */
#include <gmock/gmock.h>

#include "rules/testing/test_game.h"

namespace rules {

namespace {

using testing::ElementsAre;

TEST(Tableau, TurnsACardWhenItsLastCoverGoesAndBackWhenOneReturns) {
  TestGame game({{"2H"}, {.face = "3H", .on = {0}}, {.face = "4H", .on = {0}}}, "9S");
  Tableau& tableau = game.Start().Tableau();
  tableau.Remove(game.Card(1));
  EXPECT_FALSE(game.Card(0)->IsFacingUp());
  tableau.Remove(game.Card(2));
  EXPECT_TRUE(game.Card(0)->IsFacingUp());
  // Removing the first cover added no events, since the second still lay on the card.
  EXPECT_THAT(game.TakeEvents(), ElementsAre("CardFlippedEvent", "TableauCardFlippedEvent"));
  tableau.Add(game.Card(1), 1);
  EXPECT_FALSE(game.Card(0)->IsFacingUp());
  EXPECT_THROW(tableau.Add(game.Card(2), 1), base::InvalidOperationError);
  EXPECT_THROW(tableau.Remove(game.Card(2)), base::InvalidOperationError);
}

TEST(Areas, TouchingOverlapsOnlyForRotatedRectangles) {
  EXPECT_FALSE((Rect{0, 0, 2, 2}.Overlaps({2, 0, 2, 2})));
  const RotatedRect square{{0, 0}, 2, 2};
  EXPECT_TRUE(square.Overlaps({{2, 0}, 2, 2}));
  // Turned by 45 degrees, its corner reaches 1.41 from its centre, to about x = 0.89, which is
  // inside the square's edge at 1.
  EXPECT_TRUE(square.Overlaps({{2.3f, 0}, 2, 2, 45}));
  // Along the diagonal the square ends at 1.41, while the turned one starts at 2.83 - 1 = 1.83.
  EXPECT_FALSE(square.Overlaps({{2, 2}, 2, 2, 45}));
  EXPECT_TRUE(square.Contains(square));
  EXPECT_FALSE(square.Contains({{0, 0}, 2, 2, 45}));
}

}  // namespace

}  // namespace rules
