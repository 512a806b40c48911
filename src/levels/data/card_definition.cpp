/*
 * Holds the form in which a level's cards are stored, and converts it both ways:
 * `ToSlotDefinition` turns a definition into a slot for the rules, and `ToCardDefinition`
 * describes a card in play. The factories set only the fields that their type needs and leave the
 * rest at their defaults. What `additionalData` means depends on the card's type, so the two have
 * to be read and changed together.
 */
#include "levels/data/card_definition.h"

#include <fmt/core.h>

#include <cmath>
#include <utility>

#include "base/errors.h"
#include "base/numbers.h"
#include "base/type.h"
#include "rules/addons/bomb_addon.h"
#include "rules/addons/locking_addon.h"
#include "rules/level/additional_data.h"
#include "rules/special/currency_reward/currency_reward_card.h"
#include "rules/special/plus/plus_card.h"
#include "rules/special/suit/suit_card.h"

namespace levels {
namespace {

using rules::CardSuitDefinition;
using rules::CardType;

// Indices 0 to 2 replace one part of the packed number and keep the others. Any other index
// replaces the whole number with `value`.
int32_t WithPart(int32_t data, int32_t value, int32_t index) {
  if (index == 0) return rules::AdditionalDataUtils::EncodeA(data, value);
  if (index == 1) return rules::AdditionalDataUtils::EncodeB(data, value);
  return index == 2 ? rules::AdditionalDataUtils::EncodeC(data, value) : value;
}

}  // namespace

DESCRIBE(AddonDefinition) {
  type.FIELD(type, {.key = "t"}).FIELD(penaltyCardsAmount, {.key = "bmb_p"}).FIELD(turnsToExplode, {.key = "bmb_t"});
}

std::shared_ptr<const rules::IAddon> AddonDefinition::Instantiate() const {
  if (type == AddonType::Locking) return std::make_shared<rules::LockingAddon>();
  if (type == AddonType::Bomb) return std::make_shared<rules::BombAddon>(penaltyCardsAmount, turnsToExplode);
  // A new addon type needs its own branch above, or a level that uses it fails here.
  throw base::NotImplementedError("Addon not defined in AddonDefinition");
}

// The aliases are short names for the fields in stored data, so they have to stay as they are when
// a member is renamed.
DESCRIBE(CardDefinition) {
  type.FIELD(type, {.alias = "t"}).FIELD(suit, {.alias = "s"}).FIELD(rank, {.alias = "r"});
  type.FIELD(addons, {.alias = "ad"}).FIELD(forceFaceUp, {.alias = "f"}).FIELD(additionalData, {.alias = "a"});
  type.FIELD(cardBombMoves, {.alias = "ccm"}).FIELD(cardBombPenaltyAmount, {.alias = "ccp"});
  type.FIELD(multiLockRequiredCards, {.alias = "l"}).FIELD(activationConditions, {.alias = "ac"});
}

CardDefinition CardDefinition::CreateRegular(CardSuitDefinition suit, rules::CardRankDefinition rank,
                                             bool forceFaceUp) {
  return {.suit = suit, .rank = rank, .forceFaceUp = forceFaceUp};
}

CardDefinition CardDefinition::CreateSuit(rules::SuitColor color, bool forceFaceUp) {
  // The colour itself is kept as a number in `additionalData`. The suit is only one that matches
  // it, spades for black and hearts for anything else.
  return {.type = CardType::SuitCard,
          .suit = color == rules::SuitColor::Black ? CardSuitDefinition::Spades : CardSuitDefinition::Hearts,
          .forceFaceUp = forceFaceUp,
          .additionalData = static_cast<int32_t>(color)};
}

CardDefinition CardDefinition::CreateMultiLockCard(bool forceFaceUp, Requisites requiredCards) {
  return {
      .type = CardType::MultiLockCard, .forceFaceUp = forceFaceUp, .multiLockRequiredCards = std::move(requiredCards)};
}

CardDefinition CardDefinition::CreateMultiLockCardWithBomb(bool forceFaceUp, int32_t turns, int32_t penaltyAmount,
                                                           Requisites requiredCards) {
  return {.type = CardType::MultiLockCardWithBomb,
          .forceFaceUp = forceFaceUp,
          .cardBombMoves = turns,
          .cardBombPenaltyAmount = penaltyAmount,
          .multiLockRequiredCards = std::move(requiredCards)};
}

rules::SlotDefinition CardDefinition::ToSlotDefinition() const {
  rules::SlotDefinition slot{type, rank, suit, forceFaceUp, additionalData};
  // The types fall into three groups. Multi-lock cards return slots of their own, the types that
  // break out get the activation conditions at the end, and the default returns the slot without
  // them. A new type that has conditions must therefore be listed here, or they are dropped.
  switch (type) {
    case CardType::MultiLockCard:
      return rules::SlotDefinition::CreateMultiLockSlot(forceFaceUp, multiLockRequiredCards);
    case CardType::MultiLockCardWithBomb:
      return rules::SlotDefinition::CreateBombBlockerSlot(forceFaceUp, cardBombMoves, cardBombPenaltyAmount,
                                                          multiLockRequiredCards);
    case CardType::ChocolateCard:
      // Whatever number the level has stored for this type is not passed on.
      slot.AdditionalData = 0;
      break;
    case CardType::HoldSlotGateCard:
      // A gate's slot is random in rank and suit, even if the definition names some.
      slot.Rank = rules::CardRankDefinition::Random;
      slot.Suit = CardSuitDefinition::Random;
      break;
    case CardType::StrictColorLinkedCard:
    case CardType::SodaCannonCard:
      break;
    default:
      return slot;
  }
  slot.ActivationConditions = activationConditions;
  return slot;
}

std::string CardDefinition::ToString() const {
  return fmt::format("{} {} of {}, {}", base::TextOf(type), base::TextOf(rank), base::TextOf(suit),
                     forceFaceUp ? "Force Face Up" : "Not forced");
}

// Overwrites all three bomb fields, so requirements set earlier are lost. The type is left as it
// is.
void CardDefinition::InitializeCardBombDataToDefault() {
  using enum rules::MultiLockRequisiteType;
  cardBombMoves = 3;
  cardBombPenaltyAmount = 3;
  multiLockRequiredCards = {Hearts, Clubs, Diamonds};
}

// Returns the whole number from before, not just the part that was replaced. Handing that back
// with an index of 3 restores it, since such an index replaces everything.
int32_t CardDefinition::UpdateCardDefinitionWithAdditionalData(int32_t value, int32_t index) {
  const int32_t before = std::exchange(additionalData, WithPart(additionalData, value, index));
  // For this type the suit follows the new number: 0 gives diamonds and 1 gives clubs. Other
  // numbers leave the suit as it was.
  if (type == CardType::StrictColorCard && additionalData == 0) suit = CardSuitDefinition::Diamonds;
  if (type == CardType::StrictColorCard && additionalData == 1) suit = CardSuitDefinition::Clubs;
  return before;
}

CardDefinition ToCardDefinition(const rules::ICard& card) {
  // Regular cards are told by their interface, which has the suit and the rank, and the others by
  // their type below.
  if (const auto* regular = rules::As<rules::IRegularCard>(card)) {
    return CardDefinition::CreateRegular(ToCardSuitDefinition(regular->Suit()), ToRankDefinition(regular->Rank()),
                                         !card.IsFacingUp());
  }
  switch (card.Type()) {
    case CardType::CurrencyRewardCard:
      return CardDefinition::CreateCoinsCard(
          base::Narrow<int32_t>(rules::As<rules::CurrencyRewardCard>(card)->Reward().Amount()));
    case CardType::PlusCard:
      return CardDefinition::CreatePlusCard(rules::As<rules::PlusCard>(card)->NumberOfCardsToAdd());
    case CardType::SuitCard:
      return CardDefinition::CreateSuit(rules::As<rules::SuitCard>(card)->Color(), !card.IsFacingUp());
    case CardType::WildCard:
      return CardDefinition::CreateWildCard();
    case CardType::KeyCard:
      return CardDefinition::CreateKey();
    case CardType::LockCard:
      return CardDefinition::CreateLock();
    default:
      // Fewer types are handled here than in `ToSlotDefinition`: a MultiLockCard, for one, throws.
      throw base::ArgumentOutOfRangeError("Type", base::TextOf(card.Type()) + " has no definition.");
  }
}

DESCRIBE(BoardPoint) {
  type.FIELD(x).FIELD(y).FIELD(z);
}

DESCRIBE(CardData) {
  type.FIELD(Position, {.alias = "p"}).FIELD(Rotation, {.alias = "r"}).FIELD(Definition, {.alias = "d"});
  type.FIELD(Layer, {.alias = "l"}).FIELD(Id, {.alias = "i"});
}

void CardData::Mirror(bool mirrorX, bool mirrorY, float offsetX, float offsetY) {
  if (mirrorX) {
    // `mirrorX` flips z, and `mirrorY` flips x. The offset is where the mirror line lies: with 5,
    // a card at 3 goes to 7.
    Position.z = 2 * offsetX - Position.z;
    Rotation = 180 - Rotation;
    // A half turn is added to keep the card from ending upside down: 30 becomes 150 and then 330,
    // which is 30 the other way. An angle of 0 comes out as 360.
    if (std::abs(Rotation) > 90) Rotation += 180;
  }
  if (mirrorY) {
    Position.x = 2 * offsetY - Position.x;
    // The remainder turns a full 360 back into 0. When both mirrors apply, 30 becomes 330 above
    // and 30 again here.
    Rotation = std::fmod(360 - Rotation, 360.0f);
  }
}

}  // namespace levels
