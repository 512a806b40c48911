#pragma once

#include <string_view>

#include "engine/core/scene_object.h"
#include "engine/math/vectors.h"

namespace board {
class CardController;
}

namespace special_cards {

// Just over the place where the card lies, or where it will land.
engine::Vec3 EffectPointOf(const board::CardController& card);
// The turn that points a z axis from one point of the board to another.
engine::Quat Heading(engine::Vec3 from, engine::Vec3 to);
// Turned like the card. It outlives it.
engine::Ref<engine::SceneObject> ShowEffectOn(const board::CardController& card, std::string_view templet,
                                              float seconds = 1.5f);
// Under the mat's effects. It stays until it is destroyed.
engine::Ref<engine::SceneObject> StartShowOn(const board::CardController& card, std::string_view templet);
// The sign of a booster card goes, as the thing itself leaves the card.
void FadeIconOut(board::CardController& card, float delay, float seconds);

}  // namespace special_cards
