#include <gmock/gmock.h>

#include "contracts/economy/inventory_service.h"
#include "engine/core/time.h"
#include "engine/widgets/label.h"
#include "rewards/testing/rewards_world.h"
#include "rewards/win/level_win_popup_controller.h"
#include "rewards/win/win_feature.h"
#include "ui/popups/popup_manager.h"

namespace rewards {
namespace {

using economy::RewardType;
using engine::Ref;
using levels::LevelDifficulty;
using session::SetReward;
using testing::ElementsAre;
using testing::FloatNear;
using testing::Pair;

class WinPopup : public RewardsTest {
 protected:
  void PayOnly(session::Rewards rewards, int32_t multiplier = 1) {
    data = Outcome(session::FinishedGameReasonType::Win, multiplier);
    data->LevelWonRewards = std::move(rewards);
  }

  void Show() {
    ShowPlacesForRewards();
    popup = LevelWinPopupController::Show(data, AskWinFeatures(*data));
    const framework::IAsync<> shown = popup->ShowCompletedInfo();
    ASSERT_TRUE(RunUntil([&] { return shown.IsDone(); }, 2));
    Run(1);
  }

  std::string Shown(RewardType type) const { return popup->Rewards().At(type).controller->RewardAmountLabel()->Text(); }

  std::shared_ptr<session::EndGameData> data = Outcome(session::FinishedGameReasonType::Win);
  Ref<LevelWinPopupController> popup;
};

// Notes when each reward's show has ended.
struct Watcher final : WinFeature {
  explicit Watcher(std::optional<WinReward> own = {}) : WinFeature(WinPlace::NoTile), own(std::move(own)) {}

  std::optional<WinReward> RewardOf(const session::EndGameData&) override { return own; }
  base::Routine AfterHandOut(economy::SingleReward reward, Popup) override {
    handedOut.emplace_back(reward.type, engine::Time::Now() - start);
    co_return;
  }

