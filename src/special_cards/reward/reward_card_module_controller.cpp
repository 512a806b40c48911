#include "board/mat/coin_flight.h"
#include "board/mat/mat_controller.h"
#include "contracts/device/haptics_events.h"
#include "engine/animation/tween.h"
#include "engine/core/registry.h"
#include "engine/widgets/label.h"
#include "rules/events/special_card_events.h"
#include "rules/simulator/duvedodoz_simulator.h"
#include "rules/special/currency_reward/currency_reward_card.h"
#include "special_cards/common/special_card_module.h"
#include "ui/bursts/reward_presentation_settings.h"

namespace special_cards {

using namespace engine;
using board::CardController;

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
    base::Subscription hold;
    if (!IsATakenCardStillShown()) hold = Mat().Stalling().StartStallingSimulatorEvents();
    Tweens::KillOf(card->Place(), true);
    card->View().SetIsClickable(false);
    card->View().SetShading(board::CardShade::TopLevelShade());
    card->View().PlayAnimation(board::CardAnimationId::CardFloat);
    while (card->HasAnimationPending()) co_yield base::nextFrame;

    const rules::Currency reward = event.ClearedCard->Reward();
    if (reward.Type() == rules::CurrencyType::Coins) SendCoins(*card, reward.Amount(), event.CoinResult);
    hold.Dispose();
    co_yield Wait::Seconds(secondsToRemoval);
    PlaySpecialCardRemovalAnimation(event.ClearedCard);
    EventBus().Publish(rules::UpdateCardShadesEvent{});
  }

  // A blast tells of the coin card that it has uncovered before it tells of the card that it took. That must not wait.
  bool IsATakenCardStillShown() const {
    const auto isTaken = [this](const CardController& card) {
      return card.MatLocation() == board::CardMatLocation::Tableau && card.View().IsClickable() &&
             rules::Is<rules::IRegularCard>(card.Card()) && !Simulator().Tableau().Contains(card.Card());
    };
    return Mat().FindFirstOrDefault(isTaken) != nullptr;
  }

  void SendCoins(const CardController& card, int64_t amount, int64_t total) {
    device::HapticsEvents::Double.Trigger();
    // Coins that land after an undo bring nothing.
    const auto isStillDue = [self = Ref(this), undos = undoCount] { return self && self->undoCount == undos; };
    const board::CoinFlight coins{.amount = amount, .total = total, .isStillDue = isStillDue, .hasExtraBurst = true};
    coins.StartFrom(card, Settings::RewardPresentation().coinBurstSettings);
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
