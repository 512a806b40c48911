/*
 * Plays the rewards popup in a simulated world and checks its order of events, its choice of
 * template and title, and its balances. Most tests open it through the fixture, let time run and
 * look at what is left. The balance tests first grant the rewards and reserve them, so that the
 * shown balance starts behind the real one and catches up only as the reservations are released.
 * The curve behind the flight is tested apart, without a world.
 */
#include "rewards/popup/rewards_popup.h"

#include <gmock/gmock.h>

#include "contracts/economy/game_feature.h"
#include "contracts/economy/inventory_service.h"
#include "economy/settings/economy_settings.h"
#include "engine/core/transform.h"
#include "engine/testing/finger.h"
#include "levels/testing/mock_services.h"
#include "rewards/popup/reward_reveal.h"
#include "rewards/popup/reward_slots.h"
#include "rewards/popup/rewards_popup_settings.h"
#include "rewards/testing/rewards_world.h"
#include "ui/header/currency_view.h"
#include "ui/popups/generic_popups.h"
#include "ui/popups/popup_base.h"

namespace rewards {
namespace {

using economy::ChestType;
using economy::RewardBundle;
using engine::Ref;
using engine::Vec3;
using rules::InventoryItem;
using rules::ItemType;
using testing::ElementsAre;

class RewardsPopupTest : public RewardsTest {
 protected:
  RewardsPopupTest() { levels::AddMockLevelServices(context); }

  static Ref<RewardsPopup> Open(const RewardBundle& bundle, RewardsPopupOptions options = {}) {
    return RewardsPopup::Open(economy::GameFeature::GameRewards, bundle, std::move(options));
  }

  // The real balance is set to the full amount and the shown one to nothing, and a ticket is taken
  // for each reward. The popup must then release the tickets to bring the two together.
  static Ref<RewardsPopup> GrantAndOpen(const RewardBundle& bundle, RewardsPopupOptions options = {}) {
    for (const InventoryItem& item : bundle.Rewards) {
      Services::Inventory().Item(item.Type).RealBalanceSetBalance(static_cast<uint32_t>(item.Amount), nullptr);
      Services::Inventory().Item(item.Type).VisualizedBalanceSetBalance(0);
      options.rewardReservationTickets.emplace_back(Services::Inventory(), item.Type, item.Amount);
    }
    return Open(bundle, std::move(options));
  }

  static uint32_t ShownOf(ItemType type) { return Services::Inventory().Item(type).VisualizedBalance(); }
  static void TapTheScreen() { engine::Finger::Tap(engine::Vec2(20)); }
};

TEST_F(RewardsPopupTest, ItWaitsForTheTapAndThenReleasesEachRewardAsItArrives) {
  ShowPlacesForRewards();
  Step();
  // Flying and bursting rewards must keep the same order of calls and releases.
  for (const bool isFlying : {true, false}) {
    std::string calls;
    const auto popup = GrantAndOpen({ChestType::SmallDailyChest, SomeRewards(4)}, {.flyingRewards = isFlying});
    // Set after opening, as callers do.
    popup->OnRewards = [&] { calls += "rewards "; };
    popup->OnCollect = [&] { calls += "collect"; };
    const base::Task<> hidden = popup->HideCompletion();
    // However long it waits, without a tap nothing may be collected or released.
    Run(10);
    EXPECT_EQ(calls, "rewards ");
    EXPECT_EQ(ShownOf(ItemType::Coins), 0u);

    TapTheScreen();
    ASSERT_TRUE(RunUntil([] { return ShownOf(ItemType::Coins) == 2500; }, 1));
    // Coins have the lowest priority number and so arrive first, while the undos are still held
    // back.
    EXPECT_EQ(ShownOf(ItemType::Undo), 0u);
    if (isFlying) {
      // The first slot belongs to the coins for the same reason, and it must have reached the
      // counter when the balance rises.
      const Vec3 coin = popup->Owner().FirstBelow<RewardsPopupReward>()->MovablePart().Position();
      const Vec3 counter = engine::SceneObject::FindFirst<ui::CurrencyView>()->GetBurstCollectionPoint();
      EXPECT_LT(glm::distance(coin, counter), 2);
    }
    ASSERT_TRUE(RunUntil([] { return ShownOf(ItemType::Undo) == 5; }, 1));
    // The last arrival doesn't close the popup at once. Its reference turns empty a little later,
    // when it is gone.
    EXPECT_FALSE(popup->IsClosingInProgress());
    EXPECT_TRUE(RunUntil([&] { return !popup; }, 2));
    EXPECT_TRUE(hidden.IsDone());
    EXPECT_EQ(calls, "rewards collect");
  }
}

TEST_F(RewardsPopupTest, ClosedEarlyItLeavesNoCounterBehind) {
  GrantAndOpen({{}, SomeRewards(2)});
  // Too early for any release by the show, as nobody has tapped. The balances below can only come
  // from the closing.
  Run(0.3f);
  ui::PopupManager::Instance().CloseAll();
  Step(2);
  EXPECT_EQ(ShownOf(ItemType::Coins), 2500u);
  EXPECT_EQ(ShownOf(ItemType::WildCard), 1u);
}

// Notes its name after a second's wait, so that the notes tell in which order the reveals have
// ended.
struct NotedReveal final : RewardReveal {
  NotedReveal(RevealPlace place, std::string name, std::string& notes)
      : RewardReveal(place), name(name), notes(notes) {}