  std::optional<WinReward> own;
  float start = 0;
  std::vector<std::pair<RewardType, float>> handedOut;
};

TEST_F(WinPopup, TheVariantFollowsTheLevel) {
  const auto path = [this] { return LevelWinPopupController::GetWinPopupPath(*data); };
  EXPECT_EQ(path(), "level_win");
  data->UserFacingLevelDifficulty = LevelDifficulty::Hard;
  EXPECT_EQ(path(), "level_win_hard");
  data->UserFacingLevelDifficulty = LevelDifficulty::SuperHard;
  data->CardsLeftInStockpile = 0;
  EXPECT_EQ(path(), "level_win_superhard_super");
  SetReward(data->BonusLevelRewards, RewardType::Coins, 1);
  EXPECT_EQ(path(), "level_win_bonus_super");
  context.Add<levels::IEndOfContentMode, EndOfContent>();
  data->EndOfContentCurrentRound = 7;
  Show();
  EXPECT_EQ(path(), "level_win_end_of_content");
  EXPECT_EQ(TextOf("LevelInfo"), "Round 7");
}

TEST_F(WinPopup, TilesShowAmountsBeforeTheMultiplierWithHalvesToEven) {
  PayOnly({}, 2);
  using enum RewardType;
  for (const auto& [type, amount] :
       {std::pair(Coins, 300), {Stars, 5}, {Undo, 7}, {Energy, 5}, {Dices, 4}, {WildCards, 0}}) {
    SetReward(data->LevelWonRewards, type, amount);
  }
  SetReward(data->BonusLevelRewards, Coins, 100);
  const Watcher passports(WinReward{{Passport, 6}});
  Show();

  EXPECT_THAT(popup->Rewards().Keys(), ElementsAre(Coins, Stars, Energy, Undo, Passport));
  EXPECT_EQ(popup->Rewards().At(Coins).amount, 400);
  EXPECT_THAT((std::vector{Shown(Coins), Shown(Stars), Shown(Undo), Shown(Energy), Shown(Passport)}),
              ElementsAre("200", "2", "4", "5", "3"));
}

TEST_F(WinPopup, ATileThatNobodyPaysIsRefused) {
  PayOnly({{RewardType::Coins, {RewardType::Coins, 265}}, {RewardType::Dices, {RewardType::Dices, 2}}});
  const Watcher coins(WinReward{{RewardType::Coins, 20}});
  const Watcher dice(WinReward{{RewardType::Dices, 2}});
  Show();
  EXPECT_THAT(TakeErrors(), ElementsAre(testing::HasSubstr("shows 20 Coins, but the level pays 265")));
  EXPECT_EQ(Shown(RewardType::Coins), "265");
  EXPECT_EQ(Shown(RewardType::Dices), "2");
}

TEST_F(WinPopup, TheStockPilesSumIsShownBeforeTheMultiplierWhileThePanelWaits) {
  PayOnly({}, 3);
  popup = LevelWinPopupController::Show(data);
  popup->PlayAnimationPart1(7, {});
  EXPECT_EQ(TextOf("StockCoins"), "+2");
  EXPECT_TRUE(heard.playsWinMusic);
  EXPECT_FALSE(popup->PanelContainer()->IsActiveInTree());
}

TEST_F(WinPopup, OrdinaryRewardsLeaveHalfASecondApartAndPacksLastAndAlone) {
  using enum RewardType;
  PayOnly({{Dices, {Dices, 1}}, {SeasonPassPoints, {SeasonPassPoints, 1}}, {AnyCardQuest, {AnyCardQuest, 1}}});
  SetReward(data->StickerRewards, StickerPack01, 1);
  Watcher watcher(WinReward{{CollectionsCardPackRarity2, 1}});
  Show();
  watcher.start = engine::Time::Now();
  size_t beforeTheCallback = 0;
  const auto handOut =
      engine::StartRoutine(popup->PlayAnimationPart3([&] { beforeTheCallback = watcher.handedOut.size(); }));
  ASSERT_TRUE(RunUntil([&] { return !handOut.IsRunning(); }, 4));

  const auto at = [](RewardType type, float seconds) { return Pair(type, FloatNear(seconds, 0.2f)); };
  EXPECT_THAT(watcher.handedOut, ElementsAre(at(AnyCardQuest, 0), at(SeasonPassPoints, 0.5f),
                                             at(CollectionsCardPackRarity2, 1.5f), at(StickerPack01, 2)));
  EXPECT_EQ(beforeTheCallback, 4u);
}

TEST_F(WinPopup, TheHandOutEndsThoughARewardFailsOrThePopupIsClosed) {
  PayOnly({{RewardType::Coins, {RewardType::Coins, 50}}, {RewardType::Lollipops, {RewardType::Lollipops, 1}}});
  for (const bool isClosed : {false, true}) {
    Show();
    bool isAdded = false;
    const auto handOut = engine::StartRoutine(popup->PlayAnimationPart3([&] { isAdded = true; }));
    if (isClosed) ui::PopupManager::Instance().CloseAll();
    EXPECT_TRUE(RunUntil([&] { return !handOut.IsRunning(); }, 5));
    EXPECT_TRUE(isAdded);
    EXPECT_EQ(TakeErrors().size(), isClosed ? 0u : 1u);
  }
}

TEST_F(WinPopup, AnAdGrantsAtOnceAndHoldsTheButtonUntilItsCoinsArrive) {
  PayOnly({{RewardType::Coins, {RewardType::Coins, 1234}}}, 2);
  Show();
  popup->AddAdReward(20, {});
  EXPECT_EQ(Services::Inventory().GetCoinsRealBalance(), 246u);
  EXPECT_EQ(Shown(RewardType::Coins), "617");
  Tap("CollectButton");
  EXPECT_FALSE(popup->Collect().IsDone());

  Run(2);
  EXPECT_EQ(Shown(RewardType::Coins), "740");
  EXPECT_EQ(popup->Rewards().At(RewardType::Coins).amount, 1480);

  popup->Rewards().At(RewardType::Coins).controller->SetMultiplier(1, false);
  popup->AddAdReward(20, {});
  Run(2);
  EXPECT_EQ(Shown(RewardType::Coins), "1,776") << "The stake has counted it up before";
  Tap("CollectButton");
  Tap("CollectButton");
  EXPECT_TRUE(popup->Collect().IsSuccess());
}

}  // namespace
}  // namespace rewards
