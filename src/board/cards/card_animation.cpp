/*
 * Chooses the clip, and its direction, for a card that moves between two places. Every supported
 * way starts or ends at the discard pile, and a way back mostly reuses the clip of the way there,
 * played backward.
 */
#include "board/cards/card_animation.h"

#include <fmt/core.h>

#include "base/errors.h"

namespace board {

CardAnimation GetAnimation(CardMatLocation start, CardMatLocation end, bool facingUp) {
  using enum CardAnimationId;
  using enum CardMatLocation;
  if (end == DiscardPile) {
    if (start == Tableau) return TableauToDiscardPile;
    if (start == StockPile) return StockPileToDiscardPile;
    if (start == HoldSpot) return PlayBackward(DiscardPileToHold);
    if (start == WildcardSpot) return WildcardToDiscardPile;
    if (start == LollipopSpot) return LollipopToDiscardPile;
  }
  if (start == DiscardPile) {
    if (end == Tableau) return PlayBackward(TableauToDiscardPile);
    // The only way on which the card's side matters.
    if (end == StockPile) return facingUp ? DiscardPileToHold : DiscardPileToStockPile;
    if (end == HoldSpot) return DiscardPileToHold;
    if (end == WildcardSpot) return PlayBackward(WildcardToDiscardPile);
    if (end == LollipopSpot) return PlayBackward(LollipopToDiscardPile);
  }
  // Also reached from the discard pile to itself, as neither block above has a case for it.
  throw base::ArgumentOutOfRangeError(fmt::format("Start={}; End = {}", base::TextOf(start), base::TextOf(end)));
}

}  // namespace board
