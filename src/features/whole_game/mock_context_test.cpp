/*
 * Checks the doubles that stand in for the game's services in tools and tests. The first two tests
 * go through a MockAppContext: one asks its services for their answers, the other registers mocked
 * settings there and lets the solver play a level with them. The last test builds its doubles
 * directly and looks at a generated team and a chest.
 */
#include <gmock/gmock.h>

#include "content/service/addressable_service.h"
#include "contracts/rewards/testing/mock_periodic_reward_service.h"
#include "devtools/solver/level_solver.h"
#include "devtools/testing/mock_app_context.h"
#include "features/chase/chase.h"
#include "features/end_of_content/end_of_content.h"
#include "features/login_calendar/calendar_service.h"
#include "features/on_fire/testing/on_fire_mocks.h"
#include "features/stickers/sticker_tracker.h"
#include "features/tournaments/local_leaderboard.h"
#include "features/tug_of_war/testing/tug_of_war_mock.h"
#include "levels/level_provider.h"

namespace whole_game {
namespace {

TEST(AToolsContext, HasTheFeaturesDoubles) {
  devtools::MockAppContext tool;
  EXPECT_TRUE(tool.GetService<content::IAddressableService>().IsInitialized());
  // The tenth entry. With fewer than ten, at() would throw.
  EXPECT_EQ(tool.GetService<tournaments::ILocalLeaderboardService>().Entries().at(9).name, "Player");
  EXPECT_TRUE(tool.GetService<end_of_content::IEndOfContentService>().IsEndOfContent());
  EXPECT_FALSE(tool.GetService<login_calendar::IDailyLoginCalendarService>().IsFeatureAvailable());
  EXPECT_FALSE(tool.GetService<on_fire::IOnFireService>().Unlocked());
  EXPECT_TRUE(tool.GetService<chase::IEpisodeChaseService>().HasJoinedChase());
  EXPECT_TRUE(tool.TryGetService<stickers::StickerCollectionTracker>());
}

TEST(AToolsContext, LetsTheSolverPlayWithTheBoostersOfMockedSettings) {
  devtools::MockAppContext tool;
  const auto streak = std::make_shared<on_fire::OnFireSettingsMock>();
  streak->WithNumberOfStages(1).WithBoosters({{rules::ItemType::Plus2PreGameBooster, 2}});
  tool.GetMockSettingsProvider().RegisterSettings<on_fire::OnFireSettings>(streak);

  levels::SolverGameplayVariation variation;
  // Stage 9 lies beyond the single stage set up above, and the level is still expected to get that
  // stage's two boosters.
  variation.onFireStage = 9;
  // The provider counts from 0, so 59 loads level 60.
  levels::LevelData sixty = *levels::LevelProvider::LoadLevelData(59);
  // A fixed seed gives the solver the same deal in each run.
  sixty.SetSeed(1);
  rules::DuvedodozLevelData level = devtools::ConvertForSolver(sixty, 60, variation);
  EXPECT_THAT(level.BoosterOptions.PreGameBoosters, testing::SizeIs(2));
  // The level is moved into the solver, so its boosters have to be checked before this.
  devtools::LevelSolver solver("Sixty", std::move(level), 60, variation);
  devtools::FairlyGoodSolverAI ai(true, 0, variation.boosterBehaviour, true);
  solver.Start();
  EXPECT_TRUE(solver.Solve(ai));
}

TEST(Doubles, ATeamIsGeneratedAroundThePlayerAndAChestWaits) {
  base::Random random(1);
  tug_of_war::MockTugOfWarService war;
  war.WithTeamParticipants(tug_of_war::MockTugOfWarServiceExtensions::GenerateTeamParticipants(4, 0, random));
  const kit::Standings team = war.Participants().Gather();
  // Stops here if the size is wrong, as the lines below index up to 3.
  ASSERT_EQ(team.size(), 4U);
  EXPECT_EQ(team[0].name, "YOU");
  EXPECT_EQ(team[3].name, "Player3");

  rewards::MockPeriodicRewardService chest;
  EXPECT_TRUE(chest.IsReady());
  // The chest is ready without any setup, and no longer so once a minute is set and the timer
  // reset.
  chest.WithRemainingTimeToNextReward(base::TimeSpan::FromMinutes(1)).ResetTimer();
  EXPECT_FALSE(chest.IsReady());
}

}  // namespace
}  // namespace whole_game
