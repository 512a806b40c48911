#pragma once

#include "base/object.h"
#include "contracts/services.h"

namespace tutorials {

class ITutorialService : public virtual base::Object {
 public:
  virtual bool IsAnyTutorialRunning() const = 0;
  // Takes the player out of the tutorial that runs, if any.
  virtual void ExitTutorialState() = 0;
};

}  // namespace tutorials

SERVICE_GETTER(Tutorials, tutorials::ITutorialService)
