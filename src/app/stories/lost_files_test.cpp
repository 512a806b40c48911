/*
 * Damages or removes saved files between runs of the game and checks that the player stands where
 * he stood. The tests start from a game that has been sent in full and closed, change the files or
 * the account, launch again and compare level, coins and undos. What is lost on the device can
 * then come back from the server's copy, and the other way round. The last tests change accounts,
 * two of them killing the game before it can react.
 */
#include <gmock/gmock.h>

#include "app/testing/scripted_player.h"
#include "base/random.h"
#include "contracts/hud/destinations.h"
#include "economy/payments/payments.h"
#include "engine/platform/files.h"
#include "player_data/sync/player_data_sync_service.h"
#include "sdk/host/identity_provider.h"
#include "sdk/testing/sdk_fixture.h"

namespace app {
namespace {

using engine::Files;
using rules::ItemType;
using testing::ElementsAre;

class LostFiles : public Story {
 protected:
  static Files::Path SdkFile(const std::string& name) { return Files::Data() / "ystra/nonSynced" / name; }
  static std::vector<int64_t> Standing() { return {LevelOrdinal(), Coins(), Owned(ItemType::Undo)}; }

  void CloseWhenAllIsSent() {
    // Quitting with unsent changes would leave the server's copy behind the device's, and the
    // tests could not tell a failed recovery from a late send.
    Await("the send", [] { return !Services::PlayerDataSync().IsAnythingDirty(); });
    Quit();
  }

