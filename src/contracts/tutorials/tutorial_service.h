#pragma once

#include <string>

#include "base/object.h"
#include "base/routine.h"
#include "contracts/services.h"

namespace tutorials {

class ITutorialService : public virtual base::Object {
 public:
  virtual bool IsAnyTutorialRunning() const = 0;
  // A level has drawn its first card.
  virtual void EnterTutorialState() {}
  // Takes the player out of the tutorial that runs, if any.
  virtual void ExitTutorialState() = 0;

  // That lesson brings the wildcard in with a sound of its own.
  virtual bool IsWildcardLessonDue() const { return false; }
  // The first time that the stock runs out, more cards are free.
  virtual bool HasFreeNewCardsBeenReceived() const { return true; }
  virtual void SetFreeNewCardsReceived() {}
  // The host says the text of that key until the routine is stopped.
  virtual base::Routine ShowTutorialText(std::string key) {
    while (true) co_yield base::nextFrame;
  }
};

}  // namespace tutorials

SERVICE_GETTER(Tutorials, tutorials::ITutorialService)
