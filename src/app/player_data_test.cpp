/*
 * Checks that a player's records survive kills, damaged files, lost accounts and a server that
 * fails, is slow or answers nonsense, and that remote settings and experiments take effect when
 * they should. A test usually builds a known state with PlayToLevelFive, damages a file or injects
 * a fault into a server call, launches again and reads the level or name. Whether something
 * reached the server is proved by LaunchWithoutSaves, which leaves the game no local saves to load
 * from.
 */
#include <gmock/gmock.h>

#include "app/testing/running_game.h"
#include "base/type.h"
#include "contracts/economy/saved_records.h"
#include "contracts/levels/level_progression_service.h"
#include "contracts/player_data/application_settings.h"
#include "engine/core/time.h"
#include "engine/platform/app.h"
#include "engine/platform/files.h"
#include "levels/ftue_service.h"
#include "levels/level_journal.h"
#include "levels/progression/level_progression_settings.h"
#include "levels/progression/setup_gameplay_new_ftue.h"
#include "player_data/experiments/ab_test_service.h"
#include "player_data/remote/settings_service.h"
#include "player_data/saves/player_data_service.h"
#include "player_data/sync/player_data_sync_service.h"
#include "sdk/testing/sdk_fixture.h"

namespace app {
namespace {

using engine::Files;
using player_data::PlayerDataService;
using sdk::Control;
using namespace testing;

const std::string send = "OstrelAllPlayerDataApi.updateAllPlayerDataIgnoringNulls";
const std::string fetch = "OstrelAllPlayerDataApi.getAllPlayerData";
const std::string getSettings = "OstrelConfigApi.getLatestSettings";

class PlayerData : public RunningGameTest {
 protected:
  static int32_t Level() { return Services::LevelProgression().LevelIndex(); }
  static void SetLevel(int32_t index) { Services::LevelProgression().SetCurrentLevel(index); }
  static Files::Path SaveFile(const std::string& type) { return PlayerDataService::GetSaveFilePathForType(type); }
  static Files::Path SdkFile(const std::string& name) { return Files::Data() / "ystra/nonSynced" / name; }
  static void AwaitSent() {
    Await("the send", [] { return !Services::PlayerDataSync().IsAnythingDirty(); });
  }

  // The server has it all, and the game isn't running.
  void PlayToLevelFive() {
    Launch();
    // The index counts from 0, so level five is index 4, the value that many tests below look for.
    SetLevel(4);
    Services::PlayerData().SetPlayerName("Ada");
    Services::Ftue().MusicButtonClicked();
    AwaitSent();
    Quit();
  }

  // Deletes the saves but not the account, which lies elsewhere, so what the game knows afterwards
  // has come from the server.
  void LaunchWithoutSaves() {
    Quit();
    Files::Delete(PlayerDataService::SaveFilesRootFolderPath());
    Launch();
  }

