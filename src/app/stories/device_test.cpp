#include <gmock/gmock.h>

#include "app/testing/regular_player.h"
#include "contracts/device/haptics_events.h"
#include "contracts/hud/destinations.h"
#include "device/forced_game_update_service.h"
#include "device/sharing/native_sharing_service.h"
#include "engine/canvas/ui_transform.h"
#include "engine/input/input.h"
#include "engine/platform/app.h"
#include "engine/platform/files.h"
#include "engine/sound/sound.h"
#include "engine/testing/finger.h"
#include "engine/widgets/label.h"
#include "engine/widgets/text_field.h"
#include "hud/menu/settings_popup.h"
#include "sdk/control.h"
#include "sdk/host/identity_provider.h"

namespace app {
namespace {

class Device : public RegularPlayer {
 protected:
  static void PressInTheSettings(std::string_view button) {
    hud::SettingsPopup::Open();
    Tap(button);
  }

  // In place of what stands there.
  static void EnterAddress(std::string_view address, std::string_view button) {
    Await("the account's sheet", [] { return engine::SceneObject::FindFirst<engine::TextField>() != nullptr; });
    Run(0.5f);
    engine::Input::Feed({.kind = engine::RawEvent::KeyDown, .text = "Left Ctrl"});
    engine::Finger::HitKey("A");
    engine::Input::Feed({.kind = engine::RawEvent::KeyUp, .text = "Left Ctrl"});
    engine::Finger::Type(address);
    Tap(button);
    Run(0.5f);
  }

  // A new player begins in level 1, and one who has come further at home.
  void WaitForAnotherUser() {
    const int64_t before = user;
    Await("another user", [before] {
      const auto* identity = Services::TryGetService<sdk::IIdentityProvider>();
      return identity && identity->IsLoggedIn() && identity->GetCoreUserId() != before && (IsAtHome() || IsInLevel());
    });
    user = Services::Identity().GetCoreUserId();
    Run(3);
  }

  // The settings of a level don't lead there.
  static void ShowTheAccount() { Services::GetService<hud::IAccountEntrance>().ShowAccount(); }

  // The server's word comes while the game still starts.
  void LaunchABlockedVersion() {
    BeginLaunch();
    Await("the check of the version", [] {
      const auto* updates = Services::TryGetService<device::ForcedGameUpdateService>();
      return updates && updates->IsInitialized();
    });
    sdk::Control().Command("forced_game_update.block", "https://example.com/update");
    LeaveBoot();
    Await("the first scene", ShowsAScene);
    Run(5);
  }

  // From home, by the finger alone.
  static void OpenTheAccount() {
    Tap("SettingsButton");
    Tap("AccountButton");
  }
  static void AskToLogOut() {
    OpenTheAccount();
    Tap("Sheet/LogOut");
    WaitToSee("Your game stays saved under pip@example.org.");
    EXPECT_FALSE(CanTap("Sheet/NewGame")) << "A double click on \"Log out\" would hit it.";
    // Where it lands depends on how long the words are.
    engine::Finger::Tap(*engine::SceneObject::FindNamed("Head"));
    Run(0.5f);
    EXPECT_TRUE(engine::SceneObject::FindFirst<engine::TextField>()->HasFocus());
  }

  static bool Vibrates() {
    engine::Sound::ForgetPosted();
    device::HapticsEvents::Heavy.Trigger();
    return std::ranges::count(engine::Sound::Posted(), "PLAY_HAPTICS_HEAVY") > 0;
  }

