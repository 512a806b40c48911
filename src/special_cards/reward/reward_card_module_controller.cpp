#include "board/mat/hud_views.h"
#include "board/mat/mat_controller.h"
#include "contracts/device/haptics_events.h"
#include "engine/animation/tween.h"
#include "engine/core/registry.h"
#include "engine/widgets/label.h"
#include "rules/events/special_card_events.h"
#include "rules/simulator/duvedodoz_simulator.h"
#include "rules/special/currency_reward/currency_reward_card.h"
#include "special_cards/common/special_card_module.h"
#include "ui/animation/ui_animations_helper.h"
#include "ui/bursts/effect_manager.h"
#include "ui/bursts/reward_presentation_settings.h"

namespace special_cards {

using namespace engine;
using board::CardController;
using board::ILevelCoinsView;
using ui::UiAnimationsHelper;

// Writes on a coin card what it pays at the level's stake.
class RewardCardController final : public board::CardControllerOf<rules::CurrencyRewardCard> {
 public:
  static void Describe(base::Describing<RewardCardController>& type);

 private:
  void OnActivate() override {
    amount->SetText(std::to_string(Card()->Reward().Amount() * Simulator().LevelData().Multiplier));
  }

  Ref<Label> amount;
};

DESCRIBE(RewardCardController) {
  type.From<CardController>().FIELD(amount);
}
COMPONENT(RewardCardController);

// A cleared coin card floats up, sends its coins to the level's counter, and goes.
class RewardCardModuleController final : public SpecialCardModuleControllerBase {
 public:
  static void Describe(base::Describing<RewardCardModuleController>& type);

 private:
  static constexpr float secondsToRemoval = 0.3f;

  void AddEventListeners() override {
    Listen<&RewardCardModuleController::OnClearingCurrencyRewardCard>(this);
    Listen<&RewardCardModuleController::OnCurrencyRewardCardClearedUndone>(this);
  }

  void OnClearingCurrencyRewardCard(const rules::ClearingCurrencyRewardCardEvent& event) {
    const Ref<CardController> card = Mat().GetCardController(event.ClearedCard);
    card->EnqueueAnimation(RemoveCard(card, event));
  }

  // On the card's queue, so that it ends with the card.
  base::Routine RemoveCard(Ref<CardController> card, rules::ClearingCurrencyRewardCardEvent event) {
    base::Subscription hold = Mat().Stalling().StartStallingSimulatorEvents();
    Tweens::KillOf(card->Place(), true);
    card->View().SetIsClickable(false);
    card->View().PlayAnimation(board::CardAnimationId::CardFloat);
    while (card->HasAnimationPending()) co_yield base::nextFrame;

    const rules::Currency reward = event.ClearedCard->Reward();
    if (reward.Type() == rules::CurrencyType::Coins) SendCoins(*card, reward.Amount(), event.CoinResult);
    hold.Dispose();
    co_yield Wait::Seconds(secondsToRemoval);
    PlaySpecialCardRemovalAnimation(event.ClearedCard);
    EventBus().Publish(rules::UpdateCardShadesEvent{});
  }

  void SendCoins(const CardController& card, int64_t amount, int64_t total) {
    device::HapticsEvents::Double.Trigger();
    const auto counter = SceneObject::FindFirst<ILevelCoinsView>(Which::All);
    // Coins that lie open from the deal are collected before the counter is there.
    if (amount < 1 || !counter || !counter->CoinDisplayReady()) return;
    const auto isShown = [counter] { return counter && counter.As<Component>()->IsEffective(); };
    ui::EffectManager::ShowCoinBurst(amount, Mat().ToUiSpace(card.Place().Position()),
                                     counter->CoinDestinationWorldPosition(),
                                     Settings::RewardPresentation().coinBurstSettings, true)
        .OnFirstParticleFinished([counter, isShown, total, undos = undoCount, self = Ref(this)] {
          if (!isShown()) return;
          // Coins that land after an undo bring nothing.
          if (self->undoCount == undos) counter->CountCoinsTo(total);
          if (counter->CoinDisplayVfx()) UiAnimationsHelper::TriggerVFX(counter->CoinDisplayVfx());
        })
        .OnParticleFinished([counter, isShown] {
          if (isShown()) UiAnimationsHelper::AnimateBounce(counter->CoinDisplayRect());
        })
        .OnFinished([counter, isShown] {
          if (isShown() && counter->CoinDisplayVfx()) UiAnimationsHelper::StopVFX(counter->CoinDisplayVfx());
        });
  }

  // The card may still be floating.
  void OnCurrencyRewardCardClearedUndone(const rules::Undo<rules::CurrencyRewardCardClearedEvent>& undo) {
    ++undoCount;
    Mat().DestroyCardController(Mat().TryGetCardController(undo.Event.ClearedCard));
    PlayUndoCardRemovalAnimation(undo.Event.ClearedCard);
    EventBus().Publish(rules::UpdateCardShadesEvent{});
  }

  int undoCount = 0;
};

DESCRIBE(RewardCardModuleController) {
  type.From<SpecialCardModuleControllerBase>();
}
COMPONENT(RewardCardModuleController);

}  // namespace special_cards
