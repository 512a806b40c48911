/*
 * Runs the save service, the migration and the making of a send against save files and
 * preferences, and checks what is left in them. A restart is played by making another
 * PlayerDataService, which begins with an empty cache. Where a check must see the file and not the
 * cached value, it uses ForceFetchLocalData, Files or SaveSteps. Older saves are made by writing
 * files by hand or by forcing a version into PlayerApplicationData.
 */
#include <gmock/gmock.h>

#include "base/json.h"
#include "engine/platform/app.h"
#include "engine/platform/files.h"
#include "engine/platform/preferences.h"
#include "engine_support/testing/game_fixture.h"
#include "framework/persistence/save_together.h"
#include "player_data/api/all_player_data_dto.h"
#include "player_data/api/backend_api_provider.h"
#include "player_data/remote/settings_service.h"
#include "player_data/saves/app_state_detection_service.h"
#include "player_data/saves/modification_tracking.h"
#include "player_data/saves/ostrel_json_serializer.h"
#include "player_data/saves/player_data_migration_service.h"
#include "player_data/saves/player_data_service.h"
#include "player_data/sync/fresh_saves.h"
#include "player_data/sync/send_to_backend_worker.h"
#include "sdk/host/ystra_identity_provider.h"

namespace player_data {
namespace {

using engine::Files;
using engine::Preferences;
using framework::SaveSteps;
using namespace testing;

class Saves : public engine_support::GameTest {
 protected:
  static Files::Path FileOf(const std::string& name) { return PlayerDataService::GetSaveFilePathForType(name); }

  template <class T>
  T& Saved() {
    return service.GetPersistedData<T>().Value();
  }
  AppStateDetectionService DetectAppState() { return {context, service.GetPersistedData<AppStateDetectionUserData>()}; }
  void MigrateFrom(int32_t version) {
    // A forced write leaves no mark, so a mark on PlayerApplicationData can only come from the
    // migration raising the version.
    service.ForceOverrideLocalData(PlayerApplicationData{.dataVersion = version});
    // Called directly and not through Initialize, so no inventory service is needed.
    PlayerDataMigrationService(service, DetectAppState()).DoMigrationIfNeeded();
  }

