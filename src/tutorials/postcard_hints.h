#pragma once

#include "base/routine.h"
#include "contracts/services.h"

namespace tutorials {

// A service of the postcards: their share in the hints that come back between levels 7 and 20.
class IPostcardHints : public virtual base::Object {
 public:
  virtual bool CanShowCompleteOrFinishPostcardTutorial() const = 0;
  // As a rule `Tutorial::Run` of a script that has no row.
  virtual base::Routine ShowCompleteOrFinishPostcardTutorial() = 0;
};

inline bool IsPostcardHintDue() {
  const auto* hints = Services::TryGetService<IPostcardHints>();
  return hints && hints->CanShowCompleteOrFinishPostcardTutorial();
}

}  // namespace tutorials
