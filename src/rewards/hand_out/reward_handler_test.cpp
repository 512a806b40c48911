/*
 * Checks how handed-out rewards behave over engine time, by measuring how long a routine runs or
 * by reading balances while it does. The fixture sets up a canvas and places for rewards to go to,
 * and its helpers build a fresh tile and drive a routine to its end. Tests that expect a shown
 * balance to rise raise the real one themselves first, since handing out moves only the shown one.
 */
#include "rewards/hand_out/reward_handler.h"

#include <gmock/gmock.h>

#include "contracts/economy/inventory_service.h"
#include "economy/inventory/cache_service.h"
#include "engine/core/time.h"
#include "rewards/hand_out/generic_reward_popup_controller.h"
#include "rewards/testing/rewards_world.h"

namespace rewards {
namespace {

using economy::RewardType;
using engine::Ref;
using rules::ItemType;
using testing::ElementsAre;
using testing::HasSubstr;

class HandOut : public RewardsTest {
 protected:
  // The initializer of `canvas` runs before this body, so the canvas exists by the time the places
  // are shown.
  HandOut() { ShowPlacesForRewards(); }

  Ref<RewardController> Tile() { return Build("Tile : reward_tile", canvas)->Get<RewardController>(); }

  // Drives the engine until the routine ends and returns the engine time that took. A routine
  // still running at the limit of 10 fails the expectation.
  static float SecondsOf(base::Routine routine) {
    const float start = engine::Time::Now();
    const engine::RoutineHandle running = engine::StartRoutine(std::move(routine));
    EXPECT_TRUE(RunUntil([&] { return !running.IsRunning(); }, 10));
    return engine::Time::Now() - start;
  }

  float SecondsOf(RewardType type) { return SecondsOf(RewardHandler::HandOutReward(type, 3, Tile())); }

  Ref<engine::SceneObject> canvas = Build("Canvas layer=UI +Canvas");
};

TEST_F(HandOut, ShownBalancesFollowAsTheParticlesLand) {
  for (const RewardType type : {RewardType::Coins, RewardType::FreeEntry}) {
    rules::IInventoryItem& item = Services::Inventory().Item(economy::ToItemType(type));
    item.RealBalanceApplyDelta(40, nullptr);
    engine::StartRoutine(RewardHandler::HandOutReward(type, 40, Tile()));
    Run(0.9f);
    // At 0.9 nothing has landed yet; by 2.9 all 40 have, and the real balance is still the 40 it
    // was raised to.
    EXPECT_EQ(item.VisualizedBalance(), 0u);
    Run(2);
    EXPECT_EQ(item.VisualizedBalance(), 40u);
    EXPECT_EQ(item.RealBalance(), 40u);
  }
}

// Only 3 coins are handed out, yet the cached 70 drop to 0: the cache is emptied, not lowered by
// the amount.
TEST_F(HandOut, CoinsLeaveTheLevelsPurse) {
  Services::Cache().Deposit(rules::Coins{70});
  SecondsOf(RewardType::Coins);
  EXPECT_EQ(Services::Cache().GetCache(rules::CurrencyType::Coins).Amount(), 0);
}

TEST_F(HandOut, ARewardFliesOnlyWhereTheSceneHasAPlaceForIt) {
  EXPECT_GT(SecondsOf(RewardType::WildCards), 1.2f);
  EXPECT_LT(SecondsOf(RewardType::Dices), 0.1f);
  EXPECT_LT(SecondsOf(RewardType::CatchTheTrollChest), 0.1f);
  EXPECT_NEAR(SecondsOf(RewardType::StickerPack02), 0.5f, 0.05f);
  EXPECT_NEAR(SecondsOf(RewardType::PiggyBankCoins), 0.5f, 0.05f);

  // Dices ended at once above for want of a target; adding one that takes them makes the same call
  // last as long as a flight.
  Build("DiceButton size=100 +CollectionTarget rewards=[Dices]", canvas);
  EXPECT_GT(SecondsOf(RewardType::Dices), 1.2f);
}

TEST_F(HandOut, EachRewardIsFollowedByItsActionAndAnUnknownOneStopsTheRest) {
  std::vector<std::string> done;
  const PostRewardAction note = [&done](RewardType type, int32_t, Ref<RewardController>) {
    done.push_back(base::TextOf(type));
    return base::Routine();
  };
  // Coins stand first here but second in the rewards below, so the expected Undo, Coins shows that
  // the rewards set the order.
  const PostRewardActions actions = {{RewardType::Coins, note}, {RewardType::Undo, note}};
  const auto allAdded = [&done] { done.push_back("all"); };

  SecondsOf(RewardHandler::HandOutRewards({{RewardType::Undo, {1, Tile()}}, {RewardType::Coins, {5, Tile()}}}, allAdded,
                                          actions));
  EXPECT_THAT(std::exchange(done, {}), ElementsAre("Undo", "Coins", "all"));

  // The failing type comes first, so neither the Coins action nor the final callback may run, and
  // `done`, emptied by the exchange above, stays empty.
  SecondsOf(RewardHandler::HandOutRewards({{RewardType::CardBack1, {1, Tile()}}, {RewardType::Coins, {5, Tile()}}},
                                          allAdded, actions));
  EXPECT_THAT(done, ElementsAre());
  EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("cannot hand out CardBack1")));
}

TEST_F(HandOut, ACelebrationMakesItsTilesOnceAndWaitsForTheTap) {
  const auto view = Build("View : reward_celebration", canvas)->Get<GenericRewardPopupController>();
  const GenericRewardPopupController::Amounts coins = {{RewardType::Coins, 500}};
  view->PlayAnimationPart1();
  SecondsOf(view->PlayAnimationPart2(coins));
  const engine::RoutineHandle waiting = engine::StartRoutine(view->WaitForTapToContinue());
  Run(1);
  EXPECT_TRUE(waiting.IsRunning());
  Tap("CollectButton");
  Step();
  EXPECT_FALSE(waiting.IsRunning());

  Services::Inventory().Item(ItemType::Coins).RealBalanceApplyDelta(500, nullptr);
  // Parts 2 and 3 get the same coins, yet a single tile may exist afterwards, so part 3 must hand
  // out from the tile already there.
  SecondsOf(view->PlayAnimationPart3(coins));
  EXPECT_EQ(view->Owner().Below<RewardController>().size(), 1u);
  EXPECT_EQ(Services::Inventory().Item(ItemType::Coins).VisualizedBalance(), 500u);
}

}  // namespace
}  // namespace rewards