  base::Routine Reveal(Ref<RewardsPopupView>, economy::GameFeature) override {
    co_yield engine::Wait::Seconds(1);
    notes += name;
    // Thrown after the note, so the test sees both that the reveal ran and that it failed.
    if (name == "stickers") throw base::InvalidOperationError("The pack is stuck.");
  }

  std::string name;
  std::string& notes;
};

TEST_F(RewardsPopupTest, WithAutoClaimItPlaysThroughTheRevealsAndClosesThoughOneFails) {
  std::string notes;
  // Created before the other one, yet expected to run after it: the place decides, not the order
  // of creation.
  const NotedReveal stickers(RevealPlace::StickerPacks, "stickers", notes);
  const NotedReveal backs(RevealPlace::CardBacks, "backs ", notes);
  const auto popup = Open({{}, SomeRewards(1)}, {.autoClaim = true, .trackGuiShown = false});
  popup->OnCollect = [&] { notes += "tap"; };
  EXPECT_TRUE(RunUntil([&] { return !popup; }, 6));
  // No "tap" among the notes, since auto claim skips the wait and both callbacks.
  EXPECT_EQ(notes, "backs stickers");
  // The shown event is switched off by the options, and without a tap there is no tap event
  // either.
  EXPECT_THAT(tracking.events, ElementsAre());
  EXPECT_EQ(TakeErrors().size(), 1u);
}

TEST_F(RewardsPopupTest, CoinsComeFirstAndThingsWithAShowOfTheirOwnLast) {
  const InventoryItem back{economy::ToItemType(economy::RewardType::CardBack1), 1};
  const InventoryItem pack{ItemType::CollectionsCardPack2Stars, 1};
  const InventoryItem wild{ItemType::WildCard, 1};
  const InventoryItem fifty{ItemType::Coins, 50};
  const InventoryItem twenty{ItemType::Coins, 20};
  // The two piles of coins are neither merged nor swapped.
  EXPECT_THAT(Open({{}, {fifty, pack, wild, twenty}})->RewardsBundle().Rewards, ElementsAre(fifty, twenty, wild, pack));
  EXPECT_GT(RewardsPopup::RewardItemPriority(back), RewardsPopup::RewardItemPriority(wild));
  EXPECT_LT(RewardsPopup::RewardItemPriority(back), RewardsPopup::RewardItemPriority(pack));
}

TEST_F(RewardsPopupTest, ThirteenRewardsTakeTheExtendedTemplateAndNoneAreRefused) {
  EXPECT_FALSE(Open({{}, SomeRewards(12)}).As<RewardPopupExtended>());
  EXPECT_TRUE(Open({{}, SomeRewards(13)}).As<RewardPopupExtended>());
  // A template named by the caller beats the count, so even thirteen rewards stay in the usual
  // one.
  EXPECT_FALSE(Open({{}, SomeRewards(13)}, {.templet = "rewards_popup"}).As<RewardPopupExtended>());
  EXPECT_THROW(Open({}), base::ArgumentError);
}

TEST_F(RewardsPopupTest, WhatIsWorthLessThanHalfAnEntryHasALighterTemplate) {
  const auto isLight = [](const RewardBundle& bundle, RewardsPopupOptions options = {}) {
    // Only the lighter template is expected to have an object of this name.
    return Open(bundle, std::move(options))->Owner().Find("Quick") != nullptr;
  };
  const int64_t half = Settings::Economy().GetGameStartCost().Amount() / 2;
  const InventoryItem undo{ItemType::Undo, 1};
  EXPECT_TRUE(isLight({{}, {{ItemType::Coins, half - 1}}}));
  EXPECT_TRUE(isLight({{}, {{ItemType::Coins, 10}, undo}}));
  // One coin below half is still light, but the price of an undo on top lifts it over the limit.
  // At an entry of 900 that is 449 coins, and an undo for 1 coin would already make 450.
  EXPECT_FALSE(isLight({{}, {{ItemType::Coins, half - 1}, undo}}));
  EXPECT_FALSE(isLight({ChestType::SmallDailyChest, {{ItemType::Coins, 10}}}));
  EXPECT_FALSE(isLight({{}, {{ItemType::StickerPack01, 1}}}));
  EXPECT_FALSE(isLight({{}, {{ItemType::Coins, 10}}}, {.eventTokenItem = InventoryItem{ItemType::Dices, 1}}));

  // With a popup behind it, the light one must dim what it covers.
  ui::ShowGenericButtonPopup("Daily treats", "Ten coins", "Collect", [] {}, true);
  EXPECT_TRUE(isLight({{}, {{ItemType::Coins, 10}}}));
  EXPECT_TRUE(ui::DimsWhatIsBehind(ui::PopupManager::Instance().ActivePopups().back())) << "Or that shines through.";
}

TEST_F(RewardsPopupTest, TheTitleIsTheCallersOrTheChestsOrAGeneralOne) {
  const auto title = [](std::optional<ChestType> chest, RewardsPopupOptions options) {
    const auto popup = Open({chest, SomeRewards(1)}, std::move(options));
    const std::string text = TextOf("Title");
    // Closed and gone before the next title is read, as the text is looked up by name and not
    // through the popup.
    popup->Close();
    Step(2);
    return text;
  };
  EXPECT_EQ(title(ChestType::BigDailyChest, {.customTitleKey = "General.Button.Ok", .customLocalizedTitle = "Own"}),
            "OK");
  EXPECT_EQ(title(ChestType::BigDailyChest, {.customLocalizedTitle = "Own"}), "Own");
  EXPECT_EQ(title(ChestType::BigDailyChest, {}), "Big treat box");
  EXPECT_EQ(title({}, {}), "For you!");
  // Tries every chest, with a name or without. A dot would give away a bare key such as
  // "General.Button.Ok".
  for (const ChestType chest : base::ValuesOf<ChestType>()) {
    EXPECT_THAT(title(chest, {}), testing::Not(testing::HasSubstr("."))) << "A key without a text";
  }
}

TEST(LerpWithOffset, SwervesToTheSideThatTheDirectionDecides) {
  // Peaks halfway at 0.5, so a way of length 10 is pushed aside by 5 there.
  const engine::Curve bow = {{0, 0}, {0.5f, 0.5f}, {1, 0}};
  EXPECT_EQ(LerpWithOffset(bow, 0.5f, {}, {10, 0, 0}), Vec3(5, 5, 0));
  EXPECT_EQ(LerpWithOffset(bow, 0.5f, {}, {-10, 0, 0}), Vec3(-5, 5, 0));
  // A way without length has no side to swerve to, and the point stays put.
  EXPECT_EQ(LerpWithOffset(bow, 0.5f, {1, 2, 0}, {1, 2, 0}), Vec3(1, 2, 0));
}

}  // namespace
}  // namespace rewards