  float SecondsToLaunch() {
    const base::DateTime start = base::Clock::UtcNow();
    Launch();
    return static_cast<float>((base::Clock::UtcNow() - start).TotalSeconds());
  }
};

TEST_F(PlayerData, ARecordThatChangesWhileItIsSentIsSentAgainAlsoAfterAKill) {
  PlayToLevelFive();
  Launch();
  for (const bool isKilled : {false, true}) {
    // From index 4, the first pass sends 5 and changes to 6 while that send is under way; 5
    // arriving must not mark 6 as sent. The second pass does it with 7 and 8.
    const int32_t last = Level() + 2;
    Control().Inject(send, {.slowFrames = 30, .times = 1});
    SetLevel(last - 1);
    Step(10);
    SetLevel(last);
    if (isKilled) {
      // The repeated send fails, so the kill comes while 8 is still unsent and the next launch has
      // to know that from disk.
      Control().Inject(send, {.fails = true, .times = 1});
      Step(40);
      Kill();
      Launch();
    }
    AwaitSent();
    LaunchWithoutSaves();
    EXPECT_EQ(Level(), last);
  }
  EXPECT_EQ(Services::PlayerData().GetPlayerName(), "Ada");
  EXPECT_EQ(Services::Ftue().GetMusicButtonClickedCount(), 1);
  EXPECT_TRUE(Services::PlayerDataSync().DataFetchedFromTheServerDuringInit());
}

TEST_F(PlayerData, TheEconomysRecordsComeBackFromTheServerWhole) {
  using economy::FreeRecoveryBundleData;
  using economy::PreRegistrationUserData;
  const PreRegistrationUserData gift{true, {{rules::ItemType::Undo, 12}}};
  const FreeRecoveryBundleData episode{"offer", 1, 2, 3, false};
  Launch();
  Services::PlayerData().GetPersistedData<PreRegistrationUserData>().Update(gift);
  Services::PlayerData().GetPersistedData<FreeRecoveryBundleData>().Update(episode);
  AwaitSent();
  LaunchWithoutSaves();
  EXPECT_TRUE(base::Equal(Services::PlayerData().GetPersistedData<PreRegistrationUserData>().Value(), gift));
  EXPECT_TRUE(base::Equal(Services::PlayerData().GetPersistedData<FreeRecoveryBundleData>().Value(), episode));
}

TEST_F(PlayerData, ABadServerCostsTheTimeLimitAtMostAndNoProgress) {
  PlayToLevelFive();
  // A launch with a healthy server, as the measure for the broken ones.
  const float usual = SecondsToLaunch();
  const float limit = Settings::Application().RemoteSettingsTimeoutInSeconds;
  const native::Fault faults[] = {
      {.slowFrames = 240, .result = "{}"},
      {.fails = true},
      {.silent = true},
      {.result = "<html>"},
      {.result = ""},
      {.result = "null"},
      {.result = "[]"},
      {.result = R"({"playerFtueDataDto":7})"},
  };
  for (const native::Fault& fault : faults) {
    SCOPED_TRACE(&fault - faults);
    Quit();
    Control().Inject(fetch, fault);
    Control().Inject(getSettings, fault);
    EXPECT_LE(SecondsToLaunch(), usual + limit + 0.1f);
    Step(90);
    EXPECT_EQ(Level(), 4);
    // Shows that the fault did hit the fetch, without which the level would prove little.
    EXPECT_FALSE(Services::PlayerDataSync().DataFetchedFromTheServerDuringInit());
  }
}

TEST_F(PlayerData, ASendThatOutlastsTheStartStillCountsAndLaterOnesFollow) {
  PlayToLevelFive();
  Launch({"-simulateOffline"});
  SetLevel(5);
  Quit();
  // The launch ends before this send does, so the record is still dirty just after it; 6 is then
  // set on top of the 5 still under way.
  Control().Inject(send, {.slowFrames = 400, .times = 1});
  Launch();
  EXPECT_TRUE(Services::PlayerDataSync().IsAnythingDirty());
  EXPECT_EQ(Level(), 5);
  SetLevel(6);
  AwaitSent();
  LaunchWithoutSaves();
  EXPECT_EQ(Level(), 6);
}

TEST_F(PlayerData, ADeviceThatHasLostItsAccountTakesItsSavesIntoTheNewOne) {
  PlayToLevelFive();
  Files::Delete(Files::Data() / "ystra");
  Launch();
  EXPECT_EQ(Level(), 4);
  // Only the server can supply the level now, so the new account must have received the saves.
  LaunchWithoutSaves();
  EXPECT_EQ(Level(), 4);
}

TEST_F(PlayerData, ADamagedDatabaseIsKeptAndCostsNoSave) {
  PlayToLevelFive();
  const std::string noise(9000, '\x93');
  for (const std::string name : {"sdk.sqlite", "server.sqlite"}) {
    SCOPED_TRACE(name);
    Files::Replace(SdkFile(name), noise);
    Launch();
    Step(30);
    // Exactly one error, naming where the damaged database went; the bytes kept there must be the
    // noise unchanged.
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("is kept as " + SdkFile(name + ".damaged").string())));
    EXPECT_EQ(Files::Read(SdkFile(name + ".damaged")), noise);
    Quit();
    Launch();
    EXPECT_EQ(Level(), 4);
    EXPECT_EQ(Services::PlayerData().GetPlayerName(), "Ada");
    Quit();
  }
}

