/*
 * Tests the weighted draw by itself, and then the wheel in a running shop. The shop tests choose a
 * seed that leads to a certain gift, click the button, and compare the picture under the pin and
 * the player's items with that gift. The last test also kills the app during the spin and at every
 * write, to see that gift and mark stay together.
 */
#include "features/shop/screen/free_gift.h"

#include <gmock/gmock.h>

#include <set>

#include "base/random.h"
#include "contracts/economy/shop_events.h"
#include "engine/widgets/button.h"
#include "features/shop/product_views.h"
#include "features/shop/purchased_products.h"
#include "features/shop/screen/free_gift_card.h"
#include "features/shop/testing/shopper.h"
#include "player_data/settings/shop_settings.h"

namespace shop {
namespace {

using rules::InventoryItem;
using rules::ItemType;
using testing::ElementsAre;

std::vector<int32_t> Weights(const std::vector<std::string>& payloads) {
  std::vector<economy::CatalogItem> gifts;
  for (const std::string& payload : payloads) gifts.push_back({ItemType::Coins, 1, payload});
  return WeightsOf(gifts);
}

TEST(TheWheelsDraw, FavoursTheFirstGiftByOneAndBearsAnyWeights) {
  std::vector<int> drawn(3);
  for (int roll = 0; roll < 100; ++roll) ++drawn.at(GiftIndexFor(Weights({"10", "0", "90"}), roll));
  // Rolls 0 to 10 reach the first sum of 10, which makes 11. The second gift leaves the sum at 10
  // and so gets none, and the other 89 rolls go to the last.
  EXPECT_THAT(drawn, ElementsAre(11, 0, 89));
  // The third payload is a number, but too large for 32 bits, so it counts as 0 like the text.
  EXPECT_THAT(Weights({"-5", "many", "99999999999", "7"}), ElementsAre(0, 0, 0, 7));
  EXPECT_EQ(GetRandomIndex({0, 0}), 0u);

  // A fixed seed makes the 60 draws the same in every run. The weights add up to about 6.4
  // billion, which only a 64-bit sum can hold.
  base::SharedRandom() = base::Random(1);
  std::set<size_t> ofHugeWeights;
  for (int draw = 0; draw < 60; ++draw) ofHugeWeights.insert(GetRandomIndex({INT32_MAX, INT32_MAX, INT32_MAX}));
  EXPECT_THAT(ofHugeWeights, ElementsAre(0, 1, 2));
}

class TheWheel : public ShopVisit<app::Story> {
 protected:
  static std::vector<economy::CatalogItem> Gifts() {
    return CardsOf(ShopGroup::FreeGift, ViewType::NormalView).front().Contents;
  }

  // By where the pictures stand on the screen.
  static InventoryItem UnderThePin() {
    const auto slots = engine::SceneObject::FindFirst<SpinWheel>()->Owner().Below<ShopProductListItem>();
    const auto height = [](const auto& slot) { return slot->Owner().Find("ProductIcon")->Place().Position().y; };
    // The highest picture is the one under the pin. Reading it from the scene tests the turn and
    // the reversed order of the slots together, without repeating their arithmetic.
    return (*std::ranges::max_element(slots, {}, height))->Data();
  }

  // Tries seeds until one draws the wanted gift, then sets that seed again, since the trial has
  // used up its roll. The card's draw must be the next use of the shared generator, and the gift
  // must be one that some roll can reach, or the search doesn't end.
  static void MakeTheNextDraw(size_t index) {
    for (int32_t seed = 0;; ++seed) {
      base::SharedRandom() = base::Random(seed);
      const bool isWanted = GetRandomIndex(WeightsOf(Gifts())) == index;
      base::SharedRandom() = base::Random(seed);
      if (isWanted) return;
    }
  }
};

TEST_F(TheWheel, GivesWhatStandsUnderThePinAndTheDefaultForALockedGift) {
  EnterTheShop(26);
  const std::vector<economy::CatalogItem> gifts = Gifts();
  for (size_t index = 0; index < gifts.size(); ++index) {
    SCOPED_TRACE(index);
    // The Lollipop is the gift expected to be locked here, so the default gift is due in its
    // place.
    const InventoryItem due = gifts[index].itemType == ItemType::Lollipop
                                  ? economy::ToItem(Settings::ShopSettings().defaultFreeGift)
                                  : AsShown(gifts[index].ToInventoryItem());
    const int64_t before = Owned(due.Type);
    Await("the button", [] { return CanTap("ClaimButton"); });
    MakeTheNextDraw(index);
    engine::SceneObject::FindFirst<FreeGiftCard>()->ClaimButton()->Clicked.Emit();
    Step(2);
    EXPECT_FALSE(CanTap("CloseButton")) << "Input is blocked";
    WaitForPopup<ShopPurchasedProductsPopup>();
    EXPECT_EQ(UnderThePin(), due);
    EXPECT_EQ(Owned(due.Type), before + due.Amount);
    CollectThePurchase();
    WaitToSee("Next spin in");
    EXPECT_FALSE(CanTap("ClaimButton"));
    // Lets the cooldown run out, so that the next gift can be claimed.
    PassTime(base::TimeSpan::FromHours(4));
  }
}

TEST_F(TheWheel, AKillInTheSpinLeavesTheGiftAndOneAfterItHasGivenItOnce) {
  EnterTheShop(12);
  Tap("ClaimButton");
  Run(2);
  Kill();
  Launch();
  Tap("ShopButton");
  // The button is back because the kill came before the gift was given and marked.
  Await("the button", [] { return CanTap("ClaimButton"); });
  EXPECT_EQ(Coins(), 1000);

  const auto spin = [] {
    MakeTheNextDraw(1);
    engine::SceneObject::FindFirst<FreeGiftCard>()->ClaimButton()->Clicked.Emit();
    WaitForPopup<ShopPurchasedProductsPopup>();
  };
  std::set<std::pair<int64_t, bool>> outcomes;
  KillAtEveryWrite(spin, [&] {
    RestartInPlace();
    outcomes.insert({Owned(ItemType::Undo), Services::Shop().CanGetFreeItem()});
  });
  // Each kill adds the number of Undo items and whether a gift is still free. One pair in the set
  // means that all kills ended alike: the gift given once, and taken.
  EXPECT_THAT(outcomes, ElementsAre(std::pair(2, false)));
}

}  // namespace
}  // namespace shop
