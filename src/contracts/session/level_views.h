#pragma once

// What the session needs of the controls. It looks for components with these interfaces anywhere in the level scene,
// active or not, and does without where there is none.

#include "base/object.h"
#include "base/signal.h"

namespace session {

class IRunningLevel;

// Any number of them.
class ILevelView : public virtual base::Object {
 public:
  // The simulator has dealt and the board is initialized; the first card is not yet drawn.
  virtual void OnLevelSetUp(IRunningLevel& level) {}
  // The rewards are booked, and the win popup is about to open.
  virtual void OnLevelWon() {}
  // The win popup waits with its rewards until no view is.
  virtual bool IsPresentingRewards() const { return false; }
};

class ILevelMenu : public virtual base::Object {
 public:
  // Stands open by itself while nothing can be played and more cards are on offer.
  virtual void ActivateBuyCardsMode() = 0;
  virtual void DeActivateBuyCardsMode() = 0;
};

class ILollipopSpot : public virtual base::Object {
 public:
  // Takes back the lollipop that waits for its target.
  virtual void CancelLollipop() = 0;
};

// The button that offers more cards for an ad.
class IMoreCardsAdView : public virtual base::Object {
 public:
  virtual void ShowOffer(bool isShown) = 0;
  virtual void SetHighlighted(bool isHighlighted) = 0;
  virtual void ReinitializeAds() = 0;

  // With the number of cards.
  base::Signal<int32_t> OnPostAdRewarded;
};

}  // namespace session