TEST_F(PlayerData, AKillWhileTheNewAccountIsMadeCostsNoSave) {
  PlayToLevelFive();
  for (int frames = 0; frames < 4; ++frames) {
    Files::Delete(SdkFile("sdk.sqlite"));
    Files::Delete(SdkFile("account.json"));
    // Recording starts before the launch, so the sign-up call that Await looks for is not missed.
    // The kill then falls 0 to 3 frames after it is seen.
    Control().StartRecording();
    BeginLaunch();
    Await("the sign-up", [] { return !sdk::CallsTo("identity.automatic_connect").empty(); });
    Step(frames);
    Kill();
    Launch();
    ASSERT_EQ(Level(), 4) << frames;
    AwaitSent();
    Quit();
  }
}

TEST_F(PlayerData, ASectionThatDoesNotConvertLeavesItsRecordAndTheOthersApply) {
  PlayToLevelFive();
  // A level index of -3 cannot be converted, while the name beside it can: one section is refused
  // and the other applied.
  Control().Inject(fetch, {.result = R"({"playerLevelProgressionDataDto": {"levelIndex": -3},
                                         "playerCustomizationDataDto": {"name": "Grace"}})"});
  Launch();
  EXPECT_THAT(TakeErrors(), Contains(HasSubstr("Failed to apply the server's LevelProgressionData")));
  EXPECT_EQ(Level(), 4);
  EXPECT_EQ(Services::PlayerData().GetPlayerName(), "Grace");
  EXPECT_FALSE(Files::Exists(SaveFile("PlayerFtueData")));
}

TEST_F(PlayerData, ADamagedFileThatWasDirtyGivesWayToTheServersCopy) {
  PlayToLevelFive();
  for (const char* damage : {"{\"LevelInd", ""}) {
    Launch({"-simulateOffline"});
    SetLevel(9);
    Quit();
    Files::Replace(SaveFile("LevelProgressionData"), damage);
    Launch();
    EXPECT_EQ(Level(), 4);
    // *damage is 0 just for a text without characters: such a file is passed over silently, a cut
    // one is reported.
    EXPECT_EQ(TakeErrors().empty(), *damage == 0);
    Quit();
  }
}

TEST_F(PlayerData, ALevelThatWasBegunAnewOfflineGivesWayToAHigherOneOnly) {
  PlayToLevelFive();
  for (const int32_t reached : {1, 7}) {
    Files::Delete(SaveFile("LevelProgressionData"));
    Launch({"-simulateOffline"});
    SetLevel(reached);
    Services::PlayerData().SetPlayerName("Grace");
    Quit();
    // The first online launch gets no answer to its fetch, so it cannot yet tell whether the
    // server's level is higher.
    Control().Inject(fetch, {.fails = true, .times = 1});
    Launch();
    Step(30);
    Quit();
    Launch();
    // The server holds 4. Reaching 1 offline yields to it, max(1, 4) = 4, and 7 wins, max(7, 4) =
    // 7. The name set offline stays either way.
    EXPECT_EQ(Level(), std::max(reached, 4));
    AwaitSent();
    LaunchWithoutSaves();
    EXPECT_EQ(Level(), std::max(reached, 4));
    EXPECT_EQ(Services::PlayerData().GetPlayerName(), "Grace");
    Quit();
  }
}

TEST_F(PlayerData, ASavedLevelBeforeTheFirstCountsAsDamaged) {
  PlayToLevelFive();
  Files::Replace(SaveFile("LevelProgressionData"), R"({"LevelIndex": -5})");
  Launch({"-simulateOffline"});
  // Offline there is no other copy, so the game begins at 0; the online launch below brings the
  // server's 4 back.
  EXPECT_EQ(Level(), 0);
  EXPECT_THAT(TakeErrors(), Contains(HasSubstr("is damaged")));
  Quit();
  Launch();
  EXPECT_EQ(Level(), 4);
}