  int64_t user = 0;
};

TEST_F(Device, HelpAnswersAQuestionAndCloses) {
  StartAtHome(14, {.coins = 4321});
  PressInTheSettings("HelpButton");
  WaitToSee("Last level won: 13. Coins: 4,321.");
  Tap("Sheet/Streaks");
  WaitToSee("without drawing");
  Tap("Sheet/Back");
  Tap("Sheet/Close");
  Run(1);
  EXPECT_TRUE(CanTap("HelpButton"));
  EXPECT_FALSE(CanTap("ForumButton"));
}

TEST_F(Device, TwoSharesEachGetTheirAnswer) {
  StartAtHome(14);
  Services::NativeSharing().ShareText("first", "Come and play");
  Services::NativeSharing().ShareText("second", "Never mind");
  Tap("Sheet/Copy");
  Run(1);
  WaitToSee("Never mind");
  Tap("Sheet/Cancel");
  Run(1);
  EXPECT_EQ(engine::App::Clipboard(), "Come and play");
}

TEST_F(Device, TheDeletionIsReachedByItsLastLetterInBothLanguages) {
  const base::Subscription usual([locale = machine.locale] { machine.locale = locale; });
  for (const char* locale : {"en-US", "de-DE"}) {
    machine.locale = locale;
    StartAtHome(14);
    hud::SettingsPopup::Open();
    Run(1);
    const auto words = engine::SceneObject::FindNamed("RtbfButton")->FirstBelow<engine::Label>();
    const auto lastLetter = engine::SceneObject::Create("LastLetter", &words->Owner());
    lastLetter->Add<engine::UiTransform>()->SetAnchoredPosition(words->Glyphs().back().box.Center());
    engine::Finger::Press(engine::Finger::PointOn(*lastLetter));
    Run(0.3f);
    engine::Finger::Release();
    Tap("Sheet/Cancel");
    Quit();
  }
}

TEST_F(Device, HapticsStayOffOverARestart) {
  StartAtHome(14);
  EXPECT_TRUE(Vibrates());
  PressInTheSettings("HapticsToggle");
  EXPECT_FALSE(Vibrates());
  Quit();
  Launch();
  EXPECT_FALSE(Vibrates());
}

TEST_F(Device, AnAccountIsBoundLeftFoundAgainAndDeleted) {
  StartAtHome(14, {.coins = 43'210});
  user = Services::Identity().GetCoreUserId();
  PressInTheSettings("AccountButton");
  EnterAddress("Pip", "Sheet/Bind");
  WaitToSee("doesn't look like");
  engine::Finger::Type("@Example.org");
  Tap("Sheet/Bind");
  Tap("Sheet/Ok");
  EXPECT_TRUE(Services::Identity().IsStrongAccount());

  AskToLogOut();
  Tap("Sheet/NewGame");
  WaitForAnotherUser();
  EXPECT_EQ(LevelOrdinal(), 1);
  EXPECT_LT(Coins(), 43'210);
  EXPECT_FALSE(Services::Identity().IsStrongAccount());

  ShowTheAccount();
  EnterAddress("pip@example.org", "Sheet/Bind");
  WaitToSee("Another game is saved");
  EnterAddress("dot@example.org", "Sheet/Bind");
  Tap("Sheet/Ok");
  ShowTheAccount();
  Tap("Sheet/LogOut");
  EnterAddress("pip@example.org", "Sheet/LogIn");
  WaitForAnotherUser();
  EXPECT_EQ(LevelOrdinal(), 14);
  EXPECT_EQ(Coins(), 43'210);

  const engine::Files::Path putAside = engine::Files::Data() / "PlayerData" / (std::to_string(user) + ".account");
  PressInTheSettings("RtbfButton");
  Tap("Sheet/Delete");
  Tap("Sheet/DeleteForGood");
  WaitForAnotherUser();
  EXPECT_EQ(LevelOrdinal(), 1);
  EXPECT_FALSE(engine::Files::Exists(putAside));
  ShowTheAccount();
  EnterAddress("pip@example.org", "Sheet/LogIn");
  WaitToSee("No game is saved");
}

TEST_F(Device, OnlyNewGameLeavesTheGameAndAfterLevel2OneFindsBack) {
  StartAtHome(14, {.coins = 43'210});
  user = Services::Identity().GetCoreUserId();
  const auto expectTheOldGame = [this, owner = user] {
    WaitForHome();
    EXPECT_EQ(Services::Identity().GetCoreUserId(), owner);
    EXPECT_EQ(LevelOrdinal(), 14);
    EXPECT_EQ(Coins(), 43'210);
  };
  OpenTheAccount();
  EnterAddress("pip@example.org", "Sheet/Bind");
  Tap("Sheet/Ok");

  const std::function<void()> waysToStay[] = {
      [] { Tap("Sheet/Cancel"); },
      [] {
        EnterAddress("pipexample.org", "Sheet/LogIn");
        WaitToSee("doesn't look like");
        EnterAddress("nobody@example.org", "Sheet/LogIn");
        WaitToSee("No game is saved");
        Tap("Sheet/Cancel");
      },
      [] { EnterAddress("pip@example.org", "Sheet/LogIn"); },
      [this] {
        Quit();
        Launch();
      },
  };
  for (const auto& stay : waysToStay) {
    AskToLogOut();
    stay();
    Run(2);
    expectTheOldGame();
  }

  AskToLogOut();
  Tap("Sheet/NewGame");
  WaitForAnotherUser();
  WinTheNextLevel();
  WinTheNextLevel();
  OpenTheAccount();
  EnterAddress("pip@example.org", "Sheet/LogIn");
  WaitToSee("Leave this game for good?");
  Tap("Sheet/Cancel");
  Run(2);
  EXPECT_EQ(LevelOrdinal(), 3);
  OpenTheAccount();
  EnterAddress("pip@example.org", "Sheet/Bind");
  WaitToSee("Log in to it");
  Tap("Sheet/LogIn");
  WaitToSee("Leave this game for good?");
  Tap("Sheet/LogIn");
  WaitForAnotherUser();
  expectTheOldGame();
}

TEST_F(Device, ABlockedVersionIsStoppedInTheFirstLevelAndBeforeAllPopupsOfTheHomeScreen) {
  LaunchABlockedVersion();
  EXPECT_TRUE(IsInLevel());
  EXPECT_TRUE(CanTap("ActionButton"));
  Quit();

  StartAtHome(14, {.features = {"login_calendar"}});
  Quit();
  LaunchABlockedVersion();
  Tap("ActionButton");
  Run(1);
  EXPECT_TRUE(CanTap("ActionButton"));
}

}  // namespace
}  // namespace app
