#include "session/player_input.h"

#include "board/piles/mat_hold_card_controller.h"
#include "board/piles/stock_pile_controller.h"
#include "contracts/audio/audio_events.h"
#include "contracts/device/haptics_events.h"
#include "contracts/economy/inventory_service.h"
#include "contracts/session/level_views.h"
#include "engine/input/ui_events.h"
#include "levels/ftue_service.h"
#include "rewards/coins/spending.h"
#include "rules/cards/lollipop_card.h"
#include "rules/cards/wildcard.h"
#include "rules/simulator/duvedodoz_simulator.h"
#include "session/duvedodoz_logic.h"

namespace session {
namespace {

using namespace board;
using namespace rules;
using ui::TooltipOrigin;

bool Holds(ItemType item) {
  return Services::Inventory().Item(item).HasAny();
}

void Refuse(const engine::Ref<CardController>& booster) {
  if (!booster) return;
  booster->PlayAnimation(CardAnimationId::CantMove);
  audio::AudioEvents::CannotPlayACard.Trigger();
}

}  // namespace

// A card answers the press, not the release.
template <class Event>
void PlayerInput::On(void (PlayerInput::*handler)(const Event&)) {
  subscriptions += Services::EventBus().Listen<Event>([this, handler](const Event& event) {
    if constexpr (requires { event.IsMouseDown; }) {
      if (!event.IsMouseDown) return;
    }
    if (TakesMoves()) (this->*handler)(event);
  });
}

PlayerInput::PlayerInput(DuvedodozLogic& logic, MatController& mat)
    : logic(logic), simulator(logic.Simulator()), mat(mat) {
  On(&PlayerInput::OnCardInDeckClicked);
  On(&PlayerInput::OnCardInTableauClicked);
  On(&PlayerInput::OnUndoPressed);
  On(&PlayerInput::OnHoldClicked);
  On(&PlayerInput::OnHeldCardClicked);
  On(&PlayerInput::OnCardInDiscardPileClicked);
  On(&PlayerInput::OnWildcardClicked);
  On(&PlayerInput::OnLollipopClicked);
  On(&PlayerInput::OnBuyMoreCardsClicked);
  On(&PlayerInput::OnPostAdReward);
  subscriptions += Services::EventBus().Listen<CheatEnableAutoPlayEvent>([this] { autoPlay = !autoPlay; });
}

bool PlayerInput::TakesMoves() const {
  return logic.IsGameRunning() && !logic.IsWon() && !logic.HasEnded();
}

void PlayerInput::Update() {
  if (!autoPlay || !TakesMoves() || simulator.DiscardPile().IsEmpty()) return;
  const Cards playable = simulator.GetAllCardsThatCanBeActivated();
  if (playable.empty()) {
    simulator.DrawACard();
  } else {
    simulator.ClearACard(playable.front());
  }
}

void PlayerInput::OnCardInTableauClicked(const CardInTableauClickedEvent& event) {
  const CardPtr card = event.FoundCard ? event.FoundCard->Card() : nullptr;
  // A card that the rules have taken lies on the table for as long as its events are held back.
  if (!card || !simulator.Tableau().IsOnTop(card)) return;

  if (simulator.TakesATap(card)) {
    BeginMove().ClearACard(card);
    return;
  }
  event.FoundCard->TriggerCannotPlayACard();
  if (card->Type() == CardType::LockCard) audio::AudioEvents::LockCardTap.Trigger();
}

void PlayerInput::OnCardInDeckClicked(const CardInDeckClickedEvent&) {
  if (mat.StockPile().IsLocked() || IsLollipopWaiting()) return;
  BeginMove().ReturnAWildcard();
  simulator.DrawACard();
}

void PlayerInput::OnCardInDiscardPileClicked(const CardInDiscardPileClickedEvent&) {
  device::HapticsEvents::Light.Trigger();
  if (simulator.HoldSlot().IsEmpty()) {
    BeginMove().Hold();
  } else if (!Is<Wildcard>(simulator.DiscardPile().TopCard())) {
    BeginMove().UnHold();
  }
}

void PlayerInput::OnHeldCardClicked(const CardInHoldClickedEvent&) {
  if (Is<Wildcard>(simulator.DiscardPile().TopCard())) return mat.HoldCard().AnimateCannotUnHoldCard();
  device::HapticsEvents::Light.Trigger();
  BeginMove().UnHold();
}

void PlayerInput::OnHoldClicked(const UIHoldCardButtonClickedEvent&) {
  const HoldSlot& slot = simulator.HoldSlot();
  const CardPtr top = simulator.DiscardPile().TopCard();
  if (!Is<LollipopCard>(top)) {
    if (!slot.IsEnabled()) Services::EventBus().Publish(UIHoldSlotSquatterOnClickEvent{});
    if (slot.IsEmpty()) BeginMove().Hold();
  } else if (!slot.IsEnabled()) {
    BeginMove().UseALollipopCard(Cast<LollipopCard>(top), nullptr, true);
  } else if (const auto spot = mat.Find<ILollipopSpot>(); spot && slot.IsEmpty()) {
    spot->CancelLollipop();
  }
}

bool PlayerInput::IsLollipopWaiting() const {
  return Is<LollipopCard>(simulator.DiscardPile().TopCard());
}

bool PlayerInput::IsBoosterOnDiscardPile() const {
  return Is<Wildcard>(simulator.DiscardPile().TopCard()) || IsLollipopWaiting();
}

void PlayerInput::OnWildcardClicked(const CardInWildcardSpotClickedEvent& event) {
  if (IsBoosterOnDiscardPile()) return;
  const bool isFree = Services::Ftue().Flags().IsWildcardFree || Holds(ItemType::WildCard);
  const auto play = [this] { BeginMove().PlayAWildcard(); };
  if (!WhenPaidFor(isFree, simulator.WildcardCost().Currency(), TooltipOrigin::Wildcard, play)) {
    Refuse(event.TargetCardController);
  }
}

void PlayerInput::OnLollipopClicked(const CardInLollipopSpotClickedEvent& event) {
  if (IsBoosterOnDiscardPile()) return;
  const auto play = [this] { BeginMove().PlayALollipopCard(); };
  if (!WhenPaidFor(Holds(ItemType::Lollipop), simulator.LollipopCost().Currency(), TooltipOrigin::Lollipop, play)) {
    Refuse(event.TargetCardController);
  }
}

void PlayerInput::OnUndoPressed(const UIUndoButtonPressedEvent&) {
  const bool isFree = simulator.LastActionFreeToUndo() || Holds(ItemType::Undo);
  WhenPaidFor(isFree, simulator.UndoCost().Currency(), TooltipOrigin::Undo, [this] {
    mat.Stalling().UndoStallingEvent();
    simulator.UndoLastAction();
  });
}

void PlayerInput::OnBuyMoreCardsClicked(const BuyMoreCardsClickedEvent& event) {
  // The move that is still being shown may have brought some.
  if (!BeginMove().StockPile().IsEmpty()) return;
  WhenPaidFor(Holds(ItemType::ExtraCards), simulator.BuyNewCardsCost().Currency(), TooltipOrigin::MoreCards,
              [this, onBought = event.OnCardsBoughtAction] {
                BeginMove().BuyMoreCards(Services::Ftue().HasEgpEverBeenUsed());
                if (onBought) onBought();
              });
}

void PlayerInput::OnPostAdReward(const PostAdRewardEvent& event) {
  BeginMove().AddMoreCards(event.EgpMoreCardsAmount);
  if (event.OnCardsAddedAction) event.OnCardsAddedAction();
}

DuvedodozSimulator& PlayerInput::BeginMove() const {
  mat.Stalling().FastForwardStallingEvent();
  return simulator;
}

bool PlayerInput::WhenPaidFor(bool isFree, Currency cost, TooltipOrigin origin, std::function<void()> move) {
  if (isFree) {
    move();
    return true;
  }
  // The coins may come when the level is long over.
  const auto moveIfStillPlaying = [this, move = std::move(move), gone = life.Token()] {
    if (!gone.IsCancelled() && TakesMoves()) move();
  };
  const auto payment = rewards::PrepareToSpend(Services::Inventory(), cost, true, origin).Then(moveIfStillPlaying);
  // The second half of a double click on a card must not close what has just opened.
  if (!payment.IsSuccess()) engine::UiEvents::NoteAnAnswer();
  return payment.IsSuccess();
}

}  // namespace session
