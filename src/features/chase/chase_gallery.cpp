/*
 * Sets up the screens of the chase for gallery pictures. The helpers build on each other, from
 * arriving at the start popup, through putting it off and being under way, to finishing at a given
 * rank. The scenes add at most a few steps of their own, such as a tap or a popup opened directly.
 */
#include "app/testing/scripted_player.h"
#include "engine/testing/gallery.h"
#include "features/chase/chase.h"
#include "features/chase/chase_cheats.h"
#include "features/chase/chase_popups.h"

namespace chase {
namespace {

class Balloonist : public app::ScriptedPlayer {
 public:
  void Arrive() {
    StartAtHome(47, {.features = {"chase"}, .date = base::DateTime::Utc(2025, 6, 2, 12)});
    WaitForPopup<EpisodeChaseStartPopup>();
  }
  void PutItOff() {
    Arrive();
    // Switched off before the popup closes, so the first chase is not put before the player again
    // and WaitForNoPopup can end.
    Services::EpisodeChase().SettingForceJoinEnabled = false;
    WaitForPopup<EpisodeChaseStartPopup>()->Close();
    WaitForNoPopup();
  }
  void BeUnderWay() {
    PutItOff();
    // Joined before the level and the clock move, so that both count within the chase.
    Services::EpisodeChase().JoinChase();
    Services::LevelProgression().SetCurrentLevel(54);
    PassTime(base::TimeSpan::FromHours(11));
  }
  void Finish(int32_t rank) {
    BeUnderWay();
    EpisodeChaseCheats::FinishChase(rank);
    // No tap is needed: the popup comes up by itself once the chase is finished.
    WaitForPopup<EpisodeChasePopup>();
    Run(1);
  }
};

GALLERY(Balloonist, chase_start) {
  Arrive();
}

GALLERY(Balloonist, chase_rules) {
  Arrive();
  Tap("InfoButton");
}

GALLERY(Balloonist, chase_matchmaking) {
  Arrive();
  Tap("StartButton");
}

GALLERY(Balloonist, chase_popup) {
  BeUnderWay();
  Tap("EpisodeChaseButton/Dish");
  Run(1);
}

GALLERY(Balloonist, chase_popup_before_a_win) {
  PutItOff();
  Services::EpisodeChase().JoinChase();
  Tap("EpisodeChaseButton/Dish");
  Run(1);
}

GALLERY(Balloonist, chase_won) {
  Finish(2);
}

GALLERY(Balloonist, chase_finished_without_a_prize) {
  Finish(5);
}

GALLERY(Balloonist, chase_widget_before_joining) {
  PutItOff();
  OpenThePlayPopup();
}

GALLERY(Balloonist, chase_widget) {
  BeUnderWay();
  OpenThePlayPopup();
}

GALLERY(Balloonist, chase_win_offer) {
  PutItOff();
  ui::PopupManager::Instance().Open<kit::Popup>("chase/episode_chase_win_popup");
}

GALLERY(Balloonist, chase_lose_offer) {
  PutItOff();
  ui::PopupManager::Instance().Open<kit::Popup>("chase/episode_chase_lose_popup");
}

}  // namespace
}  // namespace chase
