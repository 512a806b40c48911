/*
 * Checks the economy's rewards from type mapping to the balance the player sees. The first test
 * runs against a bare context, while the others launch the game and go through the service
 * locator. They cover resolving, the refusal of a partly claimable bundle, reserved balances,
 * providers that replace and claim, and dynamic rewards chosen by product and candidate.
 */
#include "contracts/economy/rewards_service.h"

#include "contracts/economy/item_kinds.h"
#include "contracts/economy/streak_reward_type.h"
#include "economy/rewards/dynamic_rewards_service.h"
#include "economy/settings/rewards_settings.h"
#include "economy/testing/economy_fixture.h"
#include "framework/testing/assertions.h"

namespace economy {
namespace {

using rules::ItemType;
using testing::ElementsAre;
using Items = RewardBundle::Items;

TEST(RewardTypes, MapToItemsAndBack) {
  framework::TestContext context;
  for (RewardType type : base::ValuesOf<RewardType>()) {
    // These two do not survive the round trip: both come back as plain Coins. The log check below
    // shows that just the troll chest warns about it.
    const bool isCoins = type == RewardType::PiggyBankCoins || type == RewardType::CatchTheTrollChest;
    EXPECT_EQ(ToRewardType(ToItemType(type)), isCoins ? RewardType::Coins : type);
  }
  // Pins the numeric values on both sides, so renumbering either enum fails here.
  for (const auto& [reward, item] :
       std::map<int, int>{{3, 110000}, {74, 110082}, {180, 110197}, {298, 110335}, {329, 110338}, {378, 110395}}) {
    EXPECT_EQ(ToItemType(RewardType{reward}), ItemType{item});
  }
  EXPECT_EQ(ToRewardType(ItemType::SmallDailyChest), RewardType::Coins);
  // ElementsAre wants exactly these two warnings in this order, so no other conversion above may
  // fall back with a warning.
  EXPECT_THAT(context.log.Warnings(),
              ElementsAre("Missing ItemType for CatchTheTrollChest. Using Coins instead.",
                          "Missing RewardType for PellarDuvedodozSmallDailyChest. Using Coins instead."));
  EXPECT_EQ(ToRewardType(rules::StreakRewardType::Cards), RewardType::ExtraCards);
  // A value outside the streak enum throws, unlike an item without a reward type, which becomes
  // Coins.
  EXPECT_THROW(ToRewardType(rules::StreakRewardType{4}), base::ArgumentOutOfRangeError);
  // Counted over the whole enum, so a new card back or part means raising the number here.
  EXPECT_EQ(std::ranges::count_if(base::ValuesOf<ItemType>(), IsCardBack), 150);
  EXPECT_EQ(std::ranges::count_if(base::ValuesOf<ItemType>(), IsCardBackPart), 152);
}

// At level 30 the entry fee is 250 coins.
struct Rewards : EconomyTest {
  // gtest builds a new fixture for each TEST_F, so the launch happens before each test body.
  Rewards() { Launch(); }
  static RewardBundle Bundle(Items items) { return RewardBundle::CreateItemBundle(std::move(items)); }

