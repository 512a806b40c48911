#pragma once

// Cards on their way between the stock pile, the tableau and the discard pile.
#include <string>
#include <utility>

#include "rules/cards/card_fwd.h"
#include "rules/cards/reasons.h"
#include "rules/economy/currency.h"

namespace rules {

class SuitCard;

// The tableau's uncovered cards at the moment of asking; none once the tableau is gone.
struct CardsOnTopQuery {
  std::weak_ptr<const Tableau> tableau;
  Cards Get() const;
};

struct CardDrawnEvent {
  CardPtr Card;
  DrawCardReason Reason = DrawCardReason::Draw;
  std::string ToString() const;
};

// A card has come onto the discard pile.
struct CardMovedEvent {};

struct CardFlippedEvent {
  CardPtr Card;
  std::string ToString() const;
};

struct TableauCardFlippedEvent {
  CardPtr Card;
  std::string ToString() const;
};

// A rigged card has taken its rank and suit.
struct CardModifiedEvent {
  CardPtr Card;
};

struct CardConsumedFromDiscardPileEvent {
  CardPtr CardToConsume;
  std::string ToString() const;
};

struct CardSmashedFromDiscardPileEvent {
  CardPtr CardToConsume;
  CardPtr CardToSmash;
  std::string ToString() const;
};

struct CardsAddedToStockPileEvent {
  CardsAddedToStockPileEvent(rules::Cards cards, std::vector<CardRewardOrigin> origins)
      : Cards(std::move(cards)), Origins(std::move(origins)) {}
  CardsAddedToStockPileEvent(rules::Cards cards, CardRewardOrigin origin)
      : Cards(std::move(cards)), Origins(Cards.size(), origin) {}

  rules::Cards Cards;
  // One for each card.
  std::vector<CardRewardOrigin> Origins;

  rules::Cards CardsWithOrigin(CardRewardOrigin origin) const;
  bool HasCardsWithOrigin(CardRewardOrigin origin) const { return !CardsWithOrigin(origin).empty(); }
};

// Cards that were given for free when the stock had run out.
struct CardsAddedEvent {
  rules::Cards Cards;
};

struct CardsBoughtEvent {
  rules::Cards Cards;
  Currency Cost{};
  // Before this purchase.
  bool HasEgpBeenUsed = false;
  int Multiplier = 1;
  float Discount = 1;
};

struct CardsRemovedFromStockPileEvent {
  rules::Cards Cards;
};

struct CardsAddedToTableauEvent {
  // Each card with its slot.
  std::vector<std::pair<CardPtr, int>> CardsAndIndex;
  bool AnimateNewCards = false;

  Cards GeneratedCards() const;
};

struct CardDestroyedEvent {
  CardPtr Card;
  int SlotIndex = -1;
  DestroyCardReason Reason{};
  Cards CardsOnTopBeforeCardCleared{};
  std::string ToString() const;
};

struct CardReplacedEvent {
  CardPtr Card;
  CardPtr ReplacementCard;
};

struct UpdateCardShadesEvent {};

struct MissedOpportunityToPlayCardEvent {
  CardPtr Card;
  std::string ToString() const;
};

struct MissedOpportunityToUseHoldSlotEvent {};

// Any card has gone from the tableau onto the discard pile.
struct CardClearedEvent {
  CardClearedEvent(CardPtr card, int slotIndex);

  CardPtr Card;
  int SlotIndex;
  std::string ToString() const;
};

struct RegularCardClearedEvent {
  RegularCardClearedEvent(RegularCardPtr card, int slotIndex, Cards cardsOnTopBeforeCardCleared);

  RegularCardPtr Card;
  int SlotIndex;
  Cards CardsOnTopBeforeCardCleared;
  std::string ToString() const;
};

struct SuitCardClearedEvent {
  SuitCardClearedEvent(std::shared_ptr<SuitCard> card, int slotIndex, CardsOnTopQuery cardsOnTop);

  std::shared_ptr<SuitCard> Card;
  int SlotIndex;
  CardsOnTopQuery CardsOnTopBeforeCardCleared;
  std::string ToString() const;
};

// The sound cues of a cleared card and of its undo.
struct G_Com_Regular_Card_Cleared {};
struct UndoRegularCardClearedEvent {
  std::string ToString() const { return "UndoRegularCardClearedEvent"; }
};

// A special card has done what it does.
struct CardActivatedEvent {
  CardPtr Card;
  ActivateCardReason Reason = ActivateCardReason::User;
};

}  // namespace rules
