#pragma once

#include <cstdint>

#include "base/object.h"

namespace progression {

// What downloads, tracking and achievements must know of the areas.
class IAreaContent : public virtual base::Object {
 public:
  // The player's area, from 0.
  virtual int32_t AreaIndex() const = 0;
  virtual int32_t CompletedAreaCount() const = 0;
  // The pictures of so many areas are on the device; the player can enter no more.
  virtual void SetAvailableAreaCount(int32_t count) = 0;
};

}  // namespace progression