  const rules::ItemTransactionContext reason = rules::ItemTransactionContext::Empty();
};

TEST_F(Rewards, ResolvingOpensChestsConvertsAndMerges) {
  const RewardBundle bundle = Bundle(
      {{ItemType::Coins, 100}, {ItemType::Stars, 5}, {ItemType::SmallDailyChest, 1}, {ItemType::SmallDailyChest, 1}});
  // The two chests together add 250 coins, giving 100 + 250 = 350 in one merged entry, and one
  // Undo at the end.
  EXPECT_EQ(Services::Rewards().ResolveToClaim(bundle).Rewards,
            (Items{{ItemType::Coins, 350}, {ItemType::Stars, 5}, {ItemType::Undo, 1}}));
  // With level 1 given explicitly the chests add just 200 coins, so the amount follows the
  // argument and not the level of the player.
  EXPECT_EQ(Services::Rewards().ResolveToDisplay(bundle, 1, true).Rewards[0].Amount, 300);
  // Without extraction the chest stays in the list as an item, behind the others.
  EXPECT_EQ(Services::Rewards().ResolveToDisplay(bundle, 1, false).Rewards.back().Type, ItemType::SmallDailyChest);
  // There is no expectation in the loop: it passes if each configured chest resolves to items that
  // Claim accepts without throwing.
  for (const SerializableChestReward& chest : Settings::RewardsSettings().chestRewards)
    Services::Rewards().ResolveAndClaim(chest.ToBundle(), reason);
}

TEST_F(Rewards, OneUnclaimableItemStopsTheWholeClaim) {
  // The claimable coins come first on purpose: the balance of 0 below proves that all items are
  // checked before one is granted. ScaledCoins fail because Claim is called without resolving them
  // to Coins.
  EXPECT_FAILS(Services::Rewards().Claim(Bundle({{ItemType::Coins, 5}, {ItemType::ScaledCoins, 5}}), reason),
               base::InvalidOperationError, "Cannot claim rewards of type: ScaledCoins");
  EXPECT_EQ(Balance(), 0u);
}

TEST_F(Rewards, TheShownBalanceCatchesUpAsTheRewardLands) {
  // The two coin entries merge, so there is one ticket for 60 + 40 = 100.
  auto tickets = Services::Rewards().ReserveAndClaim(Bundle({{ItemType::Coins, 60}, {ItemType::Coins, 40}}), reason);
  Step(3);
  const rules::IInventoryItem& coins = Services::Inventory().GetCoins();
  EXPECT_EQ(coins.RealBalance(), 100u);
  EXPECT_EQ(coins.VisualizedBalance(), 0u);
  // An ASSERT, because the lines below index into the vector.
  ASSERT_EQ(tickets.size(), 1u);
  // A ticket can be released in parts; 30 + 70 uses up the whole reservation.
  tickets[0].Release(30);
  tickets[0].Release(70);
  EXPECT_EQ(coins.VisualizedBalance(), 100u);
}

TEST_F(Rewards, ProvidersReplaceAndClaim) {
  struct Provider : IRewardProvider {
    bool CanReplaceReward(RewardType type) const override { return type == RewardType::Dices; }
    // Doubling keeps the two amounts apart: 3 Dices go in, 6 Undo are claimed, and the record of
    // originals still says 3.
    SingleReward ReplaceReward(const SingleReward& reward) override { return {RewardType::Undo, reward.amount * 2}; }
    bool CanClaim(RewardType type) const override { return type == RewardType::Undo; }
    void Claim(const rules::ItemTransactionContext&, const SingleReward& reward) override { claimed += reward.amount; }
    int claimed = 0;
  } provider;
  Services::Rewards().AddProvider(provider);
  const RewardBundle granted =
      Services::Rewards().ResolveAndClaim(rules::InventoryItem{ItemType::Dices, 3}, reason, {});
  // The provider is a local object and the service holds its address, so it has to leave before
  // the scope ends.
  Services::Rewards().RemoveProvider(provider);
  EXPECT_EQ(granted.ReplacedRewards.OriginalsReplacedBy(ItemType::Undo), (Items{{ItemType::Dices, 3}}));
  EXPECT_EQ(provider.claimed, 6);
  // The provider took the claim over, so the inventory itself received no Undo.
  EXPECT_EQ(Balance(ItemType::Undo), 0u);
}

TEST_F(Rewards, DynamicOnesApplyByProductAndCandidate) {
  const CatalogItem own{ItemType::Coins, 1};
  const CatalogItem premium{ItemType::Undo, 1, "Premium"};
  const CatalogItem free{ItemType::Undo, 2, "Free"};
  // Two entries share product P and differ in mode and candidate.
  Settings::Get<DynamicRewardsSettings>().dynamicStickerRewards = {{"P", DynamicRewardsMode::Replace, {premium}},
                                                                   {"P", DynamicRewardsMode::Merge, {free}}};
  const DynamicRewardsService service;
  // Without a candidate the Replace entry decides, and the product's own items vanish. Naming Free
  // selects the Merge entry, which appends to them. An unknown candidate or product leaves the
  // items untouched.
  EXPECT_THAT(service.ModifyRewards("P", {own}), ElementsAre(premium));
  EXPECT_THAT(service.ModifyRewards("P", {own}, "Free"), ElementsAre(own, free));
  EXPECT_THAT(service.ModifyRewards("P", {own}, "Other"), ElementsAre(own));
  EXPECT_THAT(service.ModifyRewards("Q", {own}), ElementsAre(own));
}

}  // namespace
}  // namespace economy
