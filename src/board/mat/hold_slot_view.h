#pragma once

#include "engine/core/scene_object.h"

namespace board {

// The picture of the hold slot, for the cards that take it over: SceneObject::FindFirst<IHoldSlotView>(Which::All).
// It lies on the board, so what is handed in is in board units, with its origin at the slot's middle. The slot is 7.5
// wide and drawn at order -80; the held card lies above it, and the peg above that.
class IHoldSlotView : public virtual base::Object {
 public:
  // Whether the slot is shown.
  virtual bool IsActive() const = 0;
  // Puts another object, which has a BackgroundMatTarget, in the place of the slot.
  virtual void ChangeHoldSpot(engine::SceneObject& newSpot) = 0;
  // The object takes the place of the lace border until the reset; hiding it is up to its owner.
  virtual void SetHoldSlotBorder(engine::SceneObject& border) = 0;
  virtual void ResetHoldSlotBorder() = 0;
};

}  // namespace board
