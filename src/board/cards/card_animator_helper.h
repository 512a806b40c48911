#pragma once

#include "board/cards/card_animation.h"
#include "engine/core/key.h"

namespace board {

// How the selected deck plays a card's animations.
struct CardAnimatorHelper {
  // The clip that the deck's path names, or else the one that is called like the animation.
  static engine::Key GetAnimationHashByCardAnimationId(CardAnimationId id);
  // 1 unless the deck has a speed for it at which it would end.
  static float GetSpeedMultiplier(CardAnimationId id);
};

}  // namespace board