TEST_F(PlayerData, TheLevelReachesTheServersRulesOnAMachineWithoutANetwork) {
  BeginLaunch();
  engine::App::Device().isReachable = false;
  Await("the first scene", ShowsAScene);
  // Index 4 is level 5, the first this rule covers, so the gain of 5 shows that the level got to
  // the server.
  Files::Replace(SdkFile("server/rules/test.json"),
                 R"([{"fromLevel": 5, "settings": {"ApplicationSettings": {"HapticsBusGainDb": 5}}}])");
  SetLevel(4);
  AwaitSent();
  Quit();
  Launch();
  EXPECT_EQ(Settings::Application().HapticsBusGainDb, 5);
}

TEST_F(PlayerData, ADamagedDirtyListLosesNothingThatWasNotSentYet) {
  PlayToLevelFive();
  for (const char* damage : {"{\"Dirty", ""}) {
    Launch({"-simulateOffline"});
    const int32_t reached = Level() + 2;
    SetLevel(reached);
    Quit();
    // This file lists the records still to be sent. With it broken, the higher local level must
    // still win over the server's: 6 in the first pass, 8 in the second.
    Files::Replace(SaveFile("ModifiedPersisterData"), damage);
    Launch();
    EXPECT_EQ(Level(), reached);
    TakeErrors();
    Quit();
  }
}

TEST_F(PlayerData, WhatWasPlayedOfflineOutlastsEverySendThatFails) {
  PlayToLevelFive();
  Launch({"-simulateOffline"});
  SetLevel(9);
  for (const native::Fault& fault :
       {native::Fault{.fails = true}, {.silent = true}, {.result = "<html>"}, {.result = "7"}}) {
    Kill();
    Control().Inject(send, fault);
    Launch();
    EXPECT_EQ(Level(), 9) << (fault.result ? fault.result : "");
  }
}

TEST_F(PlayerData, OfflineTheGameStartsWhicheverFileIsDamagedAndKeepsIt) {
  PlayToLevelFive();
  const Files::Path folder = PlayerDataService::SaveFilesRootFolderPath();
  const Files::Path intact = Folder() / "intact";
  std::filesystem::copy(folder, intact);
  ASSERT_GE(Files::List(intact).size(), 7u);

  for (const Files::Path& original : Files::List(intact)) {
    const Files::Path file = folder / original.filename();
    const std::string text = *Files::Read(original);
    // Three damages: the first half of the text, bytes that hold a zero, for which the length is
    // given since a C string would end there, and nothing at all.
    for (const std::string& damage :
         {text.substr(0, text.size() / 2), std::string("\x93\0q]\xFF{", 6), std::string()}) {
      SCOPED_TRACE(file.filename().string() + ": " + damage);
      // Starts from the intact set each time, so that just one file is damaged.
      Files::Delete(folder);
      std::filesystem::copy(intact, folder);
      Files::Replace(file, damage);
      Launch({"-simulateOffline"});
      // Some records are first read when they are needed.
      Services::PlayerData().SetPlayerAvatarId(1);
      Services::Ftue().MusicButtonClicked();
      Services::PlayerData().GetPersistedData<levels::LevelJournal>().Get();
      // Offline a lost level cannot be fetched, so it falls to 0; damage to other files leaves it
      // at 4.
      EXPECT_EQ(Level(), file.stem() == "LevelProgressionData" ? 0 : 4);
      Quit();

      const bool wasReported = !TakeErrors().empty();
      const auto kept = Files::Read(file.string() + ".damaged");
      EXPECT_EQ(kept.has_value(), wasReported);
      if (damage.empty()) {
        EXPECT_FALSE(kept);
      } else {
        // Either a copy was put aside or the file was not replaced; in both cases the damaged
        // bytes still exist.
        EXPECT_EQ(kept ? kept : Files::Read(file), damage);
        EXPECT_TRUE(kept || !std::string_view(file.stem().c_str()).starts_with("Level"));
      }
    }
  }
}

