// What the card generator hides in a mystery card.

#include "base/errors.h"
#include "rules/dealing/card_generator.h"
#include "rules/special/bomb/bomb_card.h"
#include "rules/special/mystery/mystery_card.h"
#include "rules/table/tableau.h"

namespace rules {

namespace {

SlotDefinition SlotOf(CardType type, int additionalData = 0) {
  return {.Type = type, .AdditionalData = additionalData};
}

// The slot gets each suit-only condition that its own suit meets, so the conditions follow from
// the suit and can't contradict it.
SlotDefinition ChocolateSlotOf(CardSuit suit) {
  SlotDefinition slot{.Type = CardType::ChocolateCard, .Suit = ToCardSuitDefinition(suit)};
  for (const ActivationCondition condition : ActivationConditionSuitsOnly()) {
    if (IsMetBy(condition, suit)) slot.ActivationConditions.push_back(condition);
  }
  return slot;
}

// Both ends of the result are included. The built-in maximum is exclusive, hence the 1 taken off:
// limits of 3 and 8 would give 3 to 7.
GameFeatures::MinMax BombTimerRange(const GameFeatures& features) {
  if (features.HasRandomAdditionalDataMinMax(SpecialCard::BombCard))
    return features.GetRandomAdditionalDataMinMax(SpecialCard::BombCard);
  return {BombCard::timerRandMin, BombCard::timerRandMax - 1};
}

// When no weight is above 0, a draw gives the first card.
bool CanDrawOtherThanSquatter(const GameFeatures::Weights& weights) {
  const auto canComeUp = [](const auto& entry) { return entry.second > 0; };
  const auto isOther = [](const auto& entry) { return entry.first != SpecialCard::HoldSlotSquatterCard; };
  // Reading the front needs a list that isn't empty, which DrawMysteryReplacement checks before it
  // calls this.
  if (std::ranges::none_of(weights, canComeUp)) return isOther(weights.front());
  // One entry must pass both tests. A squatter of weight 5 beside a wild card of weight 0 gives
  // false; with weight 1 for the wild card it gives true.
  return std::ranges::any_of(weights, [&](const auto& entry) { return canComeUp(entry) && isOther(entry); });
}

}  // namespace

CardPtr CardGenerator::CreateMysteryCard() {
  // The id is taken before the hidden card is created, so an id taken from the same counter during
  // that creation comes after it.
  const CardId id{nextId++};
  return std::make_shared<MysteryCard>(id, CreateCard(DrawMysteryReplacement()));
}

// Falls back to a regular card when the level offers no special cards, when there are no weights,
// or when a second squatter is all that could be drawn.
SlotDefinition CardGenerator::DrawMysteryReplacement() {
  const GameFeatures& features = levelData.GameFeatures;
  const GameFeatures::Weights weights = features.GetAvailableCardsAndWeigthsForMysteryCard();
  if (!features.HasAvailableSpecialCards() || weights.empty()) return SlotOf(CardType::RegularCard);
  // A level has room for one squatter only.
  const bool hasSquatter = HasSquatter();
  // This check lets the loop below end. If a squatter were the sole possible result and one
  // existed already, each draw would be refused forever.
  if (hasSquatter && !CanDrawOtherThanSquatter(weights)) return SlotOf(CardType::RegularCard);
  while (true) {
    const SpecialCard drawn = features.GetMysteryCardReplacementUsingWeights(random);
    // A refused squatter is drawn again with the same weights, so the other cards keep their
    // chances relative to each other.
    if (drawn != SpecialCard::HoldSlotSquatterCard || !hasSquatter) return DefineSpecialCard(drawn);
  }
}

// Turns the drawn kind into a slot that CreateCard can build. Several kinds share one card type
// and differ in the additional data alone, such as 1, 2 or 3 for the plus cards. Cases that call
// the generator advance it, so their draws are part of the deal too.
SlotDefinition CardGenerator::DefineSpecialCard(SpecialCard specialCard) {
  switch (specialCard) {
    case SpecialCard::Plus1Card:
      return SlotOf(CardType::PlusCard, 1);
    case SpecialCard::Plus2Card:
      return SlotOf(CardType::PlusCard, 2);
    case SpecialCard::Plus3Card:
      return SlotOf(CardType::PlusCard, 3);
    case SpecialCard::ConveyorCard:
      return SlotOf(CardType::ConveyorCard, random.Next(2));
    case SpecialCard::ChocolateCard:
      // The suit is made up rather than taken, so the deck loses no card to a mystery.
      return ChocolateSlotOf(deck.FreshSuit(CardSuitDefinition::Random));
    case SpecialCard::SuitCard:
      return SlotOf(CardType::SuitCard, random.Next(2));
    case SpecialCard::LiquoriceCard:
      return SlotOf(CardType::LiquoriceCard, 1);
    case SpecialCard::DoubleLiquoriceCard:
      return SlotOf(CardType::LiquoriceCard, 2);
    case SpecialCard::WildCard:
      return SlotOf(CardType::WildCard);
    case SpecialCard::ColorBombCard:
      return SlotOf(CardType::ColorBombCard);
    case SpecialCard::StrictColorCard:
      return SlotOf(CardType::StrictColorCard, random.Next(2));
    case SpecialCard::BombCard: {
      const auto [shortest, longest] = BombTimerRange(levelData.GameFeatures);
      // Next leaves out its upper bound, so 1 is added to keep the longest timer possible: a range
      // of 3 to 7 is drawn with Next(3, 8).
      return SlotOf(CardType::BombCard, random.Next(shortest, longest + 1));
    }
    case SpecialCard::HoldSlotSquatterCard:
      return SlotOf(CardType::HoldSlotSquatterCard);
    case SpecialCard::ShyCard:
      // Always 0, but the draw is a part of the deal.
      return SlotOf(CardType::ShyCard, random.Next(1));
    case SpecialCard::StickyHandCard:
      return SlotOf(CardType::StickyHandCard);
    case SpecialCard::ShifterCard:
      return SlotOf(CardType::ShifterCard);
    // A kind without a case above fails here, so a new special card that can be drawn for
    // mysteries needs its own case.
    default:
      throw base::ArgumentOutOfRangeError("specialCard",
                                          "Cannot create a special card for: " + base::TextOf(specialCard));
  }
}

// A squatter can be defined openly by a slot of the layout or be hidden in a mystery card on the
// tableau, so both places are searched. The first is judged by the slot's definition, not by a
// card.
bool CardGenerator::HasSquatter() const {
  const auto isSquatterSlot = [](const TableauSlot& slot) {
    return slot.SlotDefinition.Type == CardType::HoldSlotSquatterCard;
  };
  const auto hidesSquatter = [](const CardPtr& card) {
    const auto* mystery = As<MysteryCard>(card);
    return mystery && mystery->HiddenCard()->Type() == CardType::HoldSlotSquatterCard;
  };
  return std::ranges::any_of(tableau.Layout(), isSquatterSlot) || tableau.Find(hidesSquatter);
}

}  // namespace rules
