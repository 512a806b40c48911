/*
 * Takes the whole game through launches, restarts, kills and quits, and checks what the player
 * finds afterwards. Launch serves where the running game matters, BeginLaunch where the start
 * itself is watched or must fail. Trouble comes from commands to sdk::Control, or from a folder
 * put where a database file belongs. Errors that a test provokes are fetched with TakeErrors and
 * matched by their text.
 */
#include <gmock/gmock.h>

#include "app/start_up/app_restarter.h"
#include "app/start_up/start_failure.h"
#include "app/start_up/starting_scene_override.h"
#include "app/testing/screen_reader.h"
#include "contracts/levels/level_progression_service.h"
#include "engine/platform/app.h"
#include "engine/platform/files.h"
#include "scenes/scene_manager.h"
#include "sdk/host/identity_provider.h"
#include "sdk/testing/sdk_fixture.h"
#include "ui/popups/generic_popups.h"

namespace app {
namespace {

using StartUp = RunningGameTest;

TEST_F(StartUp, AReturningPlayerComesHomeAsTheSameUserAfterEveryKindOfRestart) {
  Launch();
  // Level 4 here is ordinal 5 below. Any ordinal but 1 makes the start lead to the home screen.
  Services::LevelProgression().SetCurrentLevel(4);
  const int64_t user = Services::Identity().GetCoreUserId();
  // With 0 for "no user", the comparisons below would prove nothing.
  ASSERT_NE(user, 0);
  const auto expectSamePlayerAtHome = [user] {
    EXPECT_EQ(scenes::OSceneManager::GetCurrentScene(), scenes::OstrelScene::Meta);
    EXPECT_EQ(Services::LevelProgression().LevelOrdinal(), 5);
    EXPECT_EQ(Services::Identity().GetCoreUserId(), user);
  };

  RestartInPlace();
  // The second restart shows that the first one left a state that can be restarted again.
  RestartInPlace();
  expectSamePlayerAtHome();
  Kill();
  Launch();
  expectSamePlayerAtHome();
  Quit();
  // The server's addresses now lead nowhere, so level and user have to come from what is stored on
  // the device.
  Launch({"-simulateOffline"});
  expectSamePlayerAtHome();
}

TEST_F(StartUp, AChosenStartingSceneHoldsForOneStart) {
  // A new player would go straight to Core. Meta therefore proves that the choice was followed,
  // and Core after the restart that it was used up.
  StartingSceneOverride::Scene = scenes::OstrelScene::Meta;
  Launch();
  EXPECT_TRUE(scenes::OSceneManager::IsInMeta());
  RestartInPlace();
  EXPECT_TRUE(scenes::OSceneManager::IsInCore());
}

TEST_F(StartUp, ARestartThatIsAskedForDuringAnotherIsDropped) {
  Launch();
  AppReStarter::RestartAndLoadBootScene();
  // These frames must end before the restart's three pauses of a second do, or the second request
  // would be accepted.
  Step(90);
  RestartInPlace();
  EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr("Restart is already in progress!")));
  Step(300);
  EXPECT_TRUE(ShowsAScene());
}

TEST_F(StartUp, AnErrorInAnAnswerOfTheSdkIsLoggedAndTheGameGoesOn) {
  Launch();
  const base::Subscription failing =
      Services::Identity().OnLoggedIn.Subscribe([](int64_t) { throw base::Error("Out of sorts"); });
  // The expired session leads to a new login, which calls the throwing subscriber above.
  sdk::Control().Command("identity.expire_session");
  Step(60);
  EXPECT_THAT(TakeErrors(), testing::ElementsAre(testing::HasSubstr("Out of sorts")));
  EXPECT_TRUE(ShowsAScene());
}

TEST_F(StartUp, AnotherUsersLoginRestartsTheGame) {
  Launch();
  const int64_t firstUser = Services::Identity().GetCoreUserId();
  sdk::Control().Command("identity.switch_user", std::to_string(firstUser + 1));
  // The beginning is awaited first, because the old scene still shows and would satisfy the second
  // wait at once.
  Await("the restart to begin", AppReStarter::IsRestarting);
  Await("the restart to end", ShowsAScene);
  EXPECT_NE(Services::Identity().GetCoreUserId(), firstUser);
  EXPECT_TRUE(Services::Identity().IsLoggedIn());
}

