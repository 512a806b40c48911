/*
 * Puts the fixed leaderboard behind the leaderboard interface in a context, through a callback in
 * a static object.
 */
#include "contracts/devtools/mock_services.h"

#include "features/tournaments/testing/mock_leaderboard_service.h"

namespace tournaments {
namespace {

const devtools::MockServices mocks([](framework::GameContext& tool) {
  tool.Add<ILocalLeaderboardService, MockLeaderboardService>();
});

}  // namespace
}  // namespace tournaments
