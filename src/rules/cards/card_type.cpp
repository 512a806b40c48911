/*
 * Sorts card types into groups and converts between card types, special cards and booster items.
 * Most predicates are lookups in a constant CardTypes set, so a new card type gets false from them
 * until it is added. IsSpecialCard works the other way round, by listing the exceptions. The
 * conversions throw ArgumentOutOfRangeError for a value they have no counterpart for, so callers
 * can ask IsSpecialCard or IsCardType first.
 */
#include "rules/cards/card_type.h"

#include <algorithm>
#include <utility>

#include "base/errors.h"

namespace rules {

namespace {

using enum CardType;

// Read in both directions by ToCardType and ToItemType, which return the first match, so each item
// and each card type should appear once.
constexpr std::pair<ItemType, CardType> cardsOfItems[] = {
    {ItemType::ColorBombPreGameBooster, ColorBombCard},
    {ItemType::UfoPreGameBooster, UfoCard},
    {ItemType::WildCard, WildCard},
    {ItemType::ExtraCards, RegularCard},
};

}  // namespace

bool IsBooster(CardType type) {
  // LollipopCard is a booster here but has no entry in cardsOfItems, so ToItemType throws for it.
  return CardTypes{WildCard, ColorBombCard, UfoCard, LollipopCard}.Has(type);
}

bool IsUsingActivationCondition(CardType type) {
  // Of these, only ChocolateCard is absent from IsUsingAdditionalData.
  return CardTypes{ChocolateCard, StrictColorLinkedCard, SodaCannonCard, HoldSlotGateCard}.Has(type);
}

bool IsRegularCard(CardType type) {
  // Narrower than rankedCardTypes in card.h, which also holds MovingLockCard and StickyHandCard.
  constexpr CardTypes types{RegularCard, LiquoriceCard,         ChocolateCard, ConveyorCard,
                            LinkedCard,  StrictColorCard,       FlyingCard,    BombCard,
                            ShyCard,     StrictColorLinkedCard, ShifterCard};
  return types.Has(type);
}

bool IsLinkedCard(CardType type) {
  return type == LinkedCard || type == StrictColorLinkedCard;
}

bool IsUsingAdditionalData(CardType type) {
  constexpr CardTypes types{PlusCard,         LockCard,   KeyCard,         LiquoriceCard,         ConveyorCard,
                            LinkedCard,       SuitCard,   StrictColorCard, MovingLockCard,        FlyingCard,
                            LocationCard,     BombCard,   ShyCard,         StrictColorLinkedCard, SodaCannonCard,
                            HoldSlotGateCard, ShifterCard};
  return types.Has(type);
}

bool IsBlocker(CardType type) {
  // Of the types in IBlockerCard::types, only MysteryCard is left out here.
  constexpr CardTypes types{
      LockCard,         MultiLockCard, LiquoriceCard, MultiLockCardWithBomb, ChocolateCard,         ConveyorCard,
      LinkedCard,       SuitCard,      UfoRepairCard, StrictColorCard,       HoldSlotSquatterCard,  MovingLockCard,
      FlyingCard,       BombCard,      ShyCard,       StickyHandCard,        StrictColorLinkedCard, SodaCannonCard,
      HoldSlotGateCard, ShifterCard};
  return types.Has(type);
}

bool IsCardDestroyer(CardType type) {
  return CardTypes{ColorBombCard, UfoCard, UfoCrashedCard, LollipopCard, SodaCannonCard}.Has(type);
}

bool DoesNotNeedToBeClearedForTheWin(CardType type) {
  return CardTypes{WildCard, ColorBombCard, UfoCard, LocationCard, SodaCannonCard, HoldSlotGateCard}.Has(type);
}

bool DoesNotGenerateCardClearedEvent(CardType type) {
  return CardTypes{PlusCard, KeyCard, LiquoriceCard, ColorBombCard, MysteryCard, UfoRepairCard}.Has(type);
}

bool IsSilentOnCardDestroyed(CardType type) {
  return type == UfoCrashedCard;
}

bool IsSilentOnUndoCardDestroyed(CardType type, DestroyCardReason reason) {
  // The two UFO types are silent for every reason, a regular card only when a UFO destroyed it.
  return type == UfoRepairCard || type == UfoCrashedCard || (type == RegularCard && reason == DestroyCardReason::UFO);
}

bool ShouldPlayAnimationOnIntro(CardType type) {
  return type != HoldSlotGateCard;
}

bool ShouldPlayAnimationOnUndoCardDestroyed(CardType type) {
  return !CardTypes{UfoCrashedCard, SodaCannonCard, HoldSlotGateCard}.Has(type);
}

bool IsSpecialCard(CardType type) {
  constexpr CardTypes others{RegularCard, CurrencyRewardCard, MultiLockCard,        EmptySlot,    MultiLockCardWithBomb,
                             UfoCard,     UfoRepairCard,      HoldSlotSquatterCard, LocationCard, LollipopCard};
  // A type added inside this range counts as special unless it joins the exceptions, and then
  // needs a namesake in SpecialCard for ToSpecialCard. The range check also rejects numbers
  // outside the enum, for which Has would be false.
  return type >= RegularCard && type <= ShifterCard && !others.Has(type);
}

SpecialCard ToSpecialCard(CardType type) {
  if (!IsSpecialCard(type)) throw base::ArgumentOutOfRangeError("type", "Not a special card: " + base::TextOf(type));
  // Converted by name because the numbers differ: LockCard is 3 as a CardType but 12 as a
  // SpecialCard. PlusCard has no namesake, so it is mapped by hand.
  return type == PlusCard ? SpecialCard::Plus1Card : base::Parse<SpecialCard>(base::TextOf(type)).value();
}

bool IsCardType(ItemType item) {
  return std::ranges::any_of(cardsOfItems, [item](const auto& entry) { return entry.first == item; });
}

CardType ToCardType(ItemType itemType) {
  for (const auto& [item, card] : cardsOfItems) {
    if (item == itemType) return card;
  }
  throw base::ArgumentOutOfRangeError("itemType", "Can not get CardType from " + base::TextOf(itemType));
}

ItemType ToItemType(CardType cardType) {
  for (const auto& [item, card] : cardsOfItems) {
    if (card == cardType) return item;
  }
  throw base::ArgumentOutOfRangeError("CardType", "Can not get ItemType from " + base::TextOf(cardType));
}

}  // namespace rules
