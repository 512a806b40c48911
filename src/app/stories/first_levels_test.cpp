#include <gmock/gmock.h>

#include "app/testing/scripted_player.h"
#include "contracts/economy/inventory_service.h"
#include "economy/settings/economy_settings.h"

namespace app {
namespace {

class FirstLevels : public Story {
 protected:
  // Every start of the game has a bus of its own.
  void KeepTheBooks() {
    bookkeeping = Services::EventBus().Listen<economy::InventoryItemUpdatedEvent>([this](const auto& change) {
      if (change.ItemType == rules::ItemType::Coins && change.TrackingData) booked += change.Delta;
    });
  }

  void WinAndGoHome() {
    const int32_t level = LevelOrdinal();
    const int64_t coins = Coins();
    EXPECT_TRUE(PlayOn()) << "Level " << level;
    CollectTheRewards();
    EXPECT_EQ(LevelOrdinal(), level + 1);
    EXPECT_GT(Coins(), coins);
  }

  int64_t booked = 0;
  base::Subscription bookkeeping;
};

TEST_F(FirstLevels, ANewPlayerWinsThreeWithRestartsInBetweenAndLosesNoCoin) {
  Launch();
  WaitForTheDeal();
  booked = Settings::Economy().startingBalance;
  EXPECT_EQ(Coins(), booked);
  KeepTheBooks();
  WinAndGoHome();

  RestartInPlace();
  KeepTheBooks();
  WaitForHome();
  PlayTheNextLevel();
  WinAndGoHome();

  Quit();
  Launch();
  KeepTheBooks();
  WaitForHome();
  PlayTheNextLevel();
  WinAndGoHome();

  EXPECT_EQ(LevelOrdinal(), 4);
  EXPECT_EQ(Coins(), booked);
}

}  // namespace
}  // namespace app
