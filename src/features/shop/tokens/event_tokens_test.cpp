/*
 * Plays the token offers and the leftover exchange through the real services and popups. The first
 * test follows the wait of each type across a restart and an hour's pause; the second changes the
 * token count between queueing a flow and running it.
 */
#include <gmock/gmock.h>

#include "contracts/economy/game_feature.h"
#include "economy/settings/economy_settings.h"
#include "features/shop/testing/shopper.h"
#include "features/shop/tokens/tokens_upsell_popup.h"
#include "player_data/settings/features/recovery_and_upsell_settings.h"

namespace shop {
namespace {

using rules::ItemType;
using testing::ElementsAre;

class EventTokens : public ShopVisit<app::Story> {
 protected:
  // An enabled offer with a wait of 3600 seconds, noting in heard which of the two actions ran.
  bool Offer(TokensUpsellType type, std::string product = "DiceRollTokenPack") {
    return Services::EventTokens().TryTokenUpsell(
        {std::move(product), true, 3600}, type, [this] { heard.emplace_back("before"); },
        [this] { heard.emplace_back("abort"); });
  }

  std::vector<std::string> heard;
};

TEST_F(EventTokens, APackIsOfferedOnceAnHourForEachEvent) {
  ArriveAtHome(60);
  // Refused by the switch before any wait begins, which is why the next offer of the same type
  // succeeds.
  EXPECT_FALSE(Services::EventTokens().TryTokenUpsell({"DiceRollTokenPack", false, 0}, TokensUpsellType::DiceRoll));
  ASSERT_TRUE(Offer(TokensUpsellType::DiceRoll));
  Tap("CloseButton");
  WaitForNoPopup();
  EXPECT_THAT(heard, ElementsAre("before", "abort"));

  // The wait is saved, so it has to outlast the restart.
  RestartInPlace();
  WaitForTheStore();
  EXPECT_FALSE(Offer(TokensUpsellType::DiceRoll));
  EXPECT_FALSE(Offer(TokensUpsellType::Spoons, "NoSuchPack"));
  EXPECT_FALSE(Offer(TokensUpsellType::Spoons)) << "The wait begins without a pack too";
  // Another type has its own wait and isn't held back by the dice.
  ASSERT_TRUE(Offer(TokensUpsellType::HiLo));
  Tap("CloseButton");
  WaitForNoPopup();

  heard.clear();
  // Exactly the 3600 seconds of the offer, so the dice are due again.
  PassTime(base::TimeSpan::FromHours(1));
  ASSERT_TRUE(Offer(TokensUpsellType::DiceRoll));
  Tap("BuyButton");
  PayAndCollect();
  EXPECT_FALSE(SeesPopup<TokensUpsellPopup>());
  EXPECT_EQ(Owned(ItemType::Dices), 15);
  // After a purchase the popup closes without its button, so no abort is heard.
  EXPECT_THAT(heard, ElementsAre("before"));
}

TEST_F(EventTokens, LeftoversAreCountedWhenTheirFlowStartsAndMarkedBeforeTheyAreShown) {
  ArriveAtHome(60);
  Settings::Economy().hiLoTokenReplacementReward = {economy::RewardType::Coins, 50};
  uint32_t tokens = 9;
  int marks = 0;
  const auto queue = [&] {
    Services::GetService<framework::IActionQueue>().Enqueue(
        EventTokenReplacementFlow::Priority,
        std::make_shared<EventTokenReplacementFlow>(
            ItemType::VuDaZuzuroTokens, economy::GameFeature::VuDaZuzuro, [&] { return tokens; }, [&] { ++marks; }));
  };
  queue();
  // Changed after queueing but before the flow runs: it must find 0, not 9, and mark without a
  // popup.
  tokens = 0;
  Run(1);
  EXPECT_EQ(marks, 1);
  EXPECT_FALSE(ui::PopupManager::Instance().HasActivePopups());

  queue();
  tokens = 7;
  WaitToSee("A fair swap");
  EXPECT_EQ(marks, 2);
  // The 1000 coins from the arrival and 7 tokens at 50 each, already paid while the popup is still
  // open.
  EXPECT_EQ(Coins(), 1350);
  EXPECT_THROW(Services::EventTokens().ResolveTokenReplacement({ItemType::Undo, 1}), base::InvalidOperationError);
}

}  // namespace
}  // namespace shop
