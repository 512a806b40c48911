#include "stand_ins/sdk/commerce/ledger.h"

#include <gmock/gmock.h>

#include "base/digest.h"
#include "stand_ins/sdk/world.h"
#include "stand_ins/server/players.h"

namespace stand_ins {
namespace {

namespace fs = std::filesystem;

constexpr int64_t coins = 110001;
constexpr int64_t user = 77;

class LedgerTest : public testing::Test {
 protected:
  LedgerTest() {
    fs::create_directories(folder);
    Restart();
    Players(world->GameServer().Db()).Create(user);
  }
  ~LedgerTest() override {
    world.reset();
    fs::remove_all(folder);
  }

  void Restart(const char* lostFile = nullptr) {
    world.reset();
    if (lostFile) fs::remove(folder / lostFile);
    world = std::make_unique<World>();
    world->folders.nonSynced = folder;
  }

  const fs::path folder = fs::temp_directory_path() / base::NewGuid();
  std::unique_ptr<World> world;
};

TEST_F(LedgerTest, RowsFromBeforeTheyHadUsersGoToTheDevicesAccountAndItsCopy) {
  for (const char* statement :
       {"CREATE TABLE balances (item INTEGER PRIMARY KEY, balance INTEGER CHECK (balance >= 0))",
        "CREATE TABLE orders (id TEXT PRIMARY KEY, sku TEXT, user_data TEXT, outcome INTEGER)",
        "INSERT INTO balances VALUES (110001, 900)", "INSERT INTO orders VALUES ('paid', 'sku', NULL, 0)"}) {
    world->Db().Execute(statement);
  }
  world->Db().Set("identity.coreUserId", std::to_string(user));
  for (const char* lostFile : {"nothing", "nothing", "sdk.sqlite"}) {
    Restart(lostFile);
    EXPECT_EQ(Ledger(*world).Balance(coins), 900u);
    EXPECT_EQ(world->Db().Query("SELECT id FROM orders WHERE user = ? AND user_data IS NULL", {user}).size(), 1u);
  }
}

TEST_F(LedgerTest, TheServerTellsPaidCoinsFromFreeOnesWhichGoFirstAndShowsThemToWhoeverBoughtAny) {
  bool isBreakdownShown = true;
  const auto afterChanging = [&](int64_t delta, int64_t transactionType) {
    Ledger(*world).Change(coins, delta, {.TransactionType = transactionType});
    world->SynchronizeAccount();
    const auto answer =
        base::JsonValue::Parse(world->GameServer().Call("OstrelAppHardCurrencyBreakdownApi.getBalance", "[]", {user}));
    isBreakdownShown = answer["showPaidHardCurrency"].AsBool();
    return std::vector{answer["paidHardCurrency"].AsInteger(), answer["freeHardCurrency"].AsInteger()};
  };
  Ledger(*world).Change(coins, 100, {});
  world->DeviceAccount().Remember(user);
  EXPECT_THAT(afterChanging(0, 240000), testing::ElementsAre(0, 100));
  EXPECT_FALSE(isBreakdownShown);
  EXPECT_THAT(afterChanging(500, 300), testing::ElementsAre(500, 100));
  EXPECT_THAT(afterChanging(-60, 240001), testing::ElementsAre(500, 40));
  EXPECT_THAT(afterChanging(-140, 240001), testing::ElementsAre(400, 0));
  EXPECT_THAT(afterChanging(30, 240000), testing::ElementsAre(400, 30));
  EXPECT_THAT(afterChanging(-430, 240001), testing::ElementsAre(0, 0));
  EXPECT_TRUE(isBreakdownShown);
}

}  // namespace
}  // namespace stand_ins
