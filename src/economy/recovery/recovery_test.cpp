/*
 * Plays whole rounds in a launched game and judges both recovery services by the coin balance and
 * the popup. Play does what the end of a round does, in the order the services rely on, and each
 * test sets the coins first to decide which service can step in.
 */
#include "contracts/session/end_game_data.h"
#include "economy/recovery/bankruptcy_service.h"
#include "economy/recovery/free_recovery_bundle_service.h"
#include "economy/testing/economy_fixture.h"
#include "engine/widgets/label.h"
#include "levels/level_journal.h"
#include "player_data/settings/features/recovery_and_upsell_settings.h"
#include "ui/popups/granted_rewards_popup.h"
#include "ui/popups/popup_manager.h"

namespace economy {
namespace {

using enum levels::FinishedGameReasonType;

struct Recovery : EconomyTest {
  Recovery() { LaunchAndOpenShop(); }

  void Play(levels::FinishedGameReasonType reason) {
    Enter(scenes::OstrelScene::Core);
    const auto end = std::make_shared<session::EndGameData>();
    end->Reason = reason;
    // The journal comes first, as the bankruptcy check on arrival at home counts this round too.
    // The end event must also precede the arrival, where the losses are compared with the
    // threshold.
    context->GetService<levels::LevelJournalService>().OnGameEnded(++rounds, 1, reason);
    context->Publish(session::GameEndEvent{end});
    Enter(scenes::OstrelScene::Meta, end);
    Step(5);
  }

  static void SetCoins(uint32_t coins) { Services::Inventory().GetCoins().SetBalance(coins, nullptr); }
  static auto Popup() { return ui::PopupManager::Instance().Find<ui::GenericGrantedRewardsPopupController>(); }

  int64_t rounds = 0;
};

// At level 30 the entry fee is 250 coins, and the bundle is worth five.
TEST_F(Recovery, ABankruptPlayerIsHelpedOnceADay) {
  // One coin short of the fee. The bundle adds 5 x 250 = 1250.
  SetCoins(249);
  Play(Quit);
  EXPECT_EQ(Balance(), 249u + 1250);
  SetCoins(0);
  Play(Quit);
  EXPECT_EQ(Balance(), 0u);

  base::Clock::Advance(base::TimeSpan::FromHours(13));
  // It is the next day by now, but a win brings no bundle on the home screen; only the explicit
  // call does.
  Play(Win);
  EXPECT_EQ(Balance(), 0u);
  Services::Bankruptcy().TryRecover();
  // The second call must not pay again, which would make 2500.
  Services::Bankruptcy().TryRecover();
  Step(5);
  EXPECT_EQ(Balance(), 1250u);
}

TEST_F(Recovery, NobodyElseIs) {
  SetCoins(250);
  Play(Quit);
  EXPECT_EQ(Balance(), 250u);
  SetCoins(0);
  admittance = levels::Admittance::FreeEntryTicket;
  // A free ticket keeps these rounds from being helped, while they still count for the day. After
  // five the player is eligible; the sixth is over the maximum.
  for (int round = 2; round <= 5; ++round) Play(Quit);
  admittance = levels::Admittance::EntryFee;
  EXPECT_TRUE(Services::Bankruptcy().CheckEligibility());
  Play(Quit);
  EXPECT_EQ(Balance(), 0u);
}

TEST_F(Recovery, TwoLossesAfterAPurchaseEarnABundleThatWaitsUntilItIsSeen) {
  const auto buyAndPlay = [&](std::vector<levels::FinishedGameReasonType> reasons) {
    // Enough for the fee, so that the bankruptcy bundle stays out of the sums.
    SetCoins(1000);
    context->Publish(AddPurchasedProductsEvent{.ProductId = "PQXHCPack1"});
    for (auto reason : reasons) Play(reason);
  };
  Settings::Get<player_data::FreeRecoveryBundleSettings>().enabled = true;
  // The win ends the episode after one loss, and the two quits behind it belong to none.
  buyAndPlay({Quit, Win, Quit, Quit});
  EXPECT_FALSE(Popup());
  buyAndPlay({Quit, Quit});
  ASSERT_TRUE(Popup());

  const engine::SceneObject& promised = Popup()->Owner().FirstBelow<ui::GenericRewardItem>()->Owner();
  EXPECT_EQ(promised.Find("Amount")->Get<engine::Label>()->Text(), "+500");

  Enter(scenes::OstrelScene::Core);
  // Closed away from home, the popup doesn't count as seen: no coins, and the grant stays saved.
  ui::PopupManager::Instance().CloseAll();
  Run(1);
  EXPECT_EQ(Balance(), 1000u);
  EXPECT_TRUE(saves.Written<FreeRecoveryBundleData>()->grantPending);
  GoHome();
  Run(1);
  Popup()->Close();
  Run(1);
  EXPECT_EQ(Balance(), 1500u);
  // The cool-down has begun, so this purchase opens no episode.
  buyAndPlay({Quit, Quit});
  EXPECT_FALSE(Popup());
}

}  // namespace
}  // namespace economy