  void ComeToLevelThirty() {
    StartAtHome(30, {.coins = 12'345, .items = {{ItemType::Undo, 7}}});
    CloseWhenAllIsSent();
  }

  // Each file in turn is deleted, cut in half and filled with noise.
  void DamageEach(const std::function<bool(const Files::Path&)>& isChosen) {
    StartInLevel(29, {.items = {{ItemType::Undo, 7}}});
    PlayToTheWin();
    CollectTheRewards();
    Run(5);
    const std::vector<int64_t> standing = Standing();
    CloseWhenAllIsSent();
    const Files::Path intact = Folder() / "intact";
    std::filesystem::copy(Files::Data(), intact, std::filesystem::copy_options::recursive);

    int damaged = 0;
    for (const Files::Path& file : Files::List(Files::Data(), true)) {
      if (!isChosen(file)) continue;
      // Read from the untouched copy, as the turn before has left the live folder changed.
      const std::string bytes = *Files::Read(intact / file.lexically_relative(Files::Data()));
      const std::optional<std::string> damages[] = {std::nullopt, bytes.substr(0, bytes.size() / 2),
                                                    Noise(bytes.size())};
      for (const auto& damage : damages) {
        SCOPED_TRACE(fmt::format("{}, damage {}", file.filename().string(), &damage - damages));
        // The whole folder is put back, because a launch after damage may have rewritten other
        // files too.
        Files::Delete(Files::Data());
        std::filesystem::copy(intact, Files::Data(), std::filesystem::copy_options::recursive);
        // An empty file still gives a value here, so it is replaced by nothing and not deleted;
        // the empty optional alone means deletion.
        damage ? Files::Replace(file, *damage) : Files::Delete(file);
        Launch();
        Run(0.5f);
        EXPECT_EQ(Standing(), standing);
        Quit();
        // Complaints about the damage are expected and dropped; the standing is what counts.
        TakeErrors();
      }
      ++damaged;
    }
    // A filter that matches no file would otherwise pass without testing anything.
    EXPECT_GE(damaged, 4);
  }

 private:
  std::string Noise(size_t length) {
    std::string noise;
    while (noise.size() < length) noise.push_back(static_cast<char>(random.Next(256)));
    return noise;
  }

  base::Random random{5};
};

using LongFiles = LostFiles;

TEST_F(LostFiles, NeitherDatabaseNorTheAccountsNoteNorTheLevelsSaveIsNeeded) {
  DamageEach([](const Files::Path& file) {
    return file.extension() == ".sqlite" || file.stem() == "account" || file.stem() == "LevelProgressionData";
  });
}

// The second name for the fixture makes this a suite of its own, which a test filter can leave
// out.
TEST_F(LongFiles, NoSingleFileIsNeeded) {
  DamageEach([](const Files::Path&) { return true; });
}

TEST_F(LostFiles, AfterTheServersLossTheDeviceSignsUpAgainAndSendsAllThatItHas) {
  ComeToLevelThirty();
  Files::Delete(SdkFile("server.sqlite"));
  Launch();
  CloseWhenAllIsSent();
  // With the ledger and the level save gone from the device, the standing has to come from what
  // was sent again above, which proves that the sending was complete.
  Files::Delete(SdkFile("sdk.sqlite"));
  Files::Delete(Files::Data() / "PlayerData/LevelProgressionData.json");
  Launch();
  EXPECT_THAT(Standing(), ElementsAre(30, 12'345, 7));
}

TEST_F(LostFiles, WhatIsEarnedOfflineAfterTheLedgersLossIsAddedToTheCopyOnce) {
  ComeToLevelThirty();
  Files::Delete(SdkFile("sdk.sqlite"));
  Launch({"-simulateOffline"});
  Give(ItemType::Coins, 100);
  for (int start = 0; start < 2; ++start) {
    Kill();
    Launch();
    // 12,345 + 100 = 12,445 after both launches. Adding the offline coins a second time would give
    // 12,545.
    EXPECT_THAT(Standing(), ElementsAre(30, 12'445, 7));
  }
}

TEST_F(LostFiles, EachAccountHasCoinsAndOwedRewardsOfItsOwn) {
  ComeToLevelThirty();
  Launch();
  const int64_t first = Services::Identity().GetCoreUserId();
  const auto owe = [](const std::string& details) { economy::Owe({"Prize", {}, {}, details}, economy::noMark); };
  const auto owed = [] {
    std::vector<std::string> all;
    for (const economy::OwedReward& each : economy::AllOwed("Prize")) all.push_back(each.details);
    return all;
  };
  owe("of the first");
  const auto logInAs = [](int64_t user) {
    sdk::Control().Command("identity.switch_user", std::to_string(user));
    // The old scene is still there right after the command, so waiting for a scene alone would end
    // too early.
    Await("the restart to begin", [] { return !ShowsAScene(); });
    Await("the restart to end", ShowsAScene);
  };
  logInAs(first + 1);
  EXPECT_EQ(LevelOrdinal(), 1);
  EXPECT_EQ(Owned(ItemType::Undo), 0);
  EXPECT_THAT(owed(), ElementsAre());
  Give(ItemType::Coins, 5);
  owe("of the second");
  logInAs(first);
  EXPECT_THAT(Standing(), ElementsAre(30, 12'345, 7));
  EXPECT_THAT(owed(), ElementsAre("of the first"));
  economy::Settle(economy::FindOwed("Prize").value(), economy::noMark);
  logInAs(first + 1);
  EXPECT_THAT(owed(), ElementsAre("of the second"));
  logInAs(first);
  EXPECT_THAT(owed(), ElementsAre());
}

TEST_F(LostFiles, AKillBeforeTheGameHearsOfAnotherAccountMixesNoGames) {
  ComeToLevelThirty();
  Launch();
  const int64_t first = Services::Identity().GetCoreUserId();
  for (const int64_t user : {first + 1, first}) {
    sdk::Control().Command("identity.switch_user", std::to_string(user));
    // The kill follows the switch at once, so the next launch has to notice that the saves on disk
    // belong to another account.
    Kill();
    BeginLaunch();
    Await("a game", ShowsAScene);
    EXPECT_EQ(Services::Identity().GetCoreUserId(), user);
    EXPECT_EQ(LevelOrdinal(), user == first ? 30 : 1);
    EXPECT_EQ(Owned(ItemType::Undo), user == first ? 7 : 0);
  }
  EXPECT_THAT(Standing(), ElementsAre(30, 12'345, 7));
}

TEST_F(LostFiles, AKillBeforeTheGameHearsOfTheAccountsDeletionKeepsNoneOfItsSaves) {
  ComeToLevelThirty();
  Launch();
  Services::GetService<hud::IHelpPages>().TriggerRTBF({});
  sdk::Control().Command("identity.start_over");
  Kill();
  BeginLaunch();
  Await("a game", ShowsAScene);
  EXPECT_EQ(LevelOrdinal(), 1);
  for (const Files::Path& file : Files::List(Files::Data() / "PlayerData")) EXPECT_EQ(file.extension(), ".json");
}

}  // namespace
}  // namespace app
