#pragma once

#include "base/enum.h"

namespace board {

ENUM(CardMatLocation, Nowhere = 0, Tableau = 1, StockPile = 2, DiscardPile = 3, HoldSpot = 4, WildcardSpot = 5,
     LollipopSpot = 6);

// Each is a clip of that name on the card's template.
ENUM(CardAnimationId, Idle = 0, StockPileToDiscardPile = 1, Unused = 2, TableauToDiscardPile = 3, CantMove = 4,
     Flip = 5, DiscardPileToHold = 6, WildcardCreated = 7, WildcardToDiscardPile = 8, CardIntro = 9,
     CardIntroFaceDown = 10, Shrink = 11, Shake = 12, WildcardUsed = 13, CantMoveFlipped = 14,
     CardRewardedFromStreak = 15, CardRewardedFromStreakShow = 16, CardFloat = 17, DiscardPileToStockPile = 18,
     CardRewardedFromOnFire = 19, CardActivated = 20, LollipopToDiscardPile = 21, CardSmash = 22,
     CardPushedOutOfScreen = 23);

struct CardAnimation {
  CardAnimation(CardAnimationId id, bool playBackward = false) : AnimationId(id), PlayBackward(playBackward) {}
  bool operator==(const CardAnimation&) const = default;

  CardAnimationId AnimationId;
  bool PlayBackward;
};

inline CardAnimation PlayBackward(CardAnimationId id) {
  return {id, true};
}

// How a card gets from one place to another. An ArgumentOutOfRangeError for a way that no card takes.
CardAnimation GetAnimation(CardMatLocation start, CardMatLocation end, bool facingUp);

}  // namespace board
