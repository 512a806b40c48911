/*
 * Plays whole games against a controllable store and checks that purchases, deliveries and
 * boosters are granted once, whatever interrupts them. Event listeners copy the data folder at
 * chosen moments; each copy is later put in place of the real folder and the game launched on it,
 * as if the process had died there. Other tests restart during slow store calls, quit in early
 * frames or launch on mangled catalogs, and then compare balances.
 */
#include <gmock/gmock.h>

#include "app/testing/scripted_player.h"
#include "contracts/economy/inventory_service.h"
#include "contracts/economy/shop_events.h"
#include "contracts/economy/shop_service.h"
#include "contracts/economy/time_limited_boosters_service.h"
#include "contracts/levels/level_progression_service.h"
#include "contracts/scenes/application_events.h"
#include "economy/inventory/currency_balance_service.h"
#include "economy/payments/payments.h"
#include "engine/platform/files.h"
#include "native/commerce/catalog_files.h"
#include "sdk/sheet_door.h"
#include "sdk/testing/sdk_fixture.h"
#include "ui/popups/error_popup.h"
#include "ui/popups/popup_manager.h"

namespace app {
namespace {

using engine::Files;
using rules::ItemType;
using sdk::Control;
using testing::ElementsAre;

class EconomyOfTheGame : public Story {
 protected:
  void OpenTheShop() {
    // The expected sums below build on these 1000 coins. The sheet's answer is set in advance, so
    // a purchase does not wait for a player.
    StartAtHome(5, {.coins = 1000});
    sdk::Sheets().AlwaysAnswer("Buy");
    Await("the shop", [] { return Services::Shop().IsShopAvailable(); });
  }

  // Keeps the data folder as a kill would leave it in the middle of each such event.
  template <class Event>
  base::Subscription KeepMomentsOf() {
    return Services::EventBus().Listen<Event>([this](const Event&) {
      // The count before the push names the copy, so copies from several listeners are numbered in
      // the order of their events.
      moments.push_back(Folder() / std::to_string(moments.size()));
      std::filesystem::copy(Files::Data(), moments.back(), std::filesystem::copy_options::recursive);
    });
  }

  // Quits before it swaps the folders, so that the old run writes nothing into the restored one.
  // The rename uses the copy up, so a moment serves once.
  void StartAgainFrom(const Files::Path& moment) {
    Quit();
    Files::Delete(Files::Data());
    std::filesystem::rename(moment, Files::Data());
    Launch();
    Run(4);
  }

  static std::vector<int64_t> Belongings() { return {Coins(), Owned(ItemType::Undo), Owned(ItemType::WildCard)}; }