TEST_F(PlayerData, OverridesShowThroughOldReferencesAndAMalformedOneEndsAtItsError) {
  PlayToLevelFive();
  const Files::Path texts = SdkFile("server");
  // Fields apply in order up to the malformed one: 7 is taken, the object for HapticsABTestEnabled
  // is the error, and ShaderWarmupEnabled stays true. The gain of 1 gives way to the 2 from the
  // second file.
  Files::Replace(texts / "settings/1.json",
                 R"({"ApplicationSettings": {"HapticsBusGainDb": 1, "PurchaseTimeoutInSeconds": 7,
                                                "HapticsABTestEnabled": {}, "ShaderWarmupEnabled": false}})");
  Files::Replace(texts / "settings/2.json", R"({"applicationSettings": {"HapticsBusGainDb": 2}})");
  Files::Replace(texts / "features/config_levels.json", R"({"LevelProgressionSettings": {
      "testCases": ["only"], "activeAbTestCase": -7, "endOfContentLevelGenerationConfig": {"RandSeed": 77}}})");
  Launch();
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("Settings override")));
  EXPECT_EQ(Settings::Application().PurchaseTimeoutInSeconds, 7);
  EXPECT_TRUE(Settings::Application().ShaderWarmupEnabled);
  EXPECT_EQ(Settings::Application().HapticsBusGainDb, 2);

  // Taken before the override and read after it, so the settings must be changed in place and not
  // replaced by new objects.
  const auto& levels = Settings::LevelProgression();
  const auto& nested = levels.endOfContentLevelGenerationConfig;
  int applied = 0;
  for (const char* name : {"config_levels", "config_unknown", "../settings/2"}) {
    Services::CoroutineRunner().StartCoroutine(
        Services::SettingsService().TryToOverrideConfigByName(name, "payload", [&] { ++applied; }));
  }
  Step(10);
  // Only config_levels counts: one name has no file, and the other points out of the features
  // folder.
  EXPECT_EQ(applied, 1);
  EXPECT_THAT(levels.testCases, ElementsAre("only"));
  EXPECT_EQ(levels.ActiveAbTestCase(), -7);
  EXPECT_EQ(nested.RandSeed, 77);
}

TEST_F(PlayerData, OverridesThatComeTooLateServeTheNextStart) {
  PlayToLevelFive();
  Files::Replace(SdkFile("server/settings/late.json"), R"({"ApplicationSettings": {"HapticsBusGainDb": 5}})");
  // The answer takes longer than the start waits for it, so this run keeps its old gain and the
  // next one, offline, has the new.
  Control().Inject(getSettings, {.slowFrames = 240});
  Launch();
  Step(120);
  EXPECT_NE(Settings::Application().HapticsBusGainDb, 5);
  Quit();
  Launch({"-simulateOffline"});
  EXPECT_EQ(Settings::Application().HapticsBusGainDb, 5);
}

TEST_F(PlayerData, AnExperimentsCaseComesAfterARetryAndIsInForceAtTheNextStart) {
  PlayToLevelFive();
  Files::Replace(SdkFile("server/settings/ab.json"),
                 R"({"ABTestSettings": {"ExperimentNamesAppend": ["Gameplay-NewFTUE"]},
      "LevelProgressionSettings": {"levelsByTestCase": [{}, {}]}})");
  Control().Inject("ab_test.fetch_assignments", {.fails = true, .times = 1});
  Launch();
  Control().Command("ab_test.assign", "Gameplay-NewFTUE=1");
  EXPECT_EQ(Settings::LevelProgression().ActiveAbTestCase(), -1);
  Await("the second fetch", [] { return Services::ABTestService().Case("Gameplay-NewFTUE") == 1; }, 11);
  EXPECT_EQ(Settings::LevelProgression().ActiveAbTestCase(), 1);

  Quit();
  Launch({"-simulateOffline"});
  EXPECT_EQ(levels::SetupGameplayNewFtue::Instance()->TryGetEnergyOverride("Postcards.Waikiki", "RozazFish"), 3);
  // Disposed, the service must not fetch again: the 11 below is as long as the wait in which the
  // retry came above.
  Services::ABTestService().Dispose();
  Control().StartRecording();
  TestWorld::Run(11);
  EXPECT_THAT(sdk::CallsTo("ab_test.fetch_assignments"), IsEmpty());
}

}  // namespace
}  // namespace app
