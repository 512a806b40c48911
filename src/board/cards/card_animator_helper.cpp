/*
 * Looks up the selected deck's own clip and speed for an animation, and falls back to the
 * animation's name and to normal speed.
 */
#include "board/cards/card_animator_helper.h"

#include "board/cards/deck_definition.h"
#include "engine_support/resources/resources.h"

namespace board {

engine::Key CardAnimatorHelper::GetAnimationHashByCardAnimationId(CardAnimationId id) {
  const auto* path = Settings::DeckCollections().selectedDeck.cardAnimationClipPathsByAnimationId.Find(id);
  return path ? engine_support::GetFileNameWithoutExtension(*path) : base::TextOf(id);
}

float CardAnimatorHelper::GetSpeedMultiplier(CardAnimationId id) {
  const float* speed = Settings::DeckCollections().selectedDeck.cardSpeedMultiplierByAnimationId.Find(id);
  // A missing, zero or negative speed gives 1; 1.5 stays 1.5.
  return speed && *speed > 0 ? *speed : 1;
}

}  // namespace board
