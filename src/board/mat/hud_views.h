#pragma once

// What the piles need of the HUD. They look for a component with the interface in the scene, and do without if there
// is none. Places are in the HUD's world.

#include "engine/core/transform.h"

namespace board {

class IStreakMeterView : public virtual base::Object {
 public:
  // Where the cards that a streak has won set out.
  virtual engine::Vec3 CardRewardStartWorldPosition() const = 0;
};

// The counter of the coins that a level has paid.
class ILevelCoinsView : public virtual base::Object {
 public:
  virtual void SetIgnoreEvents(bool ignore) = 0;
  virtual void ProcessBufferedEvents() = 0;

  virtual bool CoinDisplayReady() const = 0;
  virtual engine::Vec3 CoinDestinationWorldPosition() const = 0;
  virtual void CountCoinsTo(int64_t coins) = 0;
  // What bounces when a coin arrives, and the particles that play meanwhile, which may be absent.
  virtual engine::Transform& CoinDisplayRect() const = 0;
  virtual engine::Ref<engine::SceneObject> CoinDisplayVfx() const = 0;
};

}  // namespace board
