/*
 * Keeps the played cards in a vector whose back is the top. Push and Pop are the ways its size
 * changes, and both call CountChanged after the vector has changed. The consuming and smashing
 * methods build on them and publish their own event last, so bus listeners hear of it after the
 * count's handlers.
 */
#include "rules/table/discard_pile.h"

#include "base/errors.h"
#include "rules/events/card_events.h"
#include "rules/events/undo.h"

namespace rules {

void DiscardPile::Push(CardPtr card) {
  cards.push_back(std::move(card));
  CountChanged();
}

CardPtr DiscardPile::Pop() {
  if (IsEmpty()) throw base::InvalidOperationError("The discard pile is empty");
  CardPtr card = std::move(cards.back());
  cards.pop_back();
  CountChanged();
  return card;
}

CardPtr DiscardPile::ConsumeTopCard() {
  CardPtr card = Pop();
  eventBus.Publish(CardConsumedFromDiscardPileEvent{card});
  return card;
}

void DiscardPile::RestoreConsumedCard(const CardPtr& card) {
  Push(card);
  eventBus.Publish(UndoEvent::From(CardConsumedFromDiscardPileEvent{card}));
}

CardPtr DiscardPile::SmashWithTopCard(const CardPtr& cardToSmash) {
  CardPtr card = Pop();
  eventBus.Publish(CardSmashedFromDiscardPileEvent{card, cardToSmash});
  return card;
}

void DiscardPile::UndoSmashWithTopCard(const CardPtr& consumedCard, const CardPtr& smashedCard) {
  Push(consumedCard);
  eventBus.Publish(G_Com_Regular_Card_Cleared{});
  eventBus.Publish(UndoEvent::From(CardSmashedFromDiscardPileEvent{consumedCard, smashedCard}));
}

// With fewer than two cards this does nothing.
void DiscardPile::SwapTopCards() {
  if (Count() >= 2) std::swap(cards.back(), cards[cards.size() - 2]);
}

}  // namespace rules
