/*
 * Sets up the screens of the crown tournament for a gallery, one scene each. The scenes share two
 * starting points, the arrival after the last level and a tournament two days old, and tap or pass
 * time from there.
 */
#include "app/testing/scripted_player.h"
#include "engine/testing/gallery.h"
#include "features/end_of_content/screens/end_of_content_popups.h"

namespace end_of_content {
namespace {

class Veteran : public app::ScriptedPlayer {
 protected:
  static EndOfContentService& Rounds() { return Services::GetService<EndOfContentService>(); }

  void Arrive() {
    // One past the last main level, so that the congratulation opens by itself.
    StartAtHome(LastLevel() + 1, {.features = {"end_of_content"}});
    WaitForPopup<EndOfContentLevelsCompletedPopupController>();
  }

  // The two popups must be closed in this order before time passes. The 26 crowns come after the
  // two days.
  void PlayTwoDays() {
    Arrive();
    Tap("ContinueButton");
    Tap("EndOfContentStartPopup/PlayButton");
    WaitForNoPopup();
    PassTime(base::TimeSpan::FromDays(2));
    Rounds().CheatAddCrowns(26);
  }
};

GALLERY(Veteran, levels_completed) {
  Arrive();
}

GALLERY(Veteran, crown_week_start) {
  Arrive();
  Tap("ContinueButton");
  WaitForPopup<EndOfContentStartPopupController>();
}

GALLERY(Veteran, crown_week_button) {
  PlayTwoDays();
}

GALLERY(Veteran, crown_week_table) {
  PlayTwoDays();
  Tap("EndOfContentButton/Dish");
}

GALLERY(Veteran, crown_week_rules) {
  PlayTwoDays();
  Tap("EndOfContentButton/Dish");
  Tap("InfoButton");
}

GALLERY(Veteran, crown_week_play_popup) {
  PlayTwoDays();
  OpenThePlayPopup();
}

GALLERY(Veteran, crown_week_rewards) {
  PlayTwoDays();
  Rounds().CheatAddCrowns(90);
  // Passes just the time that is left, so the tournament ends with 116 crowns and its rewards
  // open.
  PassTime(Rounds().Time().Remaining());
  WaitForPopup<EndOfContentRewardsPopupController>();
}

GALLERY(Veteran, crown_week_survey) {
  PlayTwoDays();
  EndOfContentSurveyPopup::Open();
}

}  // namespace
}  // namespace end_of_content
