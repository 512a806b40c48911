/*
 * Stages the trail's screens for the gallery by playing through the real service, so the saved
 * data obeys its rules. The scenes share one prepared trail, except for the lesson, which starts
 * from a fresh home.
 */
#include "app/testing/scripted_player.h"
#include "engine/testing/gallery.h"
#include "features/treat_trail/treat_trail_service.h"

namespace treat_trail {
namespace {

using enum TreatTrailStepType;

class Walker : public app::ScriptedPlayer {
 public:
  // The first day is claimed, the second has news, and the third has a step in each state.
  void StartOnTheThirdDay() {
    StartAtHome(9, {.features = {"treat_trail"}});
    TreatTrailService& trail = Services::TreatTrail();
    trail.StartFeature();
    // Two days passed plus the first one make three unlocked days. The progress comes after this
    // because steps of locked days mostly don't take it.
    PassTime(base::TimeSpan::FromDays(2));
    for (const auto type : {ClearCards, UsePostcardEnergy, ChangeSong, ChangeCardDeck, PassPlayersWeeklyChallenge}) {
      trail.ShowProgress(type, 100);
    }
    trail.ShowProgress(MakeStreaks, 6);
    // Day and step count from 0: these are the first four steps of the first day, and the next
    // line claims the first step of the third.
    for (int32_t step = 0; step < 4; ++step) trail.ClaimStep({0, step});
    trail.ClaimStep({2, 0});
  }
};

GALLERY(Walker, treat_trail_widget) {
  StartOnTheThirdDay();
}

GALLERY(Walker, treat_trail) {
  StartOnTheThirdDay();
  Tap("TreatTrailWidget/Dish");
}

GALLERY(Walker, treat_trail_day_completed) {
  StartOnTheThirdDay();
  Tap("TreatTrailWidget/Dish");
  // The popup opens at the third day, so the finished first day has to be chosen by its tab to
  // show its banner.
  Tap("Day1");
}

GALLERY(Walker, treat_trail_info) {
  StartOnTheThirdDay();
  Tap("TreatTrailWidget/Dish");
  Tap("InfoButton");
}

GALLERY(Walker, treat_trail_lesson) {
  // The trail is not started here, because the lesson starts it and would not run with one active.
  StartAtHome(4, {.features = {"treat_trail"}, .lessons = {"TreatTrailTutorial"}});
  Await("the lesson", &SeesAHint);
  FollowAHint();
}

}  // namespace
}  // namespace treat_trail
