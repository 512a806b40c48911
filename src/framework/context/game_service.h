#pragma once

#include "base/object.h"
#include "base/routine.h"

namespace framework {

// A service that must prepare itself. All start in one frame; one that needs another waits for it inside its routine.
class IGameService : public virtual base::Object {
 public:
  virtual bool IsInitialized() const = 0;
  virtual base::Routine Initialize() = 0;
};

// Called in every frame once the context is initialized: once for each key that the service is registered under.
class ITickable : public virtual base::Object {
 public:
  virtual void Tick() = 0;
};

class ILateTickable : public virtual base::Object {
 public:
  virtual void LateTick() = 0;
};

}  // namespace framework
