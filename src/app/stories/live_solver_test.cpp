/*
 * Listens for the live solver's suggestions on the event bus, first in a level started plainly and
 * then in one whose options ask for them. In the second it publishes twelve step events and checks
 * that each is followed by one new suggestion and that the board ends up with fewer cards.
 */
#include "devtools/solver/live_solver.h"

#include <gmock/gmock.h>

#include "app/testing/scripted_player.h"
#include "board/testing/rest_check.h"
#include "contracts/session/level_session.h"
#include "levels/data/starting_game_options.h"

namespace app {
namespace {

using devtools::LiveSolverSuggestionEvent;

TEST_F(Story, TheLiveSolverAdvisesOnlyWhereItIsAskedForAndPlaysStepByStep) {
  StartAtHome(31);
  std::vector<devtools::SolverSuggestion> advice;
  const base::Subscription listening = Services::EventBus().Listen<LiveSolverSuggestionEvent>(
      [&advice](const LiveSolverSuggestionEvent& event) { advice.push_back(event.SolverSuggestion); });
  JumpIntoLevel(31);
  Draw();
  EXPECT_TRUE(advice.empty());
  GiveUp();

  const auto options = std::make_shared<levels::StartingGameOptions>();
  options->ShowSolverHint = true;
  Services::LevelSession().PlayNextLevel(options);
  WaitForTheDeal();
  ASSERT_FALSE(advice.empty());

  const int cards = Rules().Tableau().Count();
  for (int step = 0; step < 12; ++step) {
    // Emptying the list while reading it makes the size of 1 below prove that a new suggestion
    // came.
    const devtools::SolverSuggestion next = std::exchange(advice, {}).back();
    Services::EventBus().Publish(devtools::LiveSolverStepEvent{});
    ASSERT_EQ(advice.size(), 1u);
    if (next.PlayAction == devtools::PlayAction::Clear) {
      // The rules drop the card at once, before its motion has ended.
      EXPECT_FALSE(Rules().Tableau().Contains(next.Card));
    }
    WaitForRest();
  }
  EXPECT_LT(Rules().Tableau().Count(), cards);
  EXPECT_THAT(board::CheckAtRest(Mat()), testing::IsEmpty());
}

}  // namespace
}  // namespace app