TEST_F(StartUp, ABlockedVersionShowsAPopupThatOpensOnlyWebAndStoreAddresses) {
  // Recording starts before the launch, as the call that is looked up below is made during it.
  sdk::Control().StartRecording();
  Launch();
  EXPECT_EQ(sdk::CallsTo("forced_game_update.instantiate").at(0).arguments.back(), engine::App::Version());
  for (const std::string address : {"file:///etc/passwd", "https://example.com/ostrel"}) {
    sdk::Control().Command("forced_game_update.block", address);
    Await("the popup", [] { return ui::PopupManager::Instance().HasPopupOfType<ui::GenericButtonPopup>(); });
    ScreenReader::TapText("Update");
    Step(60);
    EXPECT_FALSE(ScreenReader::CanTap("CloseButton"));
    EXPECT_TRUE(ScreenReader::Sees("Please update"));
    // The popup stays after the tap and has no close button, so the test has to clear it before
    // the next address.
    ui::PopupManager::Instance().CloseAll();
    ScreenReader::WaitForNoPopup();
  }
  EXPECT_THAT(engine::App::OpenedAddresses(), testing::ElementsAre("https://example.com/ostrel"));
}

TEST_F(StartUp, OneThatCannotSucceedEndsTheGameAndSaysWhy) {
  // A folder in the database's place can't be opened, whoever runs the game.
  const engine::Files::Path database = engine::Files::Data() / "ystra/nonSynced/sdk.sqlite";
  std::filesystem::create_directories(database);
  BeginLaunch();
  // No scene will appear in this launch, so the exit code is what to wait for.
  Await("the end", [] { return engine::App::ExitCode().has_value(); });
  EXPECT_EQ(engine::App::ExitCode(), EXIT_FAILURE);
  EXPECT_THAT(StartFailure::Text().value_or(""), testing::HasSubstr(engine::Files::Data().string()));
  EXPECT_THAT(TakeErrors(), testing::Contains(testing::HasSubstr("unable to open database file")));
  Quit();
  StartFailure::Show();
  Step(2);
  EXPECT_TRUE(ScreenReader::Sees("Ostrel cannot start"));
  // The log holds the database's own message, while the screen shows only the first line of the
  // error.
  EXPECT_TRUE(ScreenReader::Sees("Unable to instantiate"));
}

TEST_F(StartUp, AServerWhoseDatabaseCannotBeOpenedKeepsNobodyFromPlaying) {
  Launch();
  Services::LevelProgression().SetCurrentLevel(4);
  const int64_t user = Services::Identity().GetCoreUserId();
  // The game has to let go of the database before the file is replaced.
  Quit();
  const engine::Files::Path database = engine::Files::Data() / "ystra/nonSynced/server.sqlite";
  // A folder can't be created while a file of that name exists.
  engine::Files::Delete(database);
  std::filesystem::create_directories(database);
  Launch();
  EXPECT_TRUE(scenes::OSceneManager::IsInMeta());
  EXPECT_EQ(Services::LevelProgression().LevelOrdinal(), 5);
  EXPECT_EQ(Services::Identity().GetCoreUserId(), user);
  Quit();
  EXPECT_THAT(TakeErrors(), testing::Contains(testing::HasSubstr("unable to open database file")));
}

TEST_F(StartUp, NoSceneIsLoadedUntilTheConsentFlowHasFinished) {
  sdk::Control().Inject("compliance_hub.trigger_flow", {.slowFrames = 600});
  BeginLaunch();
  // The flow takes 600 frames, so after 500 it can't have finished, whenever it began.
  Step(500);
  EXPECT_EQ(scenes::OSceneManager::GetCurrentScene(), scenes::OstrelScene::Boot);
  Await("the first scene", ShowsAScene);
}

}  // namespace
}  // namespace app
