// The entry fee, the coin chest, and the music.

#include "contracts/economy/scaled_coins.h"
#include "contracts/rewards/coin_refill_service.h"
#include "contracts/rewards/periodic_reward_service.h"
#include "economy/inventory/transaction_contexts.h"
#include "economy/payments/payments.h"
#include "engine_support/screen/ui_rects.h"
#include "hud/menu/settings_popup.h"
#include "rewards/play/play_popup_controller.h"
#include "telemetry/details.h"
#include "telemetry/funnel_steps.h"
#include "tutorials/meta_tutorial.h"
#include "tutorials/postcard_hints.h"
#include "tutorials/tutorial_data.h"
#include "ui/bursts/effect_manager.h"
#include "ui/controls/input_blocker.h"

namespace tutorials {
namespace {

using base::Routine;
using rewards::PlayPopupController;
namespace FunnelSteps = telemetry::FunnelSteps;

class Level3FirstTimePayingTheEntryFeeMetaTutorial final : public MetaTutorial {
  Routine Flow() override {
    co_yield WaitOutWinCelebration();
    co_yield WaitForPopup<PlayPopupController>();

    isStarted = true;
    FunnelSteps::Level3MetaHint1Shown.Track();
    const auto purse = Home()->CounterOf(rules::CurrencyType::Coins);
    co_yield Say("Tutorials.Meta.EntryCost01", Left).WithConfirm().At(purse).UntilBlockedTap();
    co_yield HaveSomeCoinsOnUs(purse);

    FunnelSteps::Level3MetaLetsPlayShown.Track();
    if (const auto popup = Popup<PlayPopupController>()) {
      // The fee stands above it.
      Spot button = Spot::Around(&popup->PlayButton()->Owner(), engine::Vec2(GuidedStep::usualScale));
      button.isPointedAtFromTheSide = true;
      co_yield Say("Tutorials.Meta.EntryCost02", Left).At(button).UntilClick();
    }
  }

  Routine HaveSomeCoinsOnUs(engine::Ref<engine::UiTransform> purse) {
    FunnelSteps::Level3MetaCollectingCoins.Track();
    const ui::InputBlocker blocker;
    const rules::Coins gift = Services::ScaledCoinsConversion().ConvertToCoinsForCurrentUserLevel(
        Settings::Tutorials().amountOfScaledCoinsToGiveAtEntryFreeIntroductionTutorial, rules::ItemType::ScaledCoins);
    const auto context = economy::TransactionContext::For(economy::GameFeature::FreeCoinWidget)
                             .FeatureDetails("SeededCoins")
                             .GameRoundId(telemetry::GetGameRoundId())
                             .Build();
    economy::Deposit(economy::RewardBundle::Items(1, gift), context, [this] { MarkAsCompleted(); });
    if (gift.Amount <= 0) co_return;
    const engine::Vec3 middle = ToWorldPositionFor(engine_support::ScreenPosition::ScreenCenter(), *purse);
    co_yield engine_support::AsyncOperationCoroutine(ui::EffectManager::ShowBurst(gift, middle, true));
  }

  void Dispose() override {
    if (isStarted) FunnelSteps::Level3MetaFinished.Track();
  }

  bool isStarted = false;
};

class CoinChestTutorial : public MetaTutorial {
 protected:
  static bool IsChestReady() { return HomeButton(HomePlace::CoinChest) && Services::PeriodicReward().IsReady(); }

  Routine PointAtTheChest(ScreenPos place) {
    constexpr float scale = 2.3f;
    return ButtonStep("Tutorials.Meta.HourlyCoins.Text1", place, HomeButton(HomePlace::CoinChest), scale);
  }
};

class MetaCoinsTutorial final : public CoinChestTutorial {
 public:
  static bool ShouldRun() {
    return !Settings::CoinRefillServiceSettings().featureEnabled && LevelWon() && IsChestReady();
  }

 private:
  Routine Flow() override {
    co_yield WaitForAQuietHome();
    FunnelSteps::Level5RewardHintShown.Track();
    co_yield PointAtTheChest(NextToHostRight);
    FunnelSteps::Level5RewardHintHidden.Track();
  }
};

// It never marks itself: each of its hints has a counter.
class MetaContextualTutorial final : public CoinChestTutorial {
 public:
  static bool ShouldRun() { return Services::Tutorials().CanShowMetaContextualTutorial(); }

 private:
  static bool CanReinforceCoinRewards() { return Services::Tutorials().ShowCoinRewardTutorial() && IsChestReady(); }

  void OnTutorialStarted() override { FtueFlags().HasMetaTutorial = IsPostcardHintDue() || CanReinforceCoinRewards(); }

  Routine Flow() override {
    co_yield WaitForAQuietHome();
    if (IsPostcardHintDue()) {
      co_yield Services::GetService<IPostcardHints>().ShowCompleteOrFinishPostcardTutorial();
    } else if (CanReinforceCoinRewards()) {
      co_yield PointAtTheChest(NextToHost);
      Services::Tutorials().IncreaseCoinRewardTutorialShownCount();
    }
  }
};

// Tells where the music is chosen, unless the player has found out.
class Level21MetaTutorial final : public MetaTutorial {
 public:
  static bool ShouldRun() { return !LevelNotWon() && Services::Ftue().GetMusicButtonClickedCount() <= 1; }

 private:
  Routine Flow() override {
    co_yield ShowATip([this] {
      const auto settings = engine::SceneObject::FindFirst<hud::SettingsButtonView>();
      if (!settings) return;
      settings->ActivateTooltip();
      MarkAsCompleted();
    });
  }
};

const Lesson<Level3FirstTimePayingTheEntryFeeMetaTutorial> entryFee;
const Lesson<MetaCoinsTutorial> coinChest;
const Lesson<MetaContextualTutorial> reminders;
const Lesson<Level21MetaTutorial> music;

}  // namespace
}  // namespace tutorials
