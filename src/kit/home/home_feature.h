#pragma once

#include "base/routine.h"
#include "kit/home/home_screen.h"
#include "rewards/feature_hook.h"

namespace kit {

// A feature's part in a visit to the home screen, in the order of the steps. It takes part for as long as it exists, so
// make it a member or a base of the feature's service. Features take turns in the order of their places. A step that
// fails is logged, and the visit goes on.
class HomeFeature : public rewards::FeatureHook<HomeFeature, HomePlace> {
 public:
  explicit HomeFeature(HomePlace place = HomePlace::OtherRight) : FeatureHook(place) {}
  using Home = engine::Ref<HomeScreen>;

  // All widgets stand, and nothing is seen yet. The place for HomeScreen::AddWidget.
  virtual void OnHomeCreated(Home home) {}

  // After a win: the popup's text has gone, and its tiles are about to fly; then, they have flown.
  virtual base::Routine BeforeWinRewards(Home home) { return {}; }
  virtual base::Routine AfterWinRewards(Home home) { return {}; }
  // On any other arrival, before a lesson may begin. After the program's start the connecting screen may still cover
  // the screen; a quit level's coins have been paid.
  virtual base::Routine OnArrivalWithoutWin(Home home) { return {}; }

  // The last step of every arrival: lessons are queued, and the queue will run next. The place to queue a flow or to
  // show a bubble.
  virtual void OnHomeShown(Home home) {}

  // The play button was pressed, and the play popup opens when this has ended.
  virtual base::Routine BeforePlayPopup(Home home) { return {}; }
};

}  // namespace kit
