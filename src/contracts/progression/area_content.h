#pragma once

#include <cstdint>

#include "base/object.h"

namespace progression {

// What the downloads and the areas must know of each other.
class IAreaContent : public virtual base::Object {
 public:
  // The player's area, from 0.
  virtual int32_t AreaIndex() const = 0;
  // The pictures of so many areas are on the device; the player can enter no more.
  virtual void SetAvailableAreaCount(int32_t count) = 0;
};

}  // namespace progression
