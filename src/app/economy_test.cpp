#include "app/testing/running_game.h"
#include "contracts/economy/inventory_service.h"
#include "contracts/economy/shop_service.h"

namespace app {
namespace {

using EconomyOfTheGame = RunningGameTest;

TEST_F(EconomyOfTheGame, BoughtCoinsSurviveAKill) {
  Launch();
  Await("the shop", [] { return Services::Shop().IsShopAvailable(); });
  const uint32_t before = Services::Inventory().GetCoinsRealBalance();
  const auto purchase = Services::Shop().Purchase("PQXHCPack1");
  Await("the purchase", [&] { return purchase.IsDone(); });
  Kill();
  Launch();
  RunningGame::Run(5);
  EXPECT_EQ(Services::Inventory().GetCoinsRealBalance(), before + 2000);
}

}  // namespace
}  // namespace app