  OstrelJsonSerializer serializer;
  // Declared after the serializer because it is constructed from it, and members are made in the
  // order of their declaration.
  PlayerDataService service{serializer};
};

TEST_F(Saves, OnlyOrdinaryWritesOfRecordsThatAreNotClientOnlyMakeThemDirty) {
  EXPECT_EQ(Saved<PlayerApplicationData>().dataVersion, 3);
  // Reading a default must not save it.
  EXPECT_THAT(Files::List(PlayerDataService::SaveFilesRootFolderPath()), IsEmpty());
  service.GetPersistedData<LocalOverridesData>().Save();
  EXPECT_TRUE(Files::Exists(FileOf("LocalOverridesData" + engine::App::Version())));
  service.ForceOverrideLocalData(PlayerCustomizationData{.Name = "Ada"});
  EXPECT_EQ(service.GetPlayerName(), "Ada");
  service.GetPersistedData<PlayerCustomizationData>().Delete();
  // Three kinds of change have gone before: an ordinary save of a client-only record, a forced
  // write and a deletion. None may leave a mark.
  EXPECT_FALSE(Saved<ModifiedPersisterData>().IsAnythingDirty());

  service.SetPlayerAvatarId(2);
  service.SetPlayerSelectedCardBackId(-1);
  // Two writes of the same record leave its name in the list once. The marks are read from the
  // file, which shows that they were saved as well.
  EXPECT_THAT(service.ForceFetchLocalData<ModifiedPersisterData>()->Dirty(), ElementsAre("PlayerCustomizationData"));
  EXPECT_EQ(service.ForceFetchLocalData<PlayerCustomizationData>()->SelectedCardBackId, -1);
}

TEST_F(Saves, ASecondDamagedFileDoesNotReplaceTheFirst) {
  const std::string file = FileOf("PlayerCustomizationData");
  for (const char* damage : {"first", "second"}) {
    Files::Replace(file, damage);
    // Each round needs a new service, since the cache of an earlier one could answer without
    // reading the damaged file. "YOU" is the default name.
    EXPECT_EQ(PlayerDataService(serializer).GetPlayerName(), "YOU");
    EXPECT_THAT(TakeErrors(), Contains(HasSubstr("is damaged, and is kept as")));
  }
  EXPECT_EQ(Files::Read(file + ".damaged"), "first");
  EXPECT_EQ(Files::Read(file + ".damaged2"), "second");
}

TEST_F(Saves, VersionZeroIsWipedAndAnUnknownVersionIsLeftAlone) {
  service.SetPlayerName("Ada");
  Preferences::Set("Volume", 1);
  // The steps start from 0, 1 and 2, so 7 matches none and both the version and the name stay.
  MigrateFrom(7);
  EXPECT_EQ(Saved<PlayerApplicationData>().dataVersion, 7);
  EXPECT_EQ(service.GetPlayerName(), "Ada");
  MigrateFrom(0);
  // The wipe alone leads to 1, and the two later steps go on from there to 3.
  EXPECT_EQ(Saved<PlayerApplicationData>().dataVersion, 3);
  EXPECT_EQ(service.GetPlayerName(), "YOU");
  EXPECT_FALSE(Preferences::Has("Volume"));
}

TEST_F(Saves, VersionOneGetsItsRecordsSentAndKeepsItsNewestOverrides) {
  Files::Replace(FileOf("QuestsUserData"), "{}");
  Files::Replace(FileOf("LevelProgressionData"), "{}");
  // Blank text counts as no save, so this name must be missing from the marks below.
  Files::Replace(FileOf("PlayerFtueData"), " ");
  Files::Replace(FileOf("PlayerSettingsCacheData1.9.0"), R"({"CachedJsonOverrides": ["older"]})");
  // As text "1.10.2" would sort before "1.9.0", so this pair shows that the parts are compared as
  // numbers.
  Files::Replace(FileOf("PlayerSettingsCacheData1.10.2"), R"({"CachedJsonOverrides": ["newer"]})");
  MigrateFrom(1);
  // The order is that of the migration's own list and not that in which the files were written.
  // PlayerApplicationData comes last, as the raised version is saved after the step has made its
  // marks.
  EXPECT_THAT(Saved<ModifiedPersisterData>().Dirty(),
              ElementsAre("LevelProgressionData", "QuestsUserData", "PlayerApplicationData"));
  MigrateFrom(2);
  EXPECT_THAT(Saved<PlayerSettingsCacheData>().CachedJsonOverrides, ElementsAre("newer"));
}

TEST_F(Saves, WhatAnAccountHasOnThisDeviceIsPutAsideAsItWasLastSavedUnlessTheAccountIsDeleted) {
  const Files::Path owed = FileOf("OwedRewardsData");
  const auto change = [this](int64_t from, int64_t to, bool isLastDeleted = false) {
    // Tells of a change of account from one id to another. The service made next acts on it in its
    // constructor, and is not used for anything else.
    service.GetPersistedData<sdk::IdentityUserData>().Update(sdk::IdentityUserData{{}, true, from, to, isLastDeleted});
    const PlayerDataService afterTheRestart(serializer);
  };
  const Files::Path refusing[] = {owed.string() + ".tmp", owed.parent_path() / "unfinished.step.tmp"};
  // A directory that isn't empty stands at each of these paths, so no file can be written there.
  // The first two changes of account must work all the same.
  for (const Files::Path& file : refusing) std::filesystem::create_directories(file / "in its way");
  SaveSteps::Save(owed, "of the first");
  const std::string coinGift = "OneTimeCoinGiftClaimed";
  // The value is 0 because the checks ask only whether the key is there.
  Preferences::Set(coinGift, 0);
  change(1, 2);
  EXPECT_EQ(SaveSteps::Read(owed), std::nullopt);
  EXPECT_FALSE(Preferences::Has(coinGift));
  change(2, 1);
  // Account 1 is back, and finds again what was put aside when it was left.
  EXPECT_EQ(SaveSteps::Read(owed), "of the first");
  EXPECT_TRUE(Preferences::Has(coinGift));
  for (const Files::Path& file : refusing) Files::Delete(file);
  TakeErrors();

  // The same change as before, but account 1 is now said to be deleted. Its record must be gone
  // even after the return to 1 below.
  change(1, 3, true);
  EXPECT_EQ(SaveSteps::Read(owed), std::nullopt);
  change(3, 1);
  EXPECT_EQ(SaveSteps::Read(owed), std::nullopt);
}

TEST_F(Saves, OnlyTheFirstRunAfterAnUpdateForgetsTheOldContentOverrides) {
  // This one has the content settings too, but not as the first key, so it must stay.
  const std::string kept = R"({"ShopSettings": {}, "addressableSettings": {}})";
  // The first override has spaces around its brace and the last has the capital spelling. The one
  // to keep stands between them, so removing its neighbours must not make the loop skip or drop
  // it.
  const PlayerSettingsCacheData cache{{}, {R"( { "addressableSettings": {}})", kept, R"({"AddressableSettings": {}})"}};
  // An earlier version is stored, so the first detection finds an update. The second pass runs on
  // the same version and finds none.
  service.ForceOverrideLocalData(AppStateDetectionUserData{{}, "0.9.0", "0.9.0"});
  for (const bool isFirstRun : {true, false}) {
    // The cache is put back whole for each pass, so the second pass has obsolete overrides too and
    // must leave them alone.
    service.ForceOverrideLocalData(cache);
    Preferences::Set("CatalogId", "old");
    const AppStateDetectionService appState = DetectAppState();
    const PlayerDataMigrationService migration(service, appState);
    context.Publish(RemoteSettingsOverridesReceivedEvent{});

    EXPECT_EQ(appState.IsFirstRunAfterUpdate(), isFirstRun);
    EXPECT_EQ(appState.AreWeUsingOldOverrides(), isFirstRun);
    EXPECT_EQ(Saved<PlayerSettingsCacheData>().CachedJsonOverrides,
              isFirstRun ? std::vector{kept} : cache.CachedJsonOverrides);
    // The two must differ: the id is gone after the first pass and still there after the second.
    EXPECT_NE(Preferences::Has("CatalogId"), isFirstRun);
  }
}

TEST_F(Saves, ASendCarriesTheNamedSectionsAndTheTwoEmptyLists) {
  // The quotes in the name show that text is escaped in the JSON.
  service.SetPlayerName("A \"B\"");
  BackendAPIProvider apis;
  const FreshSaves fresh(service);
  AllPlayerDataDto record = SendToBackendWorker(service, apis, fresh).CreateAllPlayerData({"PlayerCustomizationData"});
  record.starTournamentUserDataDto = StarTournamentUserDataDto{.tournamentState = TournamentStateType::ONGOING};
  // Sections without a value are left out, whereas the two lists are written even when empty.
  // Members left at zero are written too, and the state goes out by its name.
  EXPECT_EQ(base::ToJson(record, base::serverJson),
            R"({"playerCustomizationDataDto":{"name":"A \"B\"","avatarId":0,"selectedCardBackId":0},)"
            R"("starTournamentUserDataDto":{"tournamentId":0,"tournamentStartSecond":0,"tournamentLengthSeconds":0,)"
            R"("seed":0,"tournamentState":"ONGOING"},"bubbleGumPlayerDataDtoList":[],"teamLocalUserDataDtoList":[]})");

  // The key is all in capitals, so this passes only if names are matched without regard to case.
  const auto fetched =
      base::FromJson<AllPlayerDataDto>(R"({"PLAYERAREAPROGRESSDATADTO": {"areaIndex": 2}})", base::serverJson);
  EXPECT_EQ(fetched.playerAreaProgressDataDto.value().areaIndex, 2);
  // A member missing from the JSON stays without a value.
  EXPECT_FALSE(fetched.playerAreaProgressDataDto->completedTasks);
}

}  // namespace
}  // namespace player_data
