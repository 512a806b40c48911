/*
 * Turns an executed action into a plain record and plays such a record again on a simulator. The
 * class of the action settles the type, and the card that it concerned is kept by id and text. On
 * replay the type picks the simulator call, and a card to be cleared is looked up by its id in the
 * new tableau. A new kind of action needs a branch in CalculateType to be recorded and a case in
 * Replay to be played again.
 */
#include "rules/simulator/user_action.h"

#include <fmt/core.h>

#include "base/type.h"
#include "rules/actions/buy_cards_simulator_action.h"
#include "rules/actions/draw_a_card_simulator_action.h"
#include "rules/actions/hold_simulator_action.h"
#include "rules/actions/play_a_wild_card_simulator_action.h"
#include "rules/actions/un_hold_simulator_action.h"
#include "rules/actions/undo_last_action.h"
#include "rules/actions/use_wild_card_simulation_action.h"
#include "rules/special/color_bomb/activate_color_bomb_card_simulator_action.h"
#include "rules/special/ufo/activate_ufo_card_simulator_action.h"

namespace rules {

namespace {

// The interface is tested first, so whatever implements ITableauCardAction counts as activating a
// card. The comparisons after it want the exact class, and a subclass of one of those would reach
// the throw.
UserActionType CalculateType(const SimulatorAction& action) {
  if (dynamic_cast<const ITableauCardAction*>(&action)) return UserActionType::ActivateCardOnTableau;
  const std::type_info& type = typeid(action);
  if (type == typeid(UseWildCardSimulationAction)) return UserActionType::ActivateCardOnTableau;
  if (type == typeid(BuyCardsSimulatorAction)) return UserActionType::BuyCards;
  if (type == typeid(DrawACardSimulatorAction)) return UserActionType::DrawACard;
  if (type == typeid(HoldSimulatorAction)) return UserActionType::Hold;
  if (type == typeid(PlayAWildCardSimulatorAction)) return UserActionType::WildcardPlayed;
  if (type == typeid(UndoLastAction)) return UserActionType::UndoLastAction;
  if (type == typeid(UnHoldSimulatorAction)) return UserActionType::UnHold;
  if (type == typeid(ActivateColorBombCardSimulatorAction)) return UserActionType::ColorBombCardPlayed;
  if (type == typeid(ActivateUfoCardSimulatorAction)) return UserActionType::UfoCardPlayed;
  throw base::NotImplementedError("Type of : " + base::NameOf(type));
}

// Null for a move without a card, such as a hold, which leaves CardId at 0. The card of a draw is
// recorded too, but Replay does not look at it.
CardPtr CardOf(const SimulatorAction& action) {
  if (const auto* onTableau = dynamic_cast<const ITableauCardAction*>(&action)) return onTableau->Card();
  if (const auto* onWildcard = dynamic_cast<const UseWildCardSimulationAction*>(&action))
    return onWildcard->TargetCard();
  const auto* draw = dynamic_cast<const DrawACardSimulatorAction*>(&action);
  return draw ? draw->DrawnCard() : nullptr;
}

// The id decides. A card whose text differs is logged as an error but still returned, so the
// replay goes on; an id that is not on the tableau throws.
CardPtr FindCard(const UserAction& record, const DuvedodozSimulator& simulator) {
  CardPtr card = simulator.Tableau().Find([&](const CardPtr& other) { return other->Id().value == record.CardId; });
  const std::string recorded = record.CardToString.value_or("");
  if (!card) throw base::InvalidOperationError(fmt::format("Card not found: {}, {}", record.CardId, recorded));
  if (card->ToString() != recorded) {
    simulator.Logger().Error(
        fmt::format("Found card do not match! Tried to find: {}, but instead got: {}", recorded, card->ToString()));
  }
  return card;
}

}  // namespace

DESCRIBE(UserAction) {
  type.FIELD(Type).FIELD(TypeName).FIELD(CardId).FIELD(CardToString).FIELD(StartTime);
}

// Type is declared before TypeName and so is initialized first, which lets TextOf read it here.
// Swapping the two fields in the struct would break that.
UserAction::UserAction(const SimulatorAction& action) : Type(CalculateType(action)), TypeName(base::TextOf(Type)) {
  if (action.ExecutionStartTime) StartTime = base::Format(*action.ExecutionStartTime, "yy-MM-dd hh:mm:ss");
  if (const CardPtr card = CardOf(action)) {
    CardId = card->Id().value;
    CardToString = card->ToString();
  }
}

void UserAction::Replay(DuvedodozSimulator& simulator, bool hasEgpBeenUsed) const {
  switch (Type) {
    case UserActionType::ActivateCardOnTableau:
      // The use of a wildcard on a card is recorded under this type as well, so one call replays
      // both.
      simulator.ClearACard(FindCard(*this, simulator));
      break;
    case UserActionType::Hold:
      simulator.Hold();
      break;
    case UserActionType::UnHold:
      simulator.UnHold();
      break;
    case UserActionType::BuyCards:
      // The only case that reads hasEgpBeenUsed.
      simulator.BuyMoreCards(hasEgpBeenUsed);
      break;
    case UserActionType::DrawACard:
      simulator.DrawACard();
      break;
    case UserActionType::WildcardPlayed:
      simulator.PlayAWildcard();
      break;
    case UserActionType::UndoLastAction:
      simulator.UndoLastAction();
      break;
    // ColorBombCardPlayed and UfoCardPlayed can be recorded but have no case, so they end up here.
    default:
      throw base::ArgumentOutOfRangeError("Type", "This move cannot be replayed: " + base::TextOf(Type));
  }
}

}  // namespace rules