  std::vector<Files::Path> moments;
};

TEST_F(EconomyOfTheGame, APaidBundleIsGivenWholeAndOnceWhereverAKillFallsAfterItsCommit) {
  OpenTheShop();
  {
    // The listeners end with this block. The launches below may publish such events too, and a
    // push into moments would invalidate the loop over it.
    const auto beforeTheGrant = KeepMomentsOf<economy::EndedPurchaseEvent>();
    const auto afterEachItem = KeepMomentsOf<economy::InventoryItemUpdatedEvent>();
    const auto afterTheGrant = KeepMomentsOf<economy::CloseShopPopupEvent>();
    const auto purchase = Services::Shop().Purchase("PQXBundlePack1");
    Await("the purchase", [&] { return purchase.IsDone(); });
  }
  ASSERT_EQ(moments.size(), 5u);
  for (const Files::Path& moment : moments) {
    StartAgainFrom(moment);
    // 1000 + 4000 coins and 3 Undo, the same from all five copies.
    EXPECT_THAT(Belongings(), ElementsAre(5000, 3, 0)) << moment;
  }
}

TEST_F(EconomyOfTheGame, ADeliveryIsGivenOnceWhereverAKillFallsBeforeItIsDeleted) {
  OpenTheShop();
  {
    const auto afterEachItem = KeepMomentsOf<economy::InventoryItemUpdatedEvent>();
    Control().Command("item_deliverer.send", "110001*100 110004*2 110001*30");
    Services::EventBus().Publish(scenes::ApplicationFocusEvent{true});
    Run(1);
  }
  ASSERT_EQ(moments.size(), 3u);
  for (const Files::Path& moment : moments) {
    StartAgainFrom(moment);
    // 1000 + 100 + 30 coins: two parts of one delivery name the same item, and both must count,
    // once each.
    EXPECT_THAT(Belongings(), ElementsAre(1130, 2, 0)) << moment;
  }
}

TEST_F(EconomyOfTheGame, AKillAsATimeLimitedBoosterStartsDoesNotGiveItAgain) {
  StartAtHome(43);
  const auto expiration = [] {
    return Services::TimeLimitedBoostersService().GetExpirationTime(economy::TimeLimitedBooster::FreeEntry);
  };
  base::Subscription afterEachStart = KeepMomentsOf<economy::TimeLimitedBoosterActivatedEvent>();
  economy::Grant({.Rewards = {{ItemType::FreeEntryTLB1, 1}, {ItemType::FreeEntryTLB2, 1}}},
                 rules::ItemTransactionContext::Empty(), economy::noMark);
  afterEachStart = {};
  // The end as the uninterrupted game has it; a booster granted twice would move it further away.
  const base::DateTime end = expiration();
  ASSERT_EQ(moments.size(), 2u);
  for (const Files::Path& moment : moments) {
    StartAgainFrom(moment);
    // A booster that the kill has cut off starts some seconds later, with the game.
    EXPECT_NEAR((expiration() - end).TotalSeconds(), 0, 10) << moment;
  }
}

TEST_F(EconomyOfTheGame, ARestartInPlaceWhileTheStoreIsSlowGivesThePurchaseOnce) {
  OpenTheShop();
  int64_t expected = Coins();
  for (const char* call : {"store.purchase", "store.commit"}) {
    // One answer comes while the game is being taken down, and one would come after that.
    for (const int frames : {90, 600}) {
      Control().Inject(call, {.slowFrames = frames, .times = 1});
      // Not awaited: the restart has to fall while the store's answer is still out.
      Services::Shop().Purchase("PQXHCPack1");
      RestartInPlace();
      Run(4);
      // The macro evaluates its arguments once, so expected goes 3000, 5000, 7000, 9000 over the
      // four passes.
      EXPECT_EQ(Coins(), expected += 2000) << call << " " << frames;
    }
  }
}

TEST_F(EconomyOfTheGame, TheGameCanBeClosedInAnyFrameOfItsStart) {
  OpenTheShop();
  for (int frames = 1; frames < 20; ++frames) {
    // Closes the launch of the pass before, so the starts are cut after 1 to 19 frames; the Quit
    // below the loop closes the last.
    Quit();
    BeginLaunch({});
    Step(frames);
  }
  Quit();
  Launch();
  EXPECT_EQ(Coins(), 1000);
  EXPECT_EQ(LevelOrdinal(), 5);
}

TEST_F(EconomyOfTheGame, ALevelCanBeEnteredWhateverTheCatalogSaysAndThatNeverPays) {
  const std::string shipped = native::CatalogFiles::Read(Files::Shipped() / "catalog").Joined();
  // A text like k=5 becomes k=x5, no number, or k=-5, and k*5 becomes k*-5.
  const std::string catalogs[] = {"", base::ReplaceAll(shipped, "=", "=x"), base::ReplaceAll(shipped, "=", "=-"),
                                  base::ReplaceAll(shipped, "*", "*-")};
  OpenTheShop();
  for (const std::string& catalog : catalogs) {
    SCOPED_TRACE(&catalog - catalogs);
    Services::LevelProgression().SetCurrentLevel(30);
    Control().Command("catalog.publish", catalog);
    Quit();
    Launch();
    if (auto* watcher = Services::TryGetService<ui::ErrorPopupWatcherService>()) watcher->Deactivate();
    ui::PopupManager::Instance().CloseAll();
    Run(1);
    const int64_t before = Coins();
    PlayTheNextLevel();
    // Entering a level may cost coins, but no broken price or amount may turn that into a gain.
    EXPECT_LE(Coins(), before);
    TakeErrors();
  }
}

TEST_F(EconomyOfTheGame, TheBreakdownOfTheCoinsIsKeptWhenTheServerFailsLater) {
  Launch();
  // The first pass stores 30; the second request fails and must leave that value in place.
  for (const bool isAnswered : {true, false}) {
    Control().Inject("OstrelAppHardCurrencyBreakdownApi.getBalance",
                     {.fails = !isAnswered, .result = R"({"paidHardCurrency": 30, "freeHardCurrency": 12})"});
    const auto request = Services::CurrencyBalance().GetBalance();
    Await("the answer", [&] { return request.IsDone(); });
    EXPECT_EQ(request.IsSuccess(), isAnswered);
    EXPECT_EQ(Services::CurrencyBalance().GetBalancePersistedData().paidHardCurrency, 30);
  }
}

}  // namespace
}  // namespace app
