#include <gmock/gmock.h>

#include <set>

#include "contracts/economy/catalog_service.h"
#include "contracts/economy/shop_events.h"
#include "contracts/rewards/periodic_reward_service.h"
#include "engine/platform/files.h"
#include "engine/widgets/scroll_view.h"
#include "features/shop/purchased_products.h"
#include "features/shop/screen/shop_popup.h"
#include "features/shop/testing/shopper.h"
#include "framework/flows/action_flow.h"
#include "rewards/boosters/booster_service.h"
#include "rewards/coins/out_of_coins_popup_controller.h"
#include "rewards/win/level_win_popup_controller.h"
#include "sdk/testing/sdk_fixture.h"
#include "ui/controls/state_root.h"
#include "ui/popups/generic_popups.h"

namespace shop {
namespace {

using rules::ItemType;
using testing::ElementsAre;

class TheShop : public ShopVisit<app::Story> {
 protected:
  static bool IsShown(std::string_view node) {
    const auto found = ui::PopupManager::Instance().Find<ShopPopup>()->Owner().Find(node);
    return found && found->IsActiveInTree();
  }

  static bool IsSelected(std::string_view tab) {
    return engine::SceneObject::FindNamed(tab)->Get<ui::StateRoot>()->State() == "Selected";
  }

  static bool IsOutOfCoinsAfterLeaving() {
    Tap("ShopPopup/CloseButton");
    const bool isSaid = RunUntil([] { return Sees("Out of coins"); }, 1);
    Run(1);
    EXPECT_EQ(SeesPopup<rewards::OutOfCoinsPopupController>(), isSaid) << "It may not be seen to go";
    return isSaid;
  }

  void PublishCatalogWith(std::string_view piece, std::string_view replacement) {
    using engine::Files;
    const std::string shipped = Files::Read(Files::Shipped() / "catalog/groups/shop.txt").value();
    Files::Replace(ServerFolder() / "catalog/shop.txt", base::ReplaceAll(shipped, piece, replacement));
    RestartInPlace();
    WaitForTheStore();
    Run(1);
  }

