#pragma once

#include "base/routine.h"
#include "engine/core/scene_object.h"
#include "rules/cards/card_fwd.h"

namespace board {
class MatController;
}

namespace kit {

struct FoundPack {
  // It lies on the board, and is destroyed when it has arrived.
  engine::Ref<engine::SceneObject> pack;
  // That hid it.
  rules::CardPtr card;
  // On the HUD.
  engine::Vec3 counter{};
  // How far beside the middle of the screen it rests, so that packs of two features don't cover each other.
  float sideways = 0;
};

// The pack grows from its card to the middle of the board, rests, and shrinks into its counter.
base::Routine ShowFoundPack(board::MatController& mat, FoundPack found);

}  // namespace kit
