#pragma once

#include <set>
#include <string>
#include <utility>

#include "rules/events/card_events.h"
#include "rules/level/tableau_layout.h"

namespace rules {

class BombCard;
class ColorBombCard;
class CurrencyRewardCard;
class KeyCard;
class LockCard;
class PlusCard;
class ShifterCard;
class ShyBlockerCard;
class SodaCannonCard;
class StickyHandCard;
class UfoRepairCard;

ENUM(UfoTrigger, Booster = 0, Crashed = 1);
ENUM(HoldSlotGateState, Inactive = 0, Unlocked = 1, Locked = 2, Blocked = 3);
ENUM(HoldSlotSquatterState, Inactive = 0, Appeared = 1, State1 = 2, State2 = 3, Gone = 4);

struct BlockerTriggeredEvent {
  CardPtr Blocker;
  // What hit it; may be null.
  CardPtr TriggerCard{};
  // What else the same blast hits.
  Cards OtherCardsTriggered{};
  bool BlockerActiveAfterTrigger = false;
  std::string ToString() const;
};

struct BlockerDispelledEvent {
  CardPtr Blocker;
  CardPtr TriggerCard{};
  std::string ToString() const;
};

// A liquorice, chocolate or flying card was hit.
struct BlockerDamageTakenEvent {
  CardPtr Card;
};

struct BombCardSetTickingEvent {};
struct BombCardTickedEvent {};
struct BombCardTriggeredEvent {
  std::shared_ptr<BombCard> Card;
};
struct WarnCardsInStockPileEvent {
  // For each bomb that is near its end: how many stock cards it threatens, and in how many turns. The soonest first.
  std::vector<std::pair<int, int>> StockPileWarnings{};
};
// Asks the stock pile's view to get the card back of threatened cards ready.
struct LoadMaterialEvent {};

struct ColorBombActivatingEvent {
  std::shared_ptr<ColorBombCard> BombCard;
  Cards DestroyedObjects;
};

struct UfoActivatingEvent {
  CardPtr UfoCard;
  Cards DestroyedObjects;
  // The targets that only lose their blocker and stay on the tableau.
  std::set<CardId> BlockerOnlyCardIds;
  UfoTrigger Trigger = UfoTrigger::Booster;
  bool IsLastActivation = false;
};
struct UfoRepairCardActivatedEvent {
  std::shared_ptr<UfoRepairCard> RepairCard;
};

struct SodaCannonSpawningEvent {
  std::shared_ptr<rules::SodaCannonCard> SodaCannonCard;
  int SlotIndex = -1;
};
struct SodaCannonActivatingEvent {
  std::shared_ptr<rules::SodaCannonCard> SodaCannonCard;
  std::vector<std::pair<CardPtr, TableauSlot>> DestroyedObjects;
};

struct StickyHandCardActivatingEvent {
  std::shared_ptr<StickyHandCard> StickyHand;
  // Null when there is nothing to take along.
  CardPtr OtherCardToClear;
};

struct PlusCardClearedEvent {
  std::shared_ptr<PlusCard> ClearedCard;
  Cards AddedCards;
};

// CoinResult is what all reward cards of the level have paid so far, this one included.
struct ClearingCurrencyRewardCardEvent {
  std::shared_ptr<CurrencyRewardCard> ClearedCard;
  int64_t CoinResult = 0;
};
struct CurrencyRewardCardClearedEvent {
  std::shared_ptr<CurrencyRewardCard> ClearedCard;
  int64_t CoinResult = 0;
};

struct KeyUsedEvent {
  std::shared_ptr<rules::KeyCard> KeyCard;
  std::vector<std::shared_ptr<LockCard>> UnlockedLockCards;
};

// A lock hops: from no card when it appears, to no card when it leaves. An undo is a hop back.
struct MovingLockBlockerTriggeredEvent {
  int LockId = 0;
  CardPtr CurrentCard;
  CardPtr TargetCard;
  std::string ToString() const;
};

struct FlyingCardTriggeredEvent {
  CardPtr Card;
  // Where it has landed; in an undo, where it has returned to.
  TableauSlot Slot;
};
struct CardRankAndSuitChangedEvent {
  CardPtr Card;
  // The suit that it had before.
  CardSuit Suit = CardSuit::Hearts;
  CardsOnTopQuery CardsOnTopBeforeCardCleared{};
  std::string ToString() const;
};

struct HoldSlotGateModuleActiveEvent {
  bool IsActive = false;
};
struct HoldSlotGateStateEvent {
  CardPtr Card;
  HoldSlotGateState GateState{};
};

struct HoldSlotSquatterLoadViewEvent {};
struct HoldSlotSquatterStateEvent {
  HoldSlotSquatterState SquatterState{};
};
struct HoldSlotSquatterDestroyEvent {};

struct ClearingLinkedCardsEvent {
  CardPtr Card;
};
struct LinkedCardsClearedEvent {};
struct LinkedCardAddonsAddedEvent {};

struct MultiLockCardRequisiteChanged {};

struct ShifterCardShiftedEvent {
  std::shared_ptr<ShifterCard> Card;
  RankAndSuit RankAndSuitAfterShift;
  RankAndSuit PreviewAfterShift;
  std::string ToString() const;
};

struct ShyBlockerCardEliminatedEvent {
  std::shared_ptr<ShyBlockerCard> Card;
  DestroyCardReason Reason{};
};
struct ShyCardSetTickingEvent {};

}  // namespace rules
