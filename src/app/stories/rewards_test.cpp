/*
 * Checks that rewards are granted at once but shown only as they arrive. The tests win levels or
 * claim bundles, then compare the real balance with the one on display while coins, energy and
 * tickets fly to their counters. Two tests follow the counting of the coins for cards left in the
 * stockpile. The claim test also kills the game in the middle to see that the grant was kept.
 */
#include <gmock/gmock.h>

#include "app/testing/scripted_player.h"
#include "contracts/economy/inventory_service.h"
#include "contracts/session/level_events.h"
#include "economy/inventory/transaction_contexts.h"
#include "engine/input/input.h"
#include "engine/platform/files.h"
#include "engine/sound/sound.h"
#include "engine/testing/finger.h"
#include "engine/widgets/label.h"
#include "hud/counters/reward_view.h"
#include "kit/home/play_button_controller.h"
#include "player_data/settings/ftue_settings.h"
#include "rewards/popup/claim_and_show.h"
#include "rewards/win/level_win_popup_controller.h"
#include "scenes/scene_manager.h"
#include "ui/bursts/effect_manager.h"
#include "ui/formatting/item_format.h"
#include "ui/header/collection_points.h"
#include "ui/header/currency_view.h"
#include "ui/header/header_controller.h"

namespace app {
namespace {

using rewards::LevelWinPopupController;
using rules::ItemType;

class Rewards : public Story {
 protected:
  // The balance on display, which lags behind the real one while a reward is in flight. Coins()
  // gives the real one.
  static int64_t Shown(ItemType item) { return Services::Inventory().Item(item).VisualizedBalance(); }
  static std::string CoinCounter() { return ui::EffectManager::Header()->CoinsView()->Label()->Text(); }
  static std::string Written(int64_t coins) { return ui::LocalizationUtilities::CurrencyAmountToNumericString(coins); }
};

TEST_F(Rewards, AWinIsPaidToTheCoinAndTheCountersRiseAsTheCoinsLand) {
  StartInLevel(3, {.coins = 3000});
  ASSERT_TRUE(PlayOn());
  // Read before the popup is awaited, as the base for the sums below. It already leaves out
  // whatever the level has cost.
  const int64_t before = Shown(ItemType::Coins);
  const int64_t won = WaitForPopup<LevelWinPopupController>()->EndGameData()->LevelWonCoins();
  WaitToSee(Written(won));
  // The win is in the real balance while the popup is still open, before the player collects it.
  EXPECT_EQ(Coins(), before + won);

  Tap("CollectButton");
  Await("the home screen", [] { return scenes::OSceneManager::GetCurrentScene() == scenes::OstrelScene::Meta; });
  // The header still has the old amount on arrival, since no coin has landed yet.
  EXPECT_EQ(CoinCounter(), Written(before));
  Await("the first coin", [before] { return Shown(ItemType::Coins) != before; });
  EXPECT_EQ(Shown(ItemType::Lightning), 0) << "The energy sets out later";

  Await("the popup to go", [] { return !SeesPopup<LevelWinPopupController>(); });
  EXPECT_EQ(CoinCounter(), Written(before + won));
  // Same sum as before collecting, so the flight changes only the display and pays nothing a
  // second time.
  EXPECT_EQ(Coins(), before + won);
  EXPECT_EQ(Shown(ItemType::Lightning), 1);
}

TEST_F(Rewards, TheStockPilesCoinsAreCountedToTheEndBeforeThePopupAndItLeavesWithItsSound) {
  StartInLevel(6);
  const auto counters = engine::SceneObject::FindFirst<hud::CoreUIRewardView>(engine::Which::All);
  PlayToTheWin();
  const auto won = WaitForPopup<LevelWinPopupController>()->EndGameData();
  ASSERT_GT(won->CoinsEarnedFromStockpile, 0);
  // The amount is final only when the counters have gone. Reading it earlier could catch the
  // counting halfway.
  Await("the counters to go", [&] { return !counters->IsEffective(); });
  EXPECT_EQ(counters->GetCoinsDisplay()->DisplayedAmount(),
            won->CoinsEarnedFromCards + won->CoinsEarnedFromStreaks + won->CoinsEarnedFromStockpile);

  // Drops the sounds posted so far, so that the count below covers only what follows the tap.
  engine::Sound::ForgetPosted();
  Tap("CollectButton");
  Await("the home screen", scenes::OSceneManager::IsInMeta);
  Step();
  EXPECT_EQ(std::ranges::count(engine::Sound::Posted(), "PLAY_PAPER_POP_UP_OUT"), 1);
}

// The win has moved the player on to a dearer level, where a card would be worth a coin more.
TEST_F(Rewards, TheStockPilesCoinsAreCountedCardByCardAtTheWonLevelsWorth) {
  StartInLevel(30);
  PlayToTheWin();
  const auto won = WaitForPopup<LevelWinPopupController>()->EndGameData();
  const auto counters = engine::SceneObject::FindFirst<hud::CoreUIRewardView>();
  std::vector<int64_t> sums{counters->EarnedCoins()};
  // Looks once per step and keeps a sum only when it has changed, so the list holds the stages of
  // the counting in order.
  while (counters->IsEffective()) {
    Step();
    if (counters->EarnedCoins() != sums.back()) sums.push_back(counters->EarnedCoins());
  }
  // More than two sums mean at least two rises, so the coins did not come in one jump.
  ASSERT_GT(sums.size(), 2u);
  const int64_t worthOfACard = won->CoinsEarnedFromStockpile / won->CardsLeftInStockpile;
  for (size_t i = 1; i < sums.size(); ++i) {
    EXPECT_GT(sums[i], sums[i - 1]);
    // Several cards may be counted within one step, so a rise need only be a multiple of a card's
    // worth. With 40 coins for 8 cards each is worth 5, and rises of 5 or 10 would both pass.
    EXPECT_EQ((sums[i] - sums[0]) % worthOfACard, 0);
  }
  EXPECT_EQ(sums.back() - sums.front(), won->CoinsEarnedFromStockpile);
}

TEST_F(Rewards, AFreeEntryFliesToThePlayButton) {
  StartAtHome(28);
  const auto button = engine::SceneObject::FindFirst<kit::PlayButtonController>();
  EXPECT_EQ(ui::EffectManager::CollectionPoint()->GetCollectionPoint(ItemType::FreeEntry), button->Place().Position());
  // The real balance is raised first and the burst only shows it, so the displayed count stays at
  // 0 until the ticket lands.
  Services::Inventory().Item(ItemType::FreeEntry).RealBalanceAdd(1, rules::ItemTransactionContext::Empty());
  ui::EffectManager::ShowBurst(rules::FreeEntry{1}, {});
  EXPECT_EQ(Shown(ItemType::FreeEntry), 0);
  Await("the ticket to land", [] { return Shown(ItemType::FreeEntry) == 1; });
}

TEST_F(Rewards, TheFirstStarsAreHandedOutBeforeThereIsATournamentToTakeThem) {
  StartAtHome(3);
  // Level indices start at 0, so level 3 has index 2 and lies just below this unlock index when it
  // is played.
  Settings::Ftue().tournamentsUnlockLevelIndex = 3;
  JumpIntoLevel(3);
  ASSERT_TRUE(PlayOn());
  CollectTheRewards();
  Await("the popup to go", [] { return !SeesPopup<LevelWinPopupController>(); });
  EXPECT_GT(Shown(ItemType::Stars), 0);
}

TEST_F(Rewards, AClaimIsGrantedAndMarkedBeforeItIsShown) {
  StartAtHome(3, {.coins = 100});
  int marks = 0;
  const auto claim = [&marks](const economy::RewardBundle& bundle) {
    return rewards::ClaimAndShow(economy::GameFeature::GameRewards, bundle,
                                 economy::TransactionContext::CreateCheatsContext(), [&marks] { ++marks; },
                                 {.flyingRewards = true});
  };
  // One item of the bundle is invalid, so the whole claim fails: the mark is not set, and the coin
  // beside it is missing from the balances checked later.
  EXPECT_ANY_THROW(claim({{}, {{ItemType::Coins, 1}, {ItemType::None, 1}}}));
  EXPECT_EQ(marks, 0);

  claim({{}, {{ItemType::Coins, 500}}});
  EXPECT_EQ(marks, 1);
  // Already granted and marked, but the display still has the 100 from the start.
  EXPECT_EQ(Shown(ItemType::Coins), 100);
  // Ends the game before the coins have been seen to land. The 600 after the new launch, 100 and
  // 500, shows that the grant was saved without waiting for them.
  Kill();
  Launch();
  EXPECT_EQ(Coins(), 600);

  claim({{}, {{ItemType::Coins, 50}, {ItemType::WildCard, 2}}});
  WaitToSee("Tap to collect");
  engine::Finger::Tap(engine::Vec2(20));
  WaitForNoPopup();
  // The 600 from before and the 50 of this claim. The refused bundle has added nothing.
  EXPECT_EQ(Shown(ItemType::Coins), 650);
}

}  // namespace
}  // namespace app
