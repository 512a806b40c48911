#pragma once

#include "base/object.h"
#include "base/signal.h"

namespace ui {

// A button that offers a rewarded ad, as its owner sees it.
class IAdsButton : public virtual base::Object {
 public:
  base::Signal<> OnAdLoadSuccessfully;
  base::Signal<> OnAdRewarded;
  base::Signal<> OnAdLoadFailed;
  base::Signal<> OnAdFinishedFailed;

  // Asks for an ad, once; the button shows itself when there is one.
  virtual void Initialize() = 0;
  // Hides it, and lets it ask again.
  virtual void ResetVariables() = 0;
  virtual bool Active() const = 0;
  virtual void SetActive(bool isShown) = 0;
};

}  // namespace ui