  static std::vector<std::string> IdsOf(ShopGroup group, ViewType view) {
    std::vector<std::string> ids;
    for (const ShopCard& card : CardsOf(group, view)) ids.push_back(card.BundleName);
    return ids;
  }
};

TEST_F(TheShop, OpensAtItsLevel) {
  ArriveAtHome(4);
  Run(1);
  EXPECT_FALSE(CanTap("ShopButton"));
  Quit();
  EnterTheShop(5);
  EXPECT_TRUE(Sees("Opens at level 8"));
  EXPECT_FALSE(CanTap("ClaimButton"));
}

TEST_F(TheShop, CancelGivesNothingAndBuyGivesOnceEvenAfterAMinute) {
  EnterTheShop(12);
  Tap("PQXBundlePack1/PriceButton");
  WaitToSee("Buy for $1.99?");
  Tap("Sheet/Cancel");
  WaitToSee("Nothing was bought");
  TapText("Close");
  EXPECT_EQ(Coins(), 1000);

  bool hasTimedOut = false;
  const auto listening = Services::EventBus().Listen<economy::EndedLoadingEvent>(
      [&](const auto& end) { hasTimedOut |= !economy::IsSuccess(end.State); });
  Tap("PQXBundlePack1/PriceButton");
  Run(61);
  PayAndCollect();
  EXPECT_FALSE(hasTimedOut);
  EXPECT_THAT((std::vector{Coins(), Owned(ItemType::Undo)}), ElementsAre(5000, 3));
  WaitToSee("5,000");
  Tap("ShopPopup/CloseButton");
  Await("the home screen", [] { return CanTap("PlayButton"); });
}

TEST_F(TheShop, ASlowStoreLeavesAWaitThatCanBeClosedAndThenGives) {
  EnterTheShop(12);
  sdk::Control().Inject("store.commit", {.slowFrames = 60 * 100, .times = 1});
  Tap("PQXHCPack1/PriceButton");
  Tap("Sheet/Buy");
  Run(1);
  EXPECT_FALSE(CanTap("CloseButton"));
  for (int second = 0; second < 90 && !CanTap("CloseButton"); ++second) Run(1);
  EXPECT_TRUE(SeesPopup<ui::GenericLoadingPopup>() && CanTap("CloseButton"));
  while (Coins() == 1000) Run(1);
  CollectThePurchase();
  EXPECT_FALSE(SeesPopup<ui::GenericLoadingPopup>());
  EXPECT_EQ(Coins(), 3000);
}

TEST_F(TheShop, InALevelItHasNoWheelAndGivesWithoutAPopup) {
  ArriveAtHome(12);
  JumpIntoLevel(12);
  const int64_t before = Coins();
  Tap("Plus");
  WaitForPopup<ShopPopup>();
  EXPECT_FALSE(IsShown("Gift"));
  Tap("PQXHCPack1/PriceButton");
  Tap("Sheet/Buy");
  WaitForNoPopup();
  EXPECT_EQ(Coins(), before + 2000);
  Draw();
}

TEST_F(TheShop, ItClosesForTheCelebrationOfALevelAndStillGivesWhatIsBeingBought) {
  ArriveAtHome(12);
  JumpIntoLevel(12);
  ASSERT_TRUE(PlayOn());
  const int64_t coins = Coins();
  Tap("Plus");
  Tap("PQXHCPack1/PriceButton");
  WaitForPopup<rewards::LevelWinPopupController>();
  Run(0.5f);
  EXPECT_FALSE(SeesPopup<ShopPopup>());
  Tap("Sheet/Buy");
  CollectTheRewards();
  EXPECT_EQ(Coins(), coins + 2000);
}

TEST_F(TheShop, APlayerWhoCannotPayTheEntryIsLedToItAndBack) {
  ArriveAtHome(45);
  Services::PeriodicReward().CollectReward();
  Give(ItemType::Coins, 0);
  OpenThePlayPopup();
  Tap("StartButton");
  Tap("OutOfCoins/ShopButton");
  EXPECT_FALSE(IsOutOfCoinsAfterLeaving());
  Tap("StartButton");
  Tap("OutOfCoins/ShopButton");
  Tap("PQXHCPack1/PriceButton");
  PayAndCollect();
  Tap("ShopPopup/CloseButton");
  Tap("StartButton");
  WaitForTheDeal();
}

TEST_F(TheShop, WhoeverComesBackFromTheHeadersShopIsOutOfCoinsUntilThePriceIsThere) {
  ArriveAtHome(45);
  const auto isShortAfter = [](const std::function<void()>& visit) {
    Tap("CoinsView/Plus");
    WaitForPopup<ShopPopup>();
    visit();
    return IsOutOfCoinsAfterLeaving();
  };
  const std::pair<const char*, rules::Currency> prices[] = {
      {"StartButton", Services::CurrentLevelProgression().LevelEntryFee()},
      {"ColorBombBooster/Plate", Services::BoosterService().GetCost(ItemType::ColorBombPreGameBooster)},
  };
  for (const auto& [button, price] : prices) {
    SCOPED_TRACE(button);
    Give(ItemType::Coins, 0);
    OpenThePlayPopup();
    Tap(button);
    EXPECT_TRUE(isShortAfter([] {}));
    EXPECT_TRUE(isShortAfter([&] { Give(ItemType::Coins, static_cast<uint32_t>(price.Amount() - 1)); }));
    EXPECT_FALSE(isShortAfter([] {
      Tap("PQXHCPack1/PriceButton");
      PayAndCollect();
    }));
    Tap("CloseButton");
    WaitForHome();
  }
}

TEST_F(TheShop, WhoeverLosesTwoLevelsRightAfterAPurchaseIsConsoled) {
  EnterTheShop(31);
  Tap("PQXHCPack1/PriceButton");
  PayAndCollect();
  Tap("ShopPopup/CloseButton");
  for (int loss = 0; loss < 2; ++loss) {
    PlayTheNextLevel();
    GiveUp();
  }
  WaitToSee("Tough luck!");
  const int64_t wildCards = Owned(ItemType::WildCard);
  TapText("Continue");
  WaitForNoPopup();
  EXPECT_EQ(Owned(ItemType::WildCard), wildCards + 1);
}

TEST_F(TheShop, APurchaseIsGivenThoughTheQueueDropsItsShow) {
  EnterTheShop(12);
  Tap("PQXHCPack1/PriceButton");
  Services::GetService<framework::IActionQueueExecutor>().Suspend();
  Tap("Sheet/Buy");
  Await("the coins", [] { return Coins() == 3000; });
  Run(1);
  EXPECT_FALSE(SeesPopup<ShopPurchasedProductsPopup>());
}

TEST_F(TheShop, AKillAtTheSheetBuysNothingAndOneAfterItGivesThePackAndItsListenersGiftOnce) {
  EnterTheShop(12);
  Tap("PQXHCPack1/PriceButton");
  Await("the sheet", [] { return CanTap("Sheet/Buy"); });
  Kill();
  Launch();
  Run(2);
  EXPECT_EQ(Coins(), 1000);

  Tap("ShopButton");
  const auto addAGift = [] {
    return Services::EventBus().Listen<economy::AddPurchasedProductsEvent>([] {
      economy::Grant({.Rewards = {{ItemType::WildCard, 1}}}, rules::ItemTransactionContext::Empty(), economy::noMark);
    });
  };
  std::set<std::vector<int64_t>> outcomes;
  const auto buy = [&] {
    const auto listening = addAGift();
    Tap("PQXHCPack1/PriceButton");
    Tap("Sheet/Buy");
    Await("the coins", [] { return Coins() > 1000; });
  };
  KillAtEveryWrite(buy, [&] {
    for (int start = 0; start < 3; ++start) {
      if (start > 0) RestartInPlace();
      const auto listening = addAGift();
      Run(2.5f);
    }
    outcomes.insert({Coins(), Owned(ItemType::WildCard)});
  });
  EXPECT_THAT(outcomes, ElementsAre(ElementsAre(3000, 1)));
}

TEST_F(TheShop, TheShortViewShowsAFewAndTheExpandedOneAllWithTabs) {
  EnterTheShop(70);
  EXPECT_TRUE(IsShown("Featured") && IsShown("PQXBundlePack2") && IsShown("Gift"));
  EXPECT_FALSE(IsShown("Special") || IsShown("Boosters") || IsShown("PQXBundlePack3") || IsShown("Tabs"));

  Tap("SeeMoreButton");
  EXPECT_TRUE(IsShown("PQXBundlePack8") && IsShown("Boosters") && IsSelected("FeaturedTab"));
  EXPECT_FALSE(IsShown("SpecialTab") || IsShown("FewCoinPacks"));
  Tap("BoostersTab");
  Await("the boosters", [] { return CanTap("PQXBoosterPack1/PriceButton"); });

  const auto shelf = ui::PopupManager::Instance().Find<ShopPopup>()->Owner().FirstBelow<engine::ScrollView>();
  Run(1);
  shelf->SetVelocity({-400, 0});
  TapIfThere("PQXBoosterPack2/PriceButton");
  EXPECT_FALSE(SeesPopup<ui::GenericLoadingPopup>()) << "The tap only stops the shelf";
  shelf->SetVelocity({-20'000, 0});
  Tap("SeeMoreButton");
  EXPECT_FALSE(IsShown("Boosters") || IsShown("Tabs") || IsShown("CoinPacks"));
}

TEST_F(TheShop, ASpecialOfferTakesTheFeaturedPacksPlace) {
  EnterTheShop(12, saleDay);
  for (int view = 0; view < 2; ++view) {
    EXPECT_TRUE(IsShown("PQXSpecialOffer1"));
    EXPECT_FALSE(IsShown("Featured"));
    if (view == 0) Tap("SeeMoreButton");
  }

  PassTime(base::TimeSpan::FromDays(2));
  Services::Catalog().ResolveAllProductsOnline();
  Await("the offer to leave the open shop", [] { return !IsShown("PQXSpecialOffer1"); });
  EXPECT_TRUE(IsShown("Featured"));
}

TEST_F(TheShop, ExpandedTheCheapestComesFirstAndEveryPictureHasItsProduct) {
  ArriveAtHome(70);
  std::set<int32_t> pictures;
  for (const ShopGroup group : {ShopGroup::Featured, ShopGroup::Bundles, ShopGroup::BoosterPacks}) {
    for (const ShopCard& card : CardsOf(group, ViewType::ExpandedView)) {
      EXPECT_TRUE(card.Price) << card.BundleName;
      pictures.insert(card.IconSize);
    }
  }
  EXPECT_EQ(pictures.size(), Settings::ShopBundleImageSettings().bundleImages.size());

  PublishCatalogWith("PQXHCPack1 sold-as:price0", "PQXHCPack1 sold-as:price14");
  EXPECT_THAT(IdsOf(ShopGroup::CoinPacks, ViewType::NormalView), ElementsAre("PQXHCPack1", "PQXHCPack2"));
  EXPECT_EQ(IdsOf(ShopGroup::CoinPacks, ViewType::ExpandedView).at(2), "PQXHCPack1");
}

TEST_F(TheShop, OfflineItSaysSoAndSellsNothing) {
  ArriveAtHome(12);
  Quit();
  Launch({"-simulateOffline"});
  Tap("ShopButton");
  Tap("PQXHCPack1/PriceButton");
  WaitToSee("The shop needs a connection.");
  EXPECT_FALSE(CanTap("Sheet/Buy"));
}

}  // namespace
}  // namespace shop
