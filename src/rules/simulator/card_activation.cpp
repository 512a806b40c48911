// Which action a tap on a card, or on the stock pile, stands for.

#include "framework/guards.h"
#include "rules/actions/clear_a_regular_card_simulator_action.h"
#include "rules/actions/clear_a_wildcard_simulator_action.h"
#include "rules/actions/composite_action.h"
#include "rules/actions/consume_discard_pile_top_card_simulator_action.h"
#include "rules/actions/draw_a_card_simulator_action.h"
#include "rules/actions/trigger_blocker_simulator_action.h"
#include "rules/simulator/duvedodoz_simulator.h"
#include "rules/special/color_bomb/activate_color_bomb_card_simulator_action.h"
#include "rules/special/currency_reward/clear_currency_reward_card_simulator_action.h"
#include "rules/special/flying/flying_card_simulator_action.h"
#include "rules/special/liquorice/unlock_liquorice_card_simulator_action.h"
#include "rules/special/lock_and_key/use_key_simulator_action.h"
#include "rules/special/moving_lock/clear_moving_lock_card_simulation_action.h"
#include "rules/special/mystery/clear_a_mystery_card_simulator_action.h"
#include "rules/special/plus/clear_a_plus_card_simulator_action.h"
#include "rules/special/shy/dispel_blocker_simulator_action.h"
#include "rules/special/sticky_hand/clear_sticky_hand_card_simulator_action.h"
#include "rules/special/suit/clear_suit_card_simulator_action.h"
#include "rules/special/ufo/destroy_ufo_repair_card_simulator_action.h"

namespace rules {

namespace {

// For a card that is no regular card while its blocker is active. Only a wildcard gets at chocolate and shy cards.
ActionPtr CreateHitOnBlocker(DuvedodozSimulator& simulator, const CardPtr& card) {
  // Liquorice and flying cards get their action before the discard pile is looked at, so a
  // wildcard on top makes no difference to this choice.
  if (const auto liquorice = Cast<LiquoriceBlockerCard>(card))
    return simulator.Make<UnlockLiquoriceCardSimulatorAction>(liquorice);
  if (const auto flying = Cast<FlyingBlockerCard>(card)) return simulator.Make<FlyingCardSimulatorAction>(flying);
  const BlockerHit hit{.triggerCard = simulator.DiscardPile().TopCard(), .consumesTriggerCard = true};
  // With a regular card on the discard pile, a shy or chocolate card whose blocker is active ends
  // here, and ClearACard answers false.
  if (!Is<Wildcard>(hit.triggerCard)) return nullptr;
  // Shy cards are picked out first because the last line takes whatever is left, which from the
  // switch below is chocolate.
  if (const auto shy = Cast<ShyBlockerCard>(card)) return simulator.Make<DispelBlockerSimulatorAction>(shy, hit);
  return simulator.Make<TriggerBlockerSimulatorAction>(card, hit);
}

}  // namespace

// Picks the action by the card's type and doesn't ask CanBeActivated, so a result is no proof that
// the card can be played now. forceClear reaches ClearARegularCardSimulatorAction and has no
// effect on the other types.
ActionPtr DuvedodozSimulator::CreateCardActivationAction(const CardPtr& card, bool forceClear) {
  switch (framework::Guard::Against.Null(card, "cardToClear")->Type()) {
    case CardType::LiquoriceCard:
    case CardType::FlyingCard:
    case CardType::ChocolateCard:
    case CardType::ShyCard:
      // A flying card with an active blocker gets FlyingCardSimulatorAction here, while the same
      // card without one falls through and is cleared like a regular card.
      if (HasActiveBlocker(card)) return CreateHitOnBlocker(*this, card);
      [[fallthrough]];
    case CardType::RegularCard:
    case CardType::BombCard:
    case CardType::ConveyorCard:
    case CardType::LinkedCard:
    case CardType::ShifterCard:
    case CardType::StrictColorCard:
    case CardType::StrictColorLinkedCard:
      return Make<ClearARegularCardSimulatorAction>(Cast<IRegularCard>(card), forceClear);
    case CardType::MovingLockCard:
      return Make<ClearMovingLockCardSimulationAction>(Cast<MovingLockBlockerCard>(card));
    case CardType::UfoRepairCard:
      return Make<DestroyUfoRepairCardSimulatorAction>(Cast<UfoRepairCard>(card));
    case CardType::StickyHandCard:
      return Make<ClearStickyHandCardSimulatorAction>(Cast<StickyHandCard>(card));
    case CardType::PlusCard:
      return Make<ClearAPlusCardSimulatorAction>(Cast<PlusCard>(card), ActivateCardReason::User);
    case CardType::KeyCard:
      return Make<UseKeySimulatorAction>(Cast<KeyCard>(card), false);
    case CardType::WildCard:
      return Make<ClearAWildcardSimulatorAction>(Cast<Wildcard>(card));
    case CardType::CurrencyRewardCard:
      return Make<ClearCurrencyRewardCardSimulatorAction>(Cast<CurrencyRewardCard>(card));
    case CardType::ColorBombCard:
      return Make<ActivateColorBombCardSimulatorAction>(Cast<ColorBombCard>(card));
    case CardType::SuitCard:
      return Make<ClearSuitCardSimulatorAction>(Cast<SuitCard>(card));
    case CardType::MysteryCard:
      return Make<ClearAMysteryCardSimulatorAction>(Cast<MysteryCard>(card));
    // Listed so that a tap on them is ignored. A type that is in no case reaches the default and
    // throws, so a new CardType needs a place in this switch.
    case CardType::SodaCannonCard:
    case CardType::HoldSlotGateCard:
    case CardType::HoldSlotSquatterCard:
    case CardType::LockCard:
    case CardType::MultiLockCard:
    case CardType::MultiLockCardWithBomb:
    case CardType::LocationCard:
    case CardType::UfoCrashedCard:
      return nullptr;
    default:
      // Through the reference, typeid gives the card's own class for the message. This branch has
      // to stay last, because C++ lets no later label jump past the initialization of unknown.
      const ICard& unknown = *card;
      throw base::ArgumentOutOfRangeError("cardToClear", "Type of card " + base::NameOf(typeid(unknown)));
  }
}

ActionPtr DuvedodozSimulator::CreateDrawCardAction(const CardPtr& card, DrawCardReason reason) {
  const bool checkForMissedOpportunity = reportsMissedOpportunities && !levelData.IsBonus();
  ActionPtr draw = Make<DrawACardSimulatorAction>(reason, checkForMissedOpportunity);
  const auto colorBomb = Cast<ColorBombCard>(card);
  // DrawACard has peeked at this card without taking it, and for anything but a color bomb the
  // plain draw is enough.
  if (!colorBomb) return draw;
  // The draw, the blast and the removal are added in that order and go to Execute as one action,
  // so they are recorded as one move. The draw is moved into the composite, which leaves the
  // variable empty.
  const auto blast = Make<CompositeAction>();
  blast->AddAction(std::move(draw))
      .AddAction(Make<ActivateColorBombCardSimulatorAction>(colorBomb))
      .AddAction(Make<ConsumeDiscardPileTopCardSimulatorAction>(true));
  return blast;
}

}  // namespace rules
