#pragma once

#include <cstdint>
#include <initializer_list>

#include "base/enum.h"
#include "rules/cards/reasons.h"
#include "rules/economy/item_type.h"

namespace rules {

ENUM(CardType, RegularCard = 0, WildCard = 1, PlusCard = 2, LockCard = 3, KeyCard = 4, CurrencyRewardCard = 5,
     MultiLockCard = 6, LiquoriceCard = 7, EmptySlot = 8, MultiLockCardWithBomb = 9, ChocolateCard = 10,
     ConveyorCard = 11, ColorBombCard = 12, LinkedCard = 13, UfoCard = 14, SuitCard = 15, MysteryCard = 16,
     UfoRepairCard = 17, UfoCrashedCard = 18, StrictColorCard = 19, HoldSlotSquatterCard = 20, MovingLockCard = 21,
     FlyingCard = 22, LocationCard = 23, BombCard = 24, LollipopCard = 25, ShyCard = 26, StickyHandCard = 27,
     StrictColorLinkedCard = 28, SodaCannonCard = 29, HoldSlotGateCard = 30, ShifterCard = 31);

// The special cards that a level may feature, and that a mystery card may hide.
ENUM(SpecialCard, Plus1Card = 0, Plus2Card = 1, Plus3Card = 2, ConveyorCard = 3, ChocolateCard = 4, SuitCard = 5,
     LiquoriceCard = 6, DoubleLiquoriceCard = 7, WildCard = 8, ColorBombCard = 9, MysteryCard = 10, LinkedCard = 11,
     LockCard = 12, KeyCard = 13, UfoCrashedCard = 14, StrictColorCard = 15, MovingLockCard = 16, FlyingCard = 17,
     BombCard = 18, HoldSlotSquatterCard = 19, ShyCard = 20, StickyHandCard = 21, StrictColorLinkedCard = 22,
     SodaCannonCard = 23, HoldSlotGateCard = 24, ShifterCard = 25);

// What a slot's additional data means for the cards that read it.
ENUM(LockAndKeyColor, Default = 0, Blue = 1, Green = 2, Red = 3);
ENUM(ConveyorType, RankUp = 0, RankDown = 1);
ENUM(CardDirection, Left = 0, Right = 1);

// A set of card types.
class CardTypes {
 public:
  constexpr CardTypes(std::initializer_list<CardType> types) {
    for (const CardType type : types) bits |= BitOf(type);
  }

  constexpr bool Has(CardType type) const { return (bits & BitOf(type)) != 0; }
  constexpr CardTypes operator|(CardTypes other) const {
    other.bits |= bits;
    return other;
  }

 private:
  static constexpr uint64_t BitOf(CardType type) {
    const auto number = static_cast<uint32_t>(type);
    return number < 64 ? uint64_t{1} << number : 0;
  }

  uint64_t bits = 0;
};

// These sort types for level design and presentation. The rules ask for a card's class instead (see Is and As), which
// answers differently: a sticky hand is an IRegularCard but no IsRegularCard, a lock IsBlocker but no IBlockerCard.
bool IsBooster(CardType type);
bool IsUsingActivationCondition(CardType type);
bool IsRegularCard(CardType type);
bool IsLinkedCard(CardType type);
bool IsUsingAdditionalData(CardType type);
bool IsBlocker(CardType type);
bool IsCardDestroyer(CardType type);
bool DoesNotNeedToBeClearedForTheWin(CardType type);
bool DoesNotGenerateCardClearedEvent(CardType type);
bool IsSilentOnCardDestroyed(CardType type);
bool IsSilentOnUndoCardDestroyed(CardType type, DestroyCardReason reason);
bool ShouldPlayAnimationOnIntro(CardType type);
bool ShouldPlayAnimationOnUndoCardDestroyed(CardType type);

bool IsSpecialCard(CardType type);
SpecialCard ToSpecialCard(CardType type);

// Booster items that enter a level as a card.
bool IsCardType(ItemType item);
CardType ToCardType(ItemType itemType);
ItemType ToItemType(CardType cardType);

}  // namespace rules
